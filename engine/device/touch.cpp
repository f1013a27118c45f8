#include "engine/device/touch.h"
#include <utility>
#include "engine/base/find.h"
#include "engine/device/device.h"

// What the window reports is queued by finger. Each frame takes from the queue what fits into one frame: the beginning
// alone, or all moves up to the end. So a tap within one frame still shows a beginning and an end, in two frames. The end
// of a stroke waits for a frame of its own: however few frames there are, whoever follows the finger sees all of its way.

namespace {

constexpr float TREMBLE = 0.05f;       // inches that a tap may stray: its end doesn't wait

struct Fed {
  int finger;
  Vec2 position;
  TouchPhase phase;
};
std::vector<Fed> fed;
std::vector<Touch> touches;
std::vector<Fed> passed;               // what of this frame's touches was fed: their ways
Vec2 fedWheel, wheel, wheelPosition;

Touch* FindNow(int finger) { return FindBy(touches, &Touch::finger, finger); }

/// False when the report has to wait for the next frame.
bool Take(const Fed& report, const std::vector<int>& closed) {
  if (Contains(closed, report.finger)) return false;
  Touch* touch = FindNow(report.finger);
  if (report.phase == TouchPhase::Began) {
    if (touch) {                                           // the old one has yet to be seen ending
      if (touch->phase != TouchPhase::Began && !touch->HasEnded()) touch->phase = TouchPhase::Canceled;    // its end got lost
      return false;
    }
    touches.push_back({report.finger, report.position, {}, TouchPhase::Began});
    passed.push_back(report);
    return true;
  }
  if (!touch) return true;                                 // of a finger that was never seen
  if (touch->phase == TouchPhase::Began || touch->HasEnded()) return false;
  if (report.position != touch->position) passed.push_back(report);
  touch->delta += report.position - touch->position;
  touch->position = report.position;
  const bool endsLater = report.phase == TouchPhase::Ended && touch->delta.Length() > TREMBLE * Device::Dpi();
  touch->phase = endsLater ? TouchPhase::Moved : report.phase;
  if (touch->phase == TouchPhase::Moved && touch->delta == Vec2{}) touch->phase = TouchPhase::Stationary;
  return !endsLater;
}

}  // namespace

const std::vector<Touch>& Touches::All() { return touches; }
const Touch* Touches::Find(int finger) { return FindNow(finger); }
std::vector<Vec2> Touches::Way(int finger) {
  std::vector<Vec2> way;
  for (const Fed& report : passed)
    if (report.finger == finger) way.push_back(report.position);
  return way;
}
bool Touches::WentDown() {
  return std::ranges::any_of(touches, [](const Touch& touch) { return touch.phase == TouchPhase::Began; });
}
Vec2 Touches::Wheel() { return wheel; }
Vec2 Touches::WheelPosition() { return wheelPosition; }

void Touches::Feed(int finger, Vec2 position, TouchPhase phase) { fed.push_back({finger, position, phase}); }

void Touches::FeedWheel(Vec2 position, Vec2 turns) {
  fedWheel += turns;
  wheelPosition = position;
}

void Touches::CancelAll() {
  // A finger counts as down if it will be, once all that waits has been seen.
  std::vector<Fed> last;
  auto remember = [&](int finger, Vec2 position, bool down) {
    std::erase_if(last, [&](const Fed& report) { return report.finger == finger; });
    if (down) last.push_back({finger, position, TouchPhase::Canceled});
  };
  for (const Touch& touch : touches) remember(touch.finger, touch.position, !touch.HasEnded());
  for (const Fed& report : fed) remember(report.finger, report.position, report.phase == TouchPhase::Began || report.phase == TouchPhase::Moved);
  fed.insert(fed.end(), last.begin(), last.end());
}

void Touches::StartFrame() {
  std::erase_if(touches, [](const Touch& touch) { return touch.HasEnded(); });
  for (Touch& touch : touches) {
    touch.phase = TouchPhase::Stationary;
    touch.delta = {};
  }
  passed.clear();
  std::vector<Fed> waiting;
  std::vector<int> closed;                                 // fingers of which something waits already: keeps the order
  for (const Fed& report : fed) {
    if (Take(report, closed)) continue;
    closed.push_back(report.finger);
    waiting.push_back(report);
  }
  fed = std::move(waiting);
  wheel = std::exchange(fedWheel, {});
}

void Touches::Reset() {
  fed.clear();
  passed.clear();
  touches.clear();
  wheel = fedWheel = {};
}
