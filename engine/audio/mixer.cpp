/*
 * Hands out voices and keeps the main thread's picture of them. A `Voice` works by its id, from
 * which `Find` leads to a slot, or to nothing once the sound has ended or been told to stop. Its
 * methods note changes in the slot and queue commands; the `ended` reports of the core let
 * `FreeEnded` release the slot. With a device `Fill` drives the core, without one `Step` and
 * `Render` do, on the caller's thread.
 */
#include "engine/audio/mixer.h"
#include <algorithm>
#include <cmath>
#include <string>
#include "engine/audio/mix_core.h"
#include "engine/audio/sound_device.h"
#include "engine/audio/vorbis_stream.h"
#include "engine/base/log.h"

// The main thread's half. What is asked for is noted here and handed to the core by `Update`, all of a frame at once:
// through a ring that one thread writes and the other reads while there is a device, directly otherwise.

namespace {
using Command = MixCore::Command;
constexpr float SILENT_DECIBELS = -80.0f;
// The place in this list is the index into `Controls::groups`, so the order matters.
constexpr std::string_view PARAMETERS[] = {"SFXVolume", "MusicVolume"};
// Times 256 slots this fills a 32-bit id: the upper 24 bits are the generation, the lower 8 the
// slot.
constexpr uint32_t GENERATIONS = 1u << 24;

/// What the main thread knows of a slot. It keeps what the core reads until the core has done with it.
struct Kept {
  uint32_t id = 0;
  std::shared_ptr<const SoundClip> clip;
  std::shared_ptr<SoundStream> stream;
  bool stopped = false;
  double start = 0;                        // when it begins to sound, on the audio clock
  float volume = 1, fadeFrom = 1;          // the volume moves from `fadeFrom` to `volume`
  double fadeStart = 0;
  float fadeSeconds = 0;
};

/// One writer, one reader. What is published at once is seen at once.
class CommandRing {
 public:
  size_t Write(const std::vector<Command>& commands) {
    size_t to = written.load(std::memory_order_relaxed);
    // Both counters keep growing, and their difference is what still waits. With 4100 written and
    // 4090 read, 4086 places are free. What finds no room stays with the caller for the next time.
    size_t room = ring.size() - (to - read.load(std::memory_order_acquire));
    size_t count = std::min(room, commands.size());
    for (size_t i = 0; i < count; ++i) ring[(to + i) % ring.size()] = commands[i];
    written.store(to + count, std::memory_order_release);
    return count;
  }
  void ReadAll(MixCore& core) {
    size_t end = written.load(std::memory_order_acquire);
    size_t at = read.load(std::memory_order_relaxed);
    for (; at != end; ++at) core.Apply(ring[at % ring.size()]);
    // Given free only after `Apply`, or the writer could overwrite a command while it is being
    // read.
    read.store(at, std::memory_order_release);
  }

 private:
  std::array<Command, 4096> ring;
  std::atomic<size_t> written = 0, read = 0;
};

struct Desk {
  std::unique_ptr<MixCore> core = std::make_unique<MixCore>(Mixer::RATE);
  std::array<Kept, MixCore::SLOTS> slots;
  std::vector<Command> asked;
  CommandRing ring;
  uint32_t generation = 0;
  bool hasDevice = false;
  bool warnedFull = false;
  double skipRest = 0;                     // of a step that was no whole number of frames
  Recording* record = nullptr;
};

Desk& TheDesk() {
  static auto* desk = new Desk;            // the device's thread may mix until the very end
  return *desk;
}

void Fill(float* stereo, int frames) {
  Desk& desk = TheDesk();
  desk.ring.ReadAll(*desk.core);
  desk.core->Render(stereo, frames);
}

// An id leads nowhere when its slot is free or holds another sound, when `Stop` was called, or
// when the core has reported the end and `FreeEnded` hasn't come by yet.
Kept* Find(uint32_t id) {
  if (!id) return nullptr;
  Desk& desk = TheDesk();
  Kept& kept = desk.slots[id % MixCore::SLOTS];
  if (kept.id != id || kept.stopped) return nullptr;
  return desk.core->reports[id % MixCore::SLOTS].ended.load(std::memory_order_acquire) == id ? nullptr : &kept;
}

void Ask(Command::Kind kind, uint32_t id, float value = 0, float seconds = 0, double time = -1, bool flag = false) {
  Command command;
  command.kind = kind;
  command.slot = uint8_t(id % MixCore::SLOTS);
  command.id = id;
  command.value = value;
  command.seconds = seconds;
  command.time = time;
  command.flag = flag;
  TheDesk().asked.push_back(command);
}

void FreeEnded() {
  Desk& desk = TheDesk();
  for (int slot = 0; slot < MixCore::SLOTS; ++slot) {
    Kept& kept = desk.slots[slot];
    if (kept.id && desk.core->reports[slot].ended.load(std::memory_order_acquire) == kept.id) kept = {};
  }
}

float VolumeNow(const Kept& kept) {
  if (kept.fadeSeconds <= 0) return kept.volume;
  float t = float((Mixer::Time() - kept.fadeStart) / kept.fadeSeconds);
  return kept.fadeFrom + (kept.volume - kept.fadeFrom) * std::clamp(t, 0.0f, 1.0f);
}
}  // namespace

