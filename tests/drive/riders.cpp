/*
 * Lays out creatures, beds, toys and gifts on an emptied stage, to be looked at side by side. Each
 * of the three public functions calls ClearStage before it makes anything, because that hides
 * whatever exists by then. The gallery measures its things with AreaOf and spreads them with
 * ShowRow, the dressed creatures stand in a fixed grid, and the riders are real creatures put into
 * real toys. An empty text means that all went well.
 */
#include "tests/drive/riders.h"
#include "engine/base/extent.h"
#include "engine/data/files.h"
#include "engine/physics/body.h"
#include "engine/render/camera.h"
#include "engine/scene/scene.h"
#include "engine/scene/template.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/skins/selected_animal.h"
#include "game/frame/motion/shadow.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/util/timer.h"
#include "game/toys/toy_base.h"

namespace {
constexpr AnimalTypes RIDERS[] = {AnimalTypes::LemonRabbit, AnimalTypes::PomegranadeElephant, AnimalTypes::RaspberrySheep};
constexpr float PORTRAIT_SCALE = 0.5f;           // of a creature; the rooms show it at 0.32
constexpr float APART = 7;                       // units
// Together they show heights from -0.7 to 7.3, which leaves a strip below the floor at 0.
constexpr float VIEW = 4, ABOVE_FLOOR = 3.3f;    // half the view's height, and its middle

/// Nothing but a plain wall, so many units high.
void ClearStage(float middle, float halfHeight) {
  // What was there is hidden, not destroyed. The wall is made after this loop, or it would be
  // switched off too; the wall of an earlier call goes with the rest.
  for (Scene* scene : SceneLoader::All())
    for (SceneObject* root : scene->Roots()) root->SetActive(false);
  SceneObject* view = SceneObject::Create("Wall");
  view->tag = "MainCamera";
  view->SetPosition({0, middle, -20});
  auto* camera = view->Add<Camera>();
  camera->background = *ParseColor("#f3ecf8");
  camera->orthographicSize = halfHeight;
}

/// What is seen of a thing, and where it stands.
Rect AreaOf(const SceneObject* thing) {
  Extent extent;
  // Starting from the position gives even a thing without sprites or shapes a place, though no
  // width.
  extent.Add(thing->Position().XY());
  for (const SpriteRenderer* part : thing->FindAllInChildren<SpriteRenderer>(false)) extent.Add(part->Bounds());
  for (const Collider2D* shape : thing->FindAllInChildren<Collider2D>(false)) extent.Add(shape->Bounds());
  return extent.Area();
}

/// All in one row, with the same gap from one to the next.
void ShowRow(const std::vector<SceneObject*>& things, float y, float width) {
  // The width left over is shared out, with half a gap at each end. In a width of 10, things of 2
  // and 4 leave a gap of 2: the first covers -4 to -2, the second 0 to 4. If they are too wide
  // together, the gap is negative and they overlap evenly.
  float gap = width;
  for (const SceneObject* thing : things) gap -= AreaOf(thing).width;
  gap /= float(things.size());
  float x = (gap - width) / 2;
  for (SceneObject* thing : things) {
    const Rect area = AreaOf(thing);
    // Puts the left edge at x, not the origin: a thing standing at 3 with its left edge at 2 goes
    // to x + 1. The height is that of its origin.
    thing->SetPosition({x + thing->Position().x - area.x, y, 0});
    x += area.width + gap;
  }
}

std::vector<SceneObject*> All(const std::string& folder) {
  std::vector<SceneObject*> things;
  for (const Files::Entry& file : Files::List(Files::ContentPath("resources/" + folder))) {
    if (!file.path.ends_with(".json")) continue;
    // Cuts off the five characters of ".json", so "small.json" in "beds" becomes the template
    // "beds/small".
    const Template thing(folder + "/" + file.path.substr(0, file.path.size() - 5));
    SceneObject* made = thing.Exists() ? thing.Instantiate() : nullptr;
    // Only what has an UnlockableItem is wanted. The others already stand on the stage once made,
    // so they are removed at once.
    if (made && made->FindInChildren<UnlockableItem>()) things.push_back(made);
    else if (made) made->DestroyNow();
  }
  return things;
}

SceneObject* Gift(const std::string& look) {
  SceneObject* gift = SceneObject::Create(look);
  float z = 0;
  for (const char* part : {"#shadow", "#box", "#lid"}) {
    SceneObject* piece = SceneObject::Create(part, gift);
    // Each piece comes 0.01 nearer to the camera, which looks from z = -20, so the lid lies over
    // the box and the box over its shadow.
    piece->SetLocalPosition({0, 0, z -= 0.01f});
    piece->Add<SpriteRenderer>()->sprite = PictureAsset("gifts/" + look + part);
  }
  return gift;
}

// Only a skeleton that plays its idle animation, without an AnimalBehaviour, so it needs no saved
// data and stays where it is put.
SceneObject* Portrait(const std::string& skin) {
  SceneObject* object = SceneObject::Create(skin);
  auto* skeleton = object->Add<SkeletonRenderer>();
  skeleton->skeleton = SkeletonAsset("creature");
  skeleton->skin = skin;
  skeleton->animation = "idle";
  skeleton->scale = PORTRAIT_SCALE;
  return object;
}

}  // namespace

