/*
 * Feeds fingers and keys to the game, and plays through whole stretches of it unaided. A touch is
 * put in with Touches::Feed and takes effect in the Frame that follows, so press, movement and
 * release each need one. ReadPoint turns places in a script, counted from the top, into the game's
 * own, counted from the bottom. PassGate and FindRoom are built from the commands that a script
 * could write; Restless alternates wild play with Rest and reports what doesn't calm down.
 */
#include "engine/app/app.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/device/keyboard.h"
#include "engine/device/touch.h"
#include "engine/render/camera.h"
#include "engine/scene/clock.h"
#include "engine/scene/scene.h"
#include "engine/ui/ui_scroll_view.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/input/collideable.h"
#include "game/frame/scenes/room.h"
#include "tests/drive/player.h"
#include "tests/drive/targets.h"

// What the player does with its fingers, and the ways it finds by itself.

namespace {

constexpr double TAP_TIME = 0.05;          // seconds that a finger rests
constexpr double INTERRUPTED = 0.001;      // chance in each frame
constexpr double SHOW_TIME = 0.1;          // seconds until what the view brings along stands, such as scenery

bool IsOnScreen(Vec2 point) { return Rect{0, 0, float(Screen::Width()), float(Screen::Height())}.Contains(point); }

}  // namespace

std::string Player::ReadPoint(Words& words, Vec2& point) {
  std::string word = words.Next();
  // A first word that reads as a number is an x and needs a y after it; anything else is a PATH,
  // of which only the first object found counts.
  if (std::optional<float> x = ParseFloat(word)) {
    point = {*x, Screen::Height() - words.Number()};
  } else {
    std::vector<SceneObject*> found = FindTargets(word);
    if (found.empty() || !found.front()->IsActive()) return found.empty() ? "there is no '" + word + "'" : "'" + word + "' is inactive";
    std::optional<Vec2> middle = MiddleOnScreen(found.front());
    if (!middle) return "'" + word + "' has nothing to be touched";
    point = *middle;
  }
  if (IsOnScreen(point)) return "";
  // Turned back, so that the message counts from the top as the script does.
  return Text("it is off the screen, at ", point.x, " ", Screen::Height() - point.y);
}

std::string Player::Tap(Words& words) {
  Vec2 point;
  if (std::string failure = ReadPoint(words, point); !failure.empty()) return failure;
  Touches::Feed(0, point, TouchPhase::Began);
  Frame();
  // The frame before has already counted as 1/60 s, so the finger rests 0.05 s in all: three
  // frames at 60 a second.
  Wait(TAP_TIME - SHORT_STEP);
  Touches::Feed(0, point, TouchPhase::Ended);
  Frame();
  return "";
}

std::string Player::Drag(Words& words) {
  Vec2 from, to;
  if (std::string failure = ReadPoint(words, from); !failure.empty()) return failure;
  words.Take("to");
  if (std::string failure = ReadPoint(words, to); !failure.empty()) return failure;
  words.Take("in");
  const double seconds = words.Number(0.5f), end = due + seconds;
  // Half a second at 60 frames gives 30: one for the press at `from`, 29 moves up to 29/30 of the
  // way, and then the lift at `to`. At least one, however short the drag.
  const int frames = std::max(1, int(seconds / frameTime));
  Touches::Feed(0, from, TouchPhase::Began);
  Frame();
  for (int i = 1; i < frames; ++i) {
    Touches::Feed(0, Lerp(from, to, float(i) / frames), TouchPhase::Moved);
    Frame();
  }
  Touches::Feed(0, to, TouchPhase::Ended);       // it lifts while it moves, as fingers do
  Frame();
  Frame();
  // For the script the drag took its seconds and two short frames at any rate; the next wait evens
  // out the rest.
  due = end + 2 * SHORT_STEP;
  return "";
}

std::string Player::Finger(const std::string& command, Words& words) {
  const char last = command.back();
  // '2' becomes 1 and '3' becomes 2; a command without a number means finger 0.
  const int finger = last == '2' || last == '3' ? last - '1' : 0;
  // A release names no place; it lifts where the finger was last put.
  if (!command.starts_with("release"))
    if (std::string failure = ReadPoint(words, held[finger]); !failure.empty()) return failure;
  TouchPhase phase = command.starts_with("press") ? TouchPhase::Began : command.starts_with("move") ? TouchPhase::Moved : TouchPhase::Ended;
  Touches::Feed(finger, held[finger], phase);
  Frame();
  return "";
}