bool Voice::IsPlaying() const { return Find(id) != nullptr; }

void Voice::Stop() {
  if (Kept* kept = Find(id)) {
    kept->stopped = true;
    Ask(Command::STOP, id);
  }
}

void Voice::SetVolume(float volume) {
  Kept* kept = Find(id);
  // While a fade is noted, `volume` is its goal, so even an equal value must be sent to end the
  // fade.
  if (!kept || (kept->fadeSeconds <= 0 && kept->volume == volume)) return;
  kept->volume = volume;
  kept->fadeSeconds = 0;
  Ask(Command::VOLUME, id, volume);
}

float Voice::Volume() const {
  Kept* kept = Find(id);
  return kept ? VolumeNow(*kept) : 0;
}

void Voice::Fade(float volume, float seconds, bool thenStop) {
  Kept* kept = Find(id);
  if (!kept) return;
  float from = VolumeNow(*kept);
  // Sets the core to the volume worked out here, so that both count the fade from the same value.
  Ask(Command::VOLUME, id, from);
  Ask(Command::FADE, id, volume, seconds, -1, thenStop);
  kept->fadeFrom = from;
  kept->volume = volume;
  kept->fadeSeconds = seconds;
  // The core fades only what has begun, so the fade of a delayed voice counts from its start.
  kept->fadeStart = std::max(Mixer::Time(), kept->start);
}

void Voice::SetPitch(float pitch) {
  if (Find(id)) Ask(Command::PITCH, id, pitch);
}

void Voice::SetLoop(bool loop) {
  if (Find(id)) Ask(Command::LOOP, id, 0, 0, -1, loop);
}

void Voice::SetPosition(float seconds) {
  if (!Find(id)) return;
  Ask(Command::POSITION, id, seconds);
  TheDesk().core->reports[id % MixCore::SLOTS].position = seconds;
}

float Voice::Position() const { return Find(id) ? TheDesk().core->reports[id % MixCore::SLOTS].position.load() : 0; }

void Voice::SetX(float x) {
  if (Find(id)) Ask(Command::X, id, x);
}

void Voice::SetEnd(double time) {
  if (Find(id)) Ask(Command::END, id, 0, 0, time);
}

bool Mixer::OpenDevice() {
  Desk& desk = TheDesk();
  if (desk.hasDevice) return true;
  int rate = SoundDevice::Open(RATE, Fill);
  if (!rate) return false;
  // Applied directly, as `hasDevice` is still false. The core must be up to date and at the new
  // rate before the device's thread uses it.
  Update();
  if (rate != desk.core->Rate()) desk.core->SetRate(rate);
  desk.hasDevice = true;
  SoundDevice::Start();
  return true;
}

void Mixer::CloseDevice() {
  Desk& desk = TheDesk();
  if (!desk.hasDevice) return;
  SoundDevice::Close();
  desk.hasDevice = false;
  // What is left in the ring is older than `asked` and has to be applied before it. Then the rate
  // returns to the one by which `Step` counts.
  desk.ring.ReadAll(*desk.core);
  desk.core->SetRate(RATE);
}

