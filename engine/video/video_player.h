#pragma once
#include <memory>
#include <string>
#include "engine/audio/mixer.h"
#include "engine/render/picture.h"
#include "engine/scene/component.h"

/// Plays a video by real time, decoded on a worker. Whoever wants to see it shows its picture:
///
///     video->onPrepared.Add(this, &Cinema::ShowIt);         // screen->picture = video->GetPicture(); video->Play();
///     video->SetAddress("https://…/hello.mp4");
///     video->Prepare();
///
/// Its sound goes on while `Mixer::SetPaused` holds the game's. It rests while it is switched off or the game put aside.
class VideoPlayer : public Component {
 public:
  /// A file below content/resources ("videos/hello.mp4"), one by its full path, or an http or https address. Ends the
  /// old one.
  void SetAddress(std::string value);
  const std::string& Address() const { return address; }

  void Prepare();                          // opens it, so that `Play` begins without a wait
  void Play();                             // goes on after a pause, and from the start after the end
  void Pause();                            // keeps what it shows
  void Stop();                             // back to the start; has to be prepared anew

  bool IsPrepared() const;
  bool IsPlaying() const { return playing; }       // also while it waits for its first or next picture
  float Time() const { return float(time); }       // seconds
  void SetTime(float seconds);
  // Known once it is prepared.
  float Length() const;                    // seconds; 0 for a broadcast without an end
  int Width() const;
  int Height() const;
  /// What it shows now; the same one from the preparation to the next address. None before.
  const std::shared_ptr<const Picture>& GetPicture() const { return picture; }

  float Volume() const { return volume; }
  bool loop = false;

  Event<> onPrepared;                      // its first picture is there
  Event<> onStarted;                       // it begins to move, after `Play`
  Event<> onEnded;                         // at the end, also of each loop
  Event<const std::string&> onError;       // why it can't be played; it has stopped

  void Enabled() override;
  void FrameStep() override;
  void Disabled() override;
  void Paused(bool paused) override;

  ~VideoPlayer() override;

 private:
  struct Reel;
  void Order();                            // work ahead
  void TakeOver();                         // what is ready
  void Advance();
  void ShowDue();
  void End();

  std::string address;
  float volume = 1;
  bool playAtStart = false;                // whenever it becomes active

  bool playing = false;
  double time = 0;
  std::shared_ptr<const Picture> picture;
  std::shared_ptr<Reel> reel;              // the open video

  BOOST_DESCRIBE_CLASS(VideoPlayer, (Component), (loop, Prepare, Play, Pause, Stop), (), (address, volume, playAtStart))
};

void RegisterVideos();         // its component class