std::string Player::Show(const std::string& path) {
  std::vector<SceneObject*> found = FindTargets(path);
  if (found.empty() || !found.front()->IsActive()) return found.empty() ? "there is no '" + path + "'" : "'" + path + "' is inactive";
  // Inside a list it is enough to scroll; otherwise the room's view has to move.
  if (UiScrollView* view = found.front()->FindInParents<UiScrollView>()) {
    view->ScrollTo(found.front()->Find<UiRect>(), 0);
    Frame();
    return "";
  }
  if (!CameraMovement::instance) return "there is no room to move";
  // The thing may be destroyed during the frames of the wait. The Ref can be asked about that
  // afterwards, a plain pointer can't.
  const Ref<SceneObject> thing = found.front();
  CameraMovement::instance->SetPosition(thing->Position().x, true);
  Wait(SHOW_TIME);
  if (!thing) return "'" + path + "' has gone meanwhile";
  std::optional<Vec2> middle = MiddleOnScreen(thing.Get());
  // The view may stop at the end of the room, so the thing can still be out of sight. Without a
  // middle there is nothing to check.
  return !middle || IsOnScreen(*middle) ? "" : "the room doesn't reach so far";
}

std::string Player::Type(const std::string& text) {
  if (!Keyboard::IsWanted()) return "nothing waits for text: tap a field first";
  Keyboard::FeedText(text);
  Frame();
  return "";
}

/// In the middle of something that answers fingers and is in view; else anywhere.
Vec2 Player::SomethingToTouch() {
  std::vector<Vec2> places;
  for (const Collideable* thing : FindComponents<Collideable>())
    if (const std::optional<Vec2> middle = MiddleOnScreen(thing->Object()); middle && IsOnScreen(*middle)) places.push_back(*middle);
  return places.empty() ? Anywhere() : places[dice() % places.size()];
}

Vec2 Player::Anywhere() {
  // Braces evaluate from left to right, so x always takes its number before y and a seed gives the
  // same points again.
  return {std::uniform_real_distribution<float>(0, Screen::Width() - 1)(dice), std::uniform_real_distribution<float>(0, Screen::Height() - 1)(dice)};
}

/// What comes between a player and the game.
void Player::Interrupt() {
  const std::vector<std::string> scenes = SceneLoader::Names();
  // Pause, focus and link have one chance in six each; the other three go to a new screen size.
  switch (dice() % 6) {
    case 0: App::Pause(true), App::Pause(false); break;
    case 1: App::Focus(false), App::Focus(true); break;
    case 2: Device::ReceiveLink("wobblets://deeplink/open?sceneName=" + scenes[dice() % scenes.size()]); break;
    default: {
      static constexpr int SHAPES[][2] = {{1280, 720}, {1024, 768}, {1600, 720}, {768, 1024}};
      const auto& [width, height] = SHAPES[dice() % std::size(SHAPES)];
      App::Resize(width, height);
    }
  }
}

void Player::Random(double gameSeconds, bool isInterrupted) {
  auto chance = [this](double share) { return std::uniform_real_distribution<>()(dice) < share; };
  // Plain `random` touches just anywhere; interrupted play aims half of its touches at something
  // that answers.
  auto anywhere = [&] { return isInterrupted && chance(0.5) ? SomethingToTouch() : Anywhere(); };
  struct Hand {
    bool down = false;
    Vec2 at, to;
    int frames = 0;
  } hands[2];
  for (double start = Clock::Time(); Clock::Time() - start < gameSeconds;) {
    for (int finger = 0; finger < 2; ++finger) {
      Hand& hand = hands[finger];
      if (!hand.down) {
        // At 60 frames a second the first finger comes down after about 12 frames on average, the
        // second after about 100.
        if (!chance(finger ? 0.01 : 0.08)) continue;
        // Half of the touches are short, up to 5 frames, and half may last as long as 90.
        hand = {true, anywhere(), {}, std::uniform_int_distribution<>(1, chance(0.5) ? 5 : 90)(dice)};
        hand.to = chance(0.5) ? hand.at : anywhere();
        Touches::Feed(finger, hand.at, TouchPhase::Began);
      } else if (--hand.frames > 0) {
        // A share of what is left gives even steps: with 4 frames it goes 1/3 of the way, then 1/2
        // of the rest, then all of it, and lifts in the fourth.
        hand.at = Lerp(hand.at, hand.to, 1.0f / hand.frames);
        Touches::Feed(finger, hand.at, TouchPhase::Moved);
      } else {
        hand.down = false;
        Touches::Feed(finger, hand.at, TouchPhase::Ended);
      }
    }
    if (isInterrupted && chance(INTERRUPTED)) Interrupt();
    Frame();
  }
  // A finger left down would still be held while Rest looks for quiet.
  for (int finger = 0; finger < 2; ++finger)
    if (hands[finger].down) Touches::Feed(finger, hands[finger].at, TouchPhase::Ended);
  Frame();
  due = played;
}