Voice Mixer::Play(const SoundAsset& clip, const PlayOptions& options) {
  if (!clip || clip->Frames() == 0) return {};
  Desk& desk = TheDesk();
  auto isFree = [](const Kept& kept) { return kept.id == 0; };
  auto free = std::ranges::find_if(desk.slots, isFree);
  if (free == desk.slots.end()) {
    FreeEnded();
    free = std::ranges::find_if(desk.slots, isFree);
  }
  if (free == desk.slots.end()) {
    if (!desk.warnedFull) LogWarning("too many sounds at once: '" + clip.Path() + "' and others are left out");
    desk.warnedFull = true;
    return {};
  }
  std::shared_ptr<SoundStream> stream = clip->Live();
  if (clip->IsStream()) {
    // Opened before the slot is claimed, so a failure leaves the slot free.
    stream = VorbisStream::Open(clip->Encoded(), clip->DecoderMemory());
    if (!stream) return {};
  }

  Voice voice;
  // Runs from 1 to 2^24 - 1 and round again, so an id is never 0. Generation 2 in slot 3 gives 2 *
  // 256 + 3 = 515.
  desk.generation = desk.generation % (GENERATIONS - 1) + 1;
  voice.id = desk.generation * MixCore::SLOTS + uint32_t(free - desk.slots.begin());
  free->id = voice.id;
  free->clip = clip.Shared();
  free->stream = std::move(stream);
  free->start = options.startAt >= 0 ? options.startAt : Time() + options.delay;

  if (desk.record) {
    const double time = double(desk.record->stereo.size() / 2) / RATE + free->start - Time();
    desk.record->starts.push_back({float(time), clip.Path(), options.volume, options.pitch});
  }

  Ask(Command::START, voice.id, 0, options.delay, options.startAt);
  // The reference holds only until the next `Ask`, which may move the vector, so the rest of the
  // command is filled in first.
  Command& start = desk.asked.back();
  start.clip = free->clip.get();
  start.stream = free->stream.get();
  start.group = options.group;
  start.spatial = options.spatial;
  start.flag = options.whilePaused;
  // START leaves the step at 0, and the clip would stand still without this.
  Ask(Command::PITCH, voice.id, options.pitch);
  if (options.loop) voice.SetLoop(true);
  if (options.position > 0) voice.SetPosition(options.position);
  else desk.core->reports[voice.id % MixCore::SLOTS].position = 0;
  if (options.spatial) voice.SetX(options.x);
  if (options.endAt >= 0) voice.SetEnd(options.endAt);
  if (options.fadeIn > 0) {
    // A fresh slot stands at volume 1 here and in the core, but the fade has to begin from 0.
    voice.SetVolume(0);
    voice.Fade(options.volume, options.fadeIn);
  } else {
    voice.SetVolume(options.volume);
  }
  return voice;
}

void Mixer::SetParameter(std::string_view name, float decibels) {
  for (size_t group = 0; group < std::size(PARAMETERS); ++group)
    if (PARAMETERS[group] == name) {
      // 20 decibels are a factor of 10, so -20 gives 0.1; at -80 or below it is exactly 0.
      TheDesk().core->controls.groups[group] = decibels <= SILENT_DECIBELS ? 0 : std::pow(10.0f, decibels / 20);
      return;
    }
  LogError("the sound mixer has no parameter '" + std::string(name) + "'");
}

// These settings go straight to the core's atomics, not through `asked`, so they need no `Update`.
void Mixer::SetListenerVolume(float volume) { TheDesk().core->controls.listener = std::clamp(volume, 0.0f, 1.0f); }
float Mixer::ListenerVolume() { return TheDesk().core->controls.listener; }
void Mixer::SetPaused(bool paused) { TheDesk().core->controls.paused = paused; }
bool Mixer::IsPaused() { return TheDesk().core->controls.paused; }
void Mixer::SetListenerX(float x) { TheDesk().core->controls.listenerX = x; }

double Mixer::Time() { return TheDesk().core->Time(); }

void Mixer::Update() {
  Desk& desk = TheDesk();
  if (desk.hasDevice) {
    size_t taken = desk.ring.Write(desk.asked);
    desk.asked.erase(desk.asked.begin(), desk.asked.begin() + ptrdiff_t(taken));
  } else {
    for (const Command& command : desk.asked) desk.core->Apply(command);
    desk.asked.clear();
  }
  FreeEnded();
}

void Mixer::Step(double seconds) {
  Desk& desk = TheDesk();
  if (desk.hasDevice) return;
  Update();
  double frames = seconds * RATE + desk.skipRest;
  // Only whole frames can be made: 100.4 gives 100 and leaves 0.4 for the next step. The small
  // addend lets 799.9999999 count as 800.
  int whole = int(std::floor(frames + 1e-6));
  desk.skipRest = frames - whole;
  if (desk.record) {
    std::vector<float>& stereo = desk.record->stereo;
    size_t before = stereo.size();
    stereo.resize(before + size_t(whole) * 2);
    desk.core->Render(stereo.data() + before, whole);
  } else {
    desk.core->Skip(whole);
  }
  FreeEnded();
}

// The recording is only pointed to, so it has to live until `Record` or `Reset` replaces it.
void Mixer::Record(Recording* recording) { TheDesk().record = recording; }

void Mixer::Render(std::span<float> stereo) {
  Desk& desk = TheDesk();
  if (desk.hasDevice) return;
  Update();
  desk.core->Render(stereo.data(), int(stereo.size() / 2));
  FreeEnded();
}

int Mixer::PlayingCount() {
  int count = 0;
  for (const Kept& kept : TheDesk().slots) count += Find(kept.id) != nullptr;
  return count;
}

// The device goes first, so that its thread no longer uses the core; commands and core go before
// the slots, whose clips they point to. `generation` runs on, so that a `Voice` from before
// doesn't match a new sound.
void Mixer::Reset() {
  CloseDevice();
  Desk& desk = TheDesk();
  desk.asked.clear();
  desk.core = std::make_unique<MixCore>(RATE);
  desk.slots = {};
  desk.skipRest = 0;
  desk.record = nullptr;
  desk.warnedFull = false;
}