std::string ShowGallery() {
  constexpr float WIDTH = 56, HEIGHT = 31.5f;      // 16:9
  // The middle is half the height, so the view's lower edge is at 0 and the rows below are given
  // as heights above it.
  ClearStage(HEIGHT / 2, HEIGHT / 2);
  std::vector<SceneObject*> creatures, gifts;
  for (AnimalTypes type : EnumValues<AnimalTypes>())
    if (type != AnimalTypes::None) creatures.push_back(Portrait(EnumName(type)));
  for (const char* look : {"Coins", "ItemLevel", "ItemLevelRound", "ItemLevelStars", "ItemLevelStripes", "Machine", "Clothes"}) gifts.push_back(Gift(look));
  std::vector<SceneObject*> beds = All("beds"), toys = All("toys");
  for (Timer* timer : FindComponents<Timer>(true)) timer->Object()->SetActive(false);
  for (Body* body : FindComponents<Body>(true)) body->isKinematic = true;      // there is no floor to fall on,
  for (Shadow* shadow : FindComponents<Shadow>(true)) shadow->Object()->SetActive(false);      // nor for a shadow

  // The tallest come first and so share the upper row of toys, which has 7 units up to the beds;
  // the rows below it have 4.7 and 3.6.
  std::ranges::stable_sort(toys, std::greater(), [](const SceneObject* toy) { return AreaOf(toy).height; });
  const auto rows = [&](const std::vector<SceneObject*>& all, std::initializer_list<float> heights) {
    int row = 0;
    for (float y : heights) {
      // Whole-number shares that leave nobody out: ten things in three rows are cut at 0, 3, 6 and
      // 10, which makes rows of 3, 3 and 4.
      const auto at = [&](int i) { return all.begin() + ptrdiff_t(all.size()) * i / ptrdiff_t(heights.size()); };
      ShowRow({at(row), at(row + 1)}, y, WIDTH * 0.98f);
      ++row;
    }
  };
  rows(creatures, {27.3f, 23.2f});
  rows(beds, {17.9f});
  rows(toys, {10.9f, 6.2f, 2.6f});
  ShowRow(gifts, 0.1f, WIDTH * 0.5f);
  return "";
}

std::string ShowDressed() {
  constexpr int COLUMNS = 8;
  constexpr float WIDTH = 3.4f, HEIGHT = 5.2f;     // of each
  ClearStage(0, HEIGHT * 1.5f);
  int place = 0;
  for (AnimalTypes type : EnumValues<AnimalTypes>()) {
    if (type == AnimalTypes::None) continue;
    SceneObject* object = Portrait(EnumName(type));
    ShowAsDressed(type, *object->Find<SkeletonRenderer>());
    object->SetLocalScale(1.25f);
    // Centres eight columns, from -11.9 to 11.9. Whole-number division gives the row: places 0 to
    // 7 stand at 2.86, place 8 begins the next row at -2.34.
    object->SetPosition({(float(place % COLUMNS) - (COLUMNS - 1) / 2.0f) * WIDTH, HEIGHT * (0.55f - float(place / COLUMNS)), 0});
    ++place;
  }
  return "";
}

std::string ShowRiders(const std::string& toyTemplate) {
  const Template toyPath(toyTemplate);
  // Asked before the stage is cleared, so a wrong name leaves the scene as it was. Later failures
  // leave the stage with what was made so far.
  if (!toyPath.Exists()) return "there is no template '" + toyTemplate + "'";
  ClearStage(ABOVE_FLOOR, VIEW);

  float x = -APART;
  for (AnimalTypes type : RIDERS) {
    auto* toy = toyPath.Instantiate<ToyBase>(nullptr, {x, 0, 0});
    if (!toy) return "'" + toyTemplate + "' is no toy";
    AnimalData data(int(type), type, AnimalLifeTypes::Adult);
    data.HasAdultAppeared = true;                // or it would celebrate first
    // The data goes in before Init, which is given only the type.
    AnimalDataManager::Instance().AddNewAnimalData(type, data);
    auto* creature = Template("creatures/adult").Instantiate<AnimalBehaviour>(nullptr, {x, 0, 0});
    creature->Init(type);
    // Set before the creature gets in, and large enough that the ride doesn't end while it is
    // looked at.
    toy->timeInToy = 1e6f;
    if (!toy->EquipToy(creature, false)) return "the toy took no creature in";
    x += APART;
  }
  return "";
}
