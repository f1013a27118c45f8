#include "tests/drive/riders.h"
#include "engine/data/files.h"
#include "engine/render/camera.h"
#include "engine/scene/scene.h"
#include "engine/scene/template.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/util/timer.h"
#include "game/toys/toy_base.h"

namespace {
constexpr AnimalTypes RIDERS[] = {AnimalTypes::LemonRabbit, AnimalTypes::PomegranadeElephant, AnimalTypes::RaspberrySheep};
constexpr float PORTRAIT_SCALE = 0.5f;           // of a creature; the rooms show it at 0.32
constexpr float APART = 7;                       // units
constexpr float VIEW = 4, ABOVE_FLOOR = 3.3f;    // half the view's height, and its middle

/// Nothing but a plain wall, so many units high.
void ClearStage(float middle, float halfHeight) {
  for (Scene* scene : SceneLoader::All())
    for (SceneObject* root : scene->Roots()) root->SetActive(false);
  SceneObject* view = SceneObject::Create("Wall");
  view->tag = "MainCamera";
  view->SetPosition({0, middle, -20});
  auto* camera = view->Add<Camera>();
  camera->background = *ParseColor("#f3ecf8");
  camera->orthographicSize = halfHeight;
}

/// All in one row, apart by the width of what is seen of them.
void ShowRow(const std::vector<SceneObject*>& things, float y, float width) {
  for (size_t i = 0; i < things.size(); ++i)
    things[i]->SetPosition({((float(i) + 0.5f) / float(things.size()) - 0.5f) * width, y, 0});
}

std::vector<SceneObject*> All(const std::string& folder) {
  std::vector<SceneObject*> things;
  for (const Files::Entry& file : Files::List(Files::ContentPath("resources/" + folder))) {
    if (!file.path.ends_with(".json")) continue;
    const Template thing(folder + "/" + file.path.substr(0, file.path.size() - 5));
    SceneObject* made = thing.Exists() ? thing.Instantiate() : nullptr;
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
    piece->SetLocalPosition({0, 0, z -= 0.01f});
    piece->Add<SpriteRenderer>()->sprite = PictureAsset("gifts/" + look + part);
  }
  return gift;
}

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
  constexpr float WIDTH = 46, HEIGHT = 25.875f;      // 16:9
  ClearStage(HEIGHT / 2, HEIGHT / 2);
  std::vector<SceneObject*> creatures, gifts;
  for (AnimalTypes type : EnumValues<AnimalTypes>())
    if (type != AnimalTypes::None) creatures.push_back(Portrait(EnumName(type)));
  for (const char* look : {"Coins", "ItemLevel", "Machine", "Clothes", "Kitchen"}) gifts.push_back(Gift(look));
  std::vector<SceneObject*> beds = All("beds"), toys = All("toys");
  for (Timer* timer : FindComponents<Timer>(true)) timer->Object()->SetActive(false);

  const auto half = [](std::vector<SceneObject*>& all) { return all.begin() + ptrdiff_t(all.size() + 1) / 2; };
  ShowRow({creatures.begin(), half(creatures)}, 21.7f, WIDTH * 0.97f);
  ShowRow({half(creatures), creatures.end()}, 17.6f, WIDTH * 0.97f);
  ShowRow(beds, 11.9f, WIDTH);
  ShowRow({toys.begin(), half(toys)}, 6.3f, WIDTH);
  std::vector<SceneObject*> last(half(toys), toys.end());
  ShowRow(last, 2.2f, WIDTH);
  ShowRow(gifts, 0.2f, WIDTH * 0.36f);
  return "";
}

std::string ShowRiders(const std::string& toyTemplate) {
  const Template toyPath(toyTemplate);
  if (!toyPath.Exists()) return "there is no template '" + toyTemplate + "'";
  ClearStage(ABOVE_FLOOR, VIEW);

  float x = -APART;
  for (AnimalTypes type : RIDERS) {
    auto* toy = toyPath.Instantiate<ToyBase>(nullptr, {x, 0, 0});
    if (!toy) return "'" + toyTemplate + "' is no toy";
    AnimalData data(int(type), type, AnimalLifeTypes::Adult);
    data.HasAdultAppeared = true;                // or it would celebrate first
    AnimalDataManager::Instance().AddNewAnimalData(type, data);
    auto* creature = Template("creatures/adult").Instantiate<AnimalBehaviour>(nullptr, {x, 0, 0});
    creature->Init(type);
    toy->timeInToy = 1e6f;
    if (!toy->EquipToy(creature, false)) return "the toy took no creature in";
    x += APART;
  }
  return "";
}