/// Plays wildly and lets go, again and again: then everything must come to rest. Every other time it goes back into a room first, to
/// any place there.
std::string Player::Restless(int times) {
  if (std::getenv("LONG")) times *= 30;
  std::string unrest;
  for (int i = 1; i <= times && unrest.empty(); ++i) {
    if (i % 2 == 0) unrest = FindRoom(30);
    // Each round that stands in a room begins at a random place, the odd ones too.
    if (CameraMovement::instance && Room::current)
      CameraMovement::instance->SetPosition(std::uniform_real_distribution<float>(-Room::current->RoomWidthLeft, Room::current->RoomWidthRight)(dice), true);
    if (unrest.empty()) Random(20, true), unrest = Rest(20);
    // Also reached when FindRoom has failed; the text ends the loop, and the number and scene tell
    // where.
    if (!unrest.empty()) unrest = Text("the ", i, ". time, in ", SceneLoader::ActiveName(), ", ", unrest);
  }
  return unrest;
}

/// As a grown-up does: an early enough year, and the right sums.
std::string Player::PassGate() {
  if (std::string failure = Run("press Gate/Panel/Earlier", {}); !failure.empty()) return failure;
  // The button stays pressed for eight seconds, which has to carry the year back far enough.
  Wait(8);
  Run("release", {});
  Wait(0.5);
  Run("tap Gate/Panel/Submit", {});
  Wait(0.5);
  // An empty text stands for a question that is hidden or gone, which counts as passed.
  auto question = [] {
    const std::vector<SceneObject*> found = FindTargets("Gate/Sum/Content/Panel/Question");
    return found.empty() || !found.front()->IsActive() ? "" : ShownText(found.front());
  };
  if (question().empty()) return "it asks no question";
  for (int sums = 0; sums < 5 && !question().empty(); ++sums) {
    int sum = 0;
    // Words that are no numbers add 0, so "3 + 4" gives 7.
    for (const std::string& word : Split(question(), ' ')) sum += ParseInt(word).value_or(0);
    for (SceneObject* answer : FindTargets("Gate/Sum/Content/Panel/@UiButton"))
      if (ShownText(answer) == Text(sum)) {
        Run("tap " + answer->Path(), {});
        // The tap has played frames, after which the other objects in the list may no longer
        // exist.
        break;
      }
    Wait(0.5);
  }
  return question().empty() ? "" : "it goes on asking";
}

/// Out of popups and other scenes by their buttons. It has arrived where the view follows a finger.
std::string Player::FindRoom(double atMost) {
  // The order matters: when several are shown, the first in the list is tapped.
  static const char* const WAYS[] = {
      "Gate/Sum/Content/Panel/Close", "Gate/Panel/Close", "SignIn/Panel/Close", "Club/DeleteAccount/Body/Keep", "Club/UserSettings/Body/Close",
      "Club/Screen/Close", "SubscriptionLoadingPanel/Panel/Close", "Shop/FriendHand", "Shop/Hand", "Popups/Take", "Popups/Close",
      "ClothesGift/Box0", "ClothesGift/Box1", "ClothesGift/Box2", "HUD/Screen/Home", "Title/Start", "GoOn/Panel/Close", "Win/Panel/Home",
      "Lose/Panel/Home", "End/Buttons/Home", "HUD/Cancel", "HUD/Area/Home", "HUD/Area/Back", "Kitchen/Menu/Screen/Done"};
  auto isShown = [](const char* path) {
    std::vector<SceneObject*> found = FindTargets(path);
    return !found.empty() && found.front()->IsActive() && found.front()->Scale().x != 0;       // an opened box has shrunk away
  };
  auto isInRoom = [this] {                       // something may hang at one height, and the room may end on one side
    for (const int y : {Screen::Height() / 4, Screen::Height() / 6, Screen::Height() * 3 / 4})
      if (FollowsFinger(200, y) || FollowsFinger(-200, y)) return true;
    return false;
  };
  for (double waited = 0; waited < atMost; ++waited) {
    const auto way = std::find_if(std::begin(WAYS), std::end(WAYS), isShown);
    if (way != std::end(WAYS)) {
      if (FindTargets(*way).front()->FindInParents<UiScrollView>()) Show(*way);         // a finger may have moved the list
      // A tap that fails isn't reported; the next round looks again.
      Run(Text("tap ", *way), {});
    } else if (isInRoom()) return "";
    // `waited` counts these seconds only; taps and drags come on top of `atMost`.
    Wait(1);
  }
  return "there is no way back into a room";
}

bool Player::FollowsFinger(int way, int y) {
  const Camera* camera = Camera::Main();
  if (!camera) return false;
  const float before = camera->Position().x;
  const int x = Screen::Width() / 2;
  Run(Text("drag ", x, " ", y, " to ", x + way, " ", y, " in 0.2"), {});
  // If the drag led to another scene, the old camera may be gone, so the pointers are compared
  // before its position is read.
  return Camera::Main() == camera && camera->Position().x != before;
}
