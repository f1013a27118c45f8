#include "tests/drive/riders.h"
#include "engine/render/camera.h"
#include "engine/scene/scene.h"
#include "engine/scene/template.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/toys/toy_base.h"

namespace {
constexpr AnimalTypes RIDERS[] = {AnimalTypes::LemonRabbit, AnimalTypes::PomegranadeElephant, AnimalTypes::RaspberrySheep};
constexpr float APART = 7;                       // units
constexpr float VIEW = 4, ABOVE_FLOOR = 3.3f;    // half the view's height, and its middle
}  // namespace

std::string ShowRiders(const std::string& toyTemplate) {
  const Template toyPath(toyTemplate);
  if (!toyPath.Exists()) return "there is no template '" + toyTemplate + "'";
  for (Scene* scene : SceneLoader::All())
    for (SceneObject* root : scene->Roots()) root->SetActive(false);

  SceneObject* view = SceneObject::Create("RidersView");
  view->tag = "MainCamera";
  view->SetPosition({0, ABOVE_FLOOR, -20});
  auto* camera = view->Add<Camera>();
  camera->background = *ParseColor("#f3ecf8");
  camera->orthographicSize = VIEW;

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
