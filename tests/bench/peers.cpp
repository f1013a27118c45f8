// The load that other engines play too: a background, turning sprites, and creatures whose every bone and part turns,
// sorted by depth. Here it runs through the game's own scene objects, skeletons and renderer. Environment: W H (window),
// WARM N (frames), DATA (folder with the load).
#include <SDL.h>
#include <chrono>
#include <ctime>
#include <fstream>
#include "app/register.h"
#include "engine/app/app.h"
#include "engine/base/text.h"
#include "engine/data/picture_file.h"
#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "engine/scene/stage.h"
#include "engine/skeleton/skeleton_renderer.h"
#include "tests/bench/bench.h"

namespace {

// Both ToWorld and the camera's height divide by this, so that they agree: x 1280 lands at (1280 -
// 640) / 100 = 6.4, the right edge of a 16:9 window.
constexpr float PIXELS = 100;                // to a unit
constexpr float WIDTH = 1280, HEIGHT = 720;  // of the load's picture, whatever the window's size
constexpr float STEP = 0.05f;                // of the load's time, in each frame
constexpr int SINE_KEYS = 32;

struct Region { float x, y, width, height; };
// `parent` is the number of an earlier bone line, negative for a root. The place counts from the
// parent's joint, and the swing is in radians.
struct BoneLine { int parent; float x, y, swing, phase; };
struct PartLine { int bone, region; float x, y, pivotX, pivotY, scale, swing, phase; Color color; };
struct SpriteLine { int region; float x, y, scale, phase; Color color; };
struct CreatureLine { float x, y, scale, phase; Color color; };

struct Load {
  std::vector<Region> regions;
  std::vector<BoneLine> bones;
  std::vector<PartLine> parts;
  std::vector<SpriteLine> sprites;
  std::vector<CreatureLine> creatures;
};

std::istream& operator>>(std::istream& in, Color& color) { return in >> color.r >> color.g >> color.b; }

Load ReadLoad(const std::string& folder) {
  Load load;
  std::string word;
  std::ifstream atlas(folder + "/cat.txt"), scene(folder + "/scene.txt");
  Region r;
  // The name and the last two numbers are read only to get past them. The loop ends at the first
  // line that doesn't fit.
  for (float x, y; atlas >> word >> r.x >> r.y >> r.width >> r.height >> x >> y;) load.regions.push_back(r);
  // An unknown word is skipped, and so are its numbers, since each is then read as a word itself.
  // Order counts only within a kind, as lines refer to bones and regions by number.
  while (scene >> word) {
    if (word == "bone") {
      BoneLine& b = load.bones.emplace_back();
      scene >> b.parent >> b.x >> b.y >> b.swing >> b.phase;
    } else if (word == "part") {
      PartLine& p = load.parts.emplace_back();
      scene >> p.bone >> p.region >> p.x >> p.y >> p.pivotX >> p.pivotY >> p.scale >> p.swing >> p.phase >> p.color;
    } else if (word == "sprite") {
      SpriteLine& s = load.sprites.emplace_back();
      scene >> s.region >> s.x >> s.y >> s.scale >> s.phase >> s.color;
    } else if (word == "creature") {
      CreatureLine& c = load.creatures.emplace_back();
      scene >> c.x >> c.y >> c.scale >> c.phase >> c.color;
    }
  }
  return load;
}

/// From the load's picture, y down, to the world. What stands lower in the picture is nearer.
Vec3 ToWorld(float x, float y) { return {(x - WIDTH / 2) / PIXELS, (HEIGHT / 2 - y) / PIXELS, -y / PIXELS}; }

// The texture is shared, and uv holds the region as fractions of it: x 256 in a texture 1024 wide
// gives 0.25. The pivot's y is turned round, since the load counts it from the top: 30 in a region
// 120 high gives 1 - 30 / 120 = 0.75.
std::shared_ptr<const Picture> Cut(const std::shared_ptr<Texture>& texture, const Region& r, Vec2 pivot) {
  auto picture = std::make_shared<Picture>();
  picture->texture = texture;
  picture->uv = {r.x / texture->Width(), r.y / texture->Height(), r.width / texture->Width(), r.height / texture->Height()};
  picture->size = {r.width, r.height};
  picture->trim = {0, 0, r.width, r.height};
  picture->pivot = {pivot.x / r.width, 1 - pivot.y / r.height};
  return picture;
}

/// A swing as keys: degrees, clockwise, over one whole period.
Json Swing(float radians, float phase) {
  JsonList keys;
  // One key more than SINE_KEYS: the last, at 2 * PI, has the value of the first, so the swing
  // starts over without a jump. With 0.1 radians and phase 0, key 8 falls at PI / 2 and holds the
  // full 5.73 degrees.
  for (int i = 0; i <= SINE_KEYS; ++i) {
    float time = 2 * PI * float(i) / SINE_KEYS;
    keys.push_back(JsonList{time, radians * std::sin(time + phase) * RAD_TO_DEG});
  }
  return keys;
}

// Writes the load as JSON for the engine's own reader, then fills the skin by hand with pictures
// cut from the atlas. Each part gets a bone, a slot and an attachment of its own, so that it can
// turn by itself on top of what its parent does.
SkeletonAsset MakeSkeleton(const Load& load, const std::shared_ptr<Texture>& texture) {
  JsonList bones, slots;
  JsonObject swings;
  std::vector<Vec2> joints;
  auto add = [&](const std::string& name, int parent, Vec2 at, float swing, float phase) {
    JsonObject bone{{"name", name}, {"x", at.x}, {"y", at.y}};
    if (parent >= 0) bone["parent"] = Text("bone", parent);
    bones.push_back(std::move(bone));
    swings[name] = JsonObject{{"rot", Swing(swing, phase)}};
  };
  for (const BoneLine& b : load.bones) {
    // Joints are summed up from the root, as the JSON gets each place from the skeleton's origin:
    // bone 0 at (0, -50) and its child at (0, -20) give (0, -70) for the child. A parent must come
    // before its children, or its joint isn't there yet.
    joints.push_back(Vec2{b.x, b.y} + (b.parent < 0 ? Vec2{} : joints[size_t(b.parent)]));
    add(Text("bone", joints.size() - 1), b.parent, joints.back(), b.swing, b.phase);
  }
  for (size_t i = 0; i < load.parts.size(); ++i) {
    const PartLine& p = load.parts[i];
    add(Text("part", i), p.bone, joints[size_t(p.bone)] + Vec2{p.x, p.y}, p.swing, p.phase);
    slots.push_back(JsonObject{{"name", Text("part", i)}, {"bone", Text("part", i)}, {"color", ColorText(p.color)}});
  }
  // The default skin is written empty, so that FindSkin has one to give. The length must stay the
  // period of Swing's keys.
  Json json = JsonObject{{"bones", bones}, {"slots", slots}, {"skins", JsonObject{{"default", JsonObject{{"slots", JsonObject{}}}}}},
                         {"anims", JsonObject{{"swing", JsonObject{{"len", 2 * PI}, {"bones", swings}}}}}};
  std::shared_ptr<const SkeletonData> data = SkeletonData::Read(json, "", "peers");
  std::shared_ptr<Skin> skin = data->FindSkin("default");
  // Slots were written in the order of the parts, so one number serves for both.
  for (size_t i = 0; i < load.parts.size(); ++i) {
    const PartLine& p = load.parts[i];
    auto attachment = std::make_shared<Attachment>(data->Slots()[i].shape);
    attachment->SetPicture(Cut(texture, load.regions[size_t(p.region)], {p.pivotX, p.pivotY}));
    attachment->scale = p.scale;
    skin->Set(int(i), Text("part", i), attachment);
  }
  return SkeletonAsset(data, "peers");
}

/// Turns a sprite, and moves a creature up and down, by the load's time.
struct Mover : Component {
  void FrameStep() override {
    // Counts frames, not seconds: after 100 frames the load's time is 5, however long they took.
    time += STEP;
    if (spin) return Object()->SetLocalAngle(-(time * 0.2f + phase) * RAD_TO_DEG);
    // The load's y sets the depth too. Around y 360 the world's y runs from -0.12 to 0.12 and z
    // from -3.72 to -3.48, so a creature's place in the order of depth can change as it moves.
    SetPosition(ToWorld(at.x, at.y + 12 * std::sin(time * 0.3f + phase)));
  }
  bool spin = false;
  float phase = 0, time = 0;
  // Used for creatures only; a spinning sprite stays where Build put it.
  Vec2 at;
};

void Build(const Load& load, const std::string& folder) {
  Camera* camera = SceneObject::Create("Camera")->Add<Camera>();
  // Half the height in view: 720 / 100 / 2 = 3.6 units. A window of another size still shows the
  // load's full height.
  camera->orthographicSize = HEIGHT / PIXELS / 2;
  SceneObject* background = SceneObject::Create("Background");
  // Behind all the rest, whose z goes from 0 at the picture's top to -7.2 at its foot.
  background->SetPosition({0, 0, 10});
  background->Add<SpriteRenderer>()->sprite = PictureAsset(Picture::FromTexture(Texture::FromImage(*ReadPng(folder + "/bg.png"))));

  std::shared_ptr<Texture> atlas = Texture::FromImage(*ReadPng(folder + "/cat.png"));
  for (const SpriteLine& s : load.sprites) {
    SceneObject* object = SceneObject::Create("Sprite");
    const Region& region = load.regions[size_t(s.region)];
    SpriteRenderer* sprite = object->Add<SpriteRenderer>();
    sprite->sprite = PictureAsset(Cut(atlas, region, {region.width / 2, region.height / 2}));
    sprite->color = s.color;
    object->SetPosition(ToWorld(s.x, s.y));
    object->SetLocalScale(s.scale);
    Mover* mover = object->Add<Mover>();
    mover->spin = true;
    mover->phase = s.phase;
  }
  SkeletonAsset skeleton = MakeSkeleton(load, atlas);
  for (const CreatureLine& c : load.creatures) {
    SceneObject* object = SceneObject::Create("Creature");
    object->SetLocalScale(c.scale);
    SkeletonRenderer* renderer = object->Add<SkeletonRenderer>();
    renderer->skeleton = skeleton;
    renderer->color = c.color;
    // RunPeers gives frames of 1/60 second, so a skeleton advances by 3 / 60 = 0.05 in each, as a
    // Mover does. With another frame length there, the two would run apart.
    renderer->timeScale = STEP * 60;
    renderer->Animations().Set(0, "swing", true).SetTrackTime(c.phase);
    Mover* mover = object->Add<Mover>();
    mover->phase = c.phase;
    mover->at = {c.x, c.y};
  }
}

int Number(const char* name, int otherwise) { return ParseInt(std::getenv(name) ? std::getenv(name) : "").value_or(otherwise); }

}  // namespace

