/*
 * Makes the component classes of the creatures known to ClassRegistry and gives TrackingManager
 * two functions for counting them. The classes are template arguments, so the lists are fixed when
 * the program is built.
 */
#include "game/creatures/register.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/authored.h"
#include "engine/text/text_renderer.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/anim/animation_preview.h"
#include "game/creatures/beds/mermaid_bed.h"
#include "game/creatures/care/food_items_manager.h"
#include "game/creatures/care/item_food_box.h"
#include "game/creatures/care/item_milk_bottle.h"
#include "game/creatures/care/item_speaker.h"
#include "game/creatures/eggs/collectable_sticker.h"
#include "game/creatures/eggs/egg_gift_box.h"
#include "game/creatures/eggs/egg_rewards_collectables_controller.h"
#include "game/creatures/eggs/egg_rewards_controller.h"
#include "game/creatures/eggs/egg_rewards_hints_controller.h"
#include "game/creatures/eggs/locked_egg_controller.h"
#include "game/creatures/records/animal_data_manager.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/creatures/skins/animal_clothes_manager.h"
#include "game/creatures/skins/custom_animal.h"
#include "game/creatures/talk/mind_bubble.h"
#include "game/creatures/trash/dirt_spawner.h"
#include "game/creatures/trash/trash_manager.h"
#include "game/frame/motion/follow_object.h"
#include "game/frame/motion/particles_controller.h"
#include "game/frame/toys/cool_down_timer.h"
#include "game/frame/toys/register_toys.h"
#include "game/frame/toys/timer.h"
#include "game/frame/ui/hold_button.h"
#include "game/frame/ui/popups_manager.h"
#include "game/frame/ui/ui_animated_button.h"
#include "game/toys/collectable_stars_controller.h"
#include "game/toys/stars_bar.h"
#include "sdk/analytics/tracking_manager.h"

void RegisterCreatures() {
  ClassRegistry::Add<AnimalAnimationsList, AnimationPreview>();
  ClassRegistry::Add<AnimalBehaviour, MindBubble>();
  ClassRegistry::Add<BedBehaviour, MermaidBed, TrashManager, TrashBehaviour, DirtSpawner>();
  ClassRegistry::Add<AnimalsManager, AnimalBabyBehaviour, LockedEggController>();
  ClassRegistry::Add<EggRewardsController, EggRewardsCollectablesController, EggRewardsHintsController, CollectableSticker, EggGiftBox>();
  // The four items are entered, but not ItemBehaviour, the base they share. ItemBirthdayCake has
  // its own entry although it derives from ItemFoodBox.
  ClassRegistry::Add<FoodItemsManager, ItemMilkBottle, ItemFoodBox, ItemBirthdayCake, ItemSpeaker>();
  // TrackingManager gets functions, not numbers: AnimalDataManager is asked at the time of each
  // call, so the count is current then, and registering doesn't touch the manager. The lambdas
  // capture nothing, so no object has to outlive them. One asks for adults and the other for eggs;
  // neither asks for newborns, which have a life type of their own.
  TrackingManager::countAdults = [] { return AnimalDataManager::Instance().GetAnimalsCount(AnimalLifeTypes::Adult); };
  TrackingManager::countEggs = [] { return AnimalDataManager::Instance().GetAnimalsCount(AnimalLifeTypes::Egg); };
  ClassRegistry::Add<ClothSkinsManager, AnimalClothesManager, CustomAnimal>();
}