int RunPeers() {
  using Clock = std::chrono::steady_clock;
  std::string folder = std::getenv("DATA") ? std::getenv("DATA") : "data";
  int warm = Number("WARM", 200), frames = Number("N", 2000);
  RegisterEverything();
  if (!App::Open({.width = Number("W", 1280), .height = Number("H", 720)})) return 1;
  // Needs the window's GL context, so it comes after Open. With the swap tied to the display, a
  // frame would take at least one refresh, and the figure would tell nothing of the work.
  SDL_GL_SetSwapInterval(0);
  Build(ReadLoad(folder), folder);

  Clock::time_point start;
  clock_t cpu = 0;
  for (int i = 0; i < warm + frames; ++i) {
    // Both clocks start just before the first frame that counts; the warm ones before it are drawn
    // the same way but left out.
    if (i == warm) start = Clock::now(), cpu = clock();
    App::PollEvents();
    App::Frame(1.0 / 60, true);
    if (i == 0) fprintf(stderr, "FIRST\n");
  }
  double whole = std::chrono::duration<double, std::milli>(Clock::now() - start).count();
  const Renderer::Counters& counters = Renderer::LastFrame();
  // `frame` is real time and `cpu` is processor time of the whole process, with all its threads,
  // both in milliseconds a frame. Four vertices make a quad.
  fprintf(stderr, "RESULT frame=%.3f cpu=%.3f calls=%d quads=%d\n", whole / frames, (clock() - cpu) * 1e3 / CLOCKS_PER_SEC / frames,
          counters.drawCalls, counters.vertices / 4);
  // Comes after the figures are printed, so the extra frame and the writing don't count in them.
  if (const char* shot = std::getenv("SHOT")) {
    App::Frame(0, true);
    WritePng(shot, Renderer::ReadPixels());
  }
  App::Close();
  return 0;
}
