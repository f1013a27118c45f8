#pragma once
#include "engine/physics/collider_2d.h"
#include "engine/skeleton/skeleton_renderer.h"
#include "engine/ui/ui_skeleton.h"
#include "game/coins/ad_popups.h"
#include "game/creatures/skins/cloth_skins_manager.h"
#include "game/minigames/restaurant/food_menu_controller.h"
#include "game/minigames/restaurant/hunger_timer.h"
#include "game/minigames/restaurant/order_bubble.h"
#include "game/minigames/restaurant/orders_list_controller.h"
#include "game/minigames/restaurant/table_controller.h"

class Camera;

/// A customer or the chef.
class OrderingAnimal : public Component, public PointerClickHandler {
 public:
  void SetSkin(AnimalTypes type);
  void Play(const char* animation, bool loop, const char* then = nullptr);   // on the body
  void Feel(const char* emotion);              // on the face; none ends it
  void OnPointerClick(const PointerEvent&) override { OnClick.Raise(); }
  Event<> OnClick;

  Ref<SkeletonRenderer> skeletonAnimation;
  Ref<SceneObject> hands;                      // where it holds its dish
  AnimalTypes type = AnimalTypes::None;

  BOOST_DESCRIBE_CLASS(OrderingAnimal, (Component), (skeletonAnimation, hands), (), ())
};

/// A level of a restaurant. Customers come one after the other; the player rebuilds from memory what their bubbles listed.
///
/// server_game_manager.cpp: customers and their dishes; serving_ends.cpp: how a level ends, and leaving.
class ServerGameManager : public Component {
 public:
  void GoBackClick();                          // for its buttons: home
  void RestartLevel();
  void CompleteLevel();                        // for developers

  void FirstFrame() override;

  RestaurantType restaurant = RestaurantType::FastFood;
  int maxSameFillsInRow = 2;
  AnimalTypes chefAnimalType = AnimalTypes::CherryPanda;
  std::vector<AnimalTypes> defaultOrderingSkins;         // who comes while the player has few creatures
  std::vector<Ref<OrderingAnimal>> animals;
  Ref<OrderingAnimal> chefAnimal;
  Ref<OrderBubble> bubble;
  Ref<FoodMenuController> foodMenu;
  Ref<TableController> table;
  Ref<HungerTimer> timer;
  Ref<OrdersListController> ordersList;
  Ref<Camera> mainCamera;
  Ref<ClothSkinsManager> clothController;
  Ref<UiText> coinsLabel;
  Ref<SpriteRenderer> offer;                   // the recipe's sign
  Ref<PopupController> winPopup, losePopup;
  Ref<SimpleAdPopup> watchAdPopup;             // sells another try at what failed
  Ref<SceneObject> playersCoins;               // the bar with the player's own, seen only with that offer
  Template completeEffectPrefab;
  float walkSpeed = 4;                         // units a second
  Vec3 orderPosition, tipPosition;
  std::vector<Vec3> queuePositions;
  float maxPositionFromScreenSideX = 1.5f;     // how far outside customers come and go

  BOOST_DESCRIBE_CLASS(ServerGameManager, (Component),
                       (GoBackClick, RestartLevel, restaurant, maxSameFillsInRow, chefAnimalType, defaultOrderingSkins, animals, chefAnimal, bubble, foodMenu,
                        table, timer, ordersList, mainCamera, clothController, coinsLabel, offer, winPopup, losePopup, watchAdPopup, playersCoins,
                        completeEffectPrefab, walkSpeed, orderPosition, tipPosition, queuePositions, maxPositionFromScreenSideX), (), ())

 private:
  // ---- Customers ----
  void DressAnimals();
  void SetNewAnimalSkin(OrderingAnimal* customer);
  void WalkAnimalToPosition(OrderingAnimal* customer, const Vec3& target, bool isSad, std::function<void()> onArrived);
  void BringNextCustomer();
  void MoveQueue();
  void WalkOff(OrderingAnimal* customer, bool isSad);
  Vec3 Outside(int side) const;

  // ---- An order ----
  void StartOrder();
  void TryShowOrderHint();
  void OnFoodTap(FoodItem* item);
  void OnFoodDrop(FoodItem* item, Vec2 pixels);
  void TryAddIngredient(const Ingredient& ingredient);
  void OnListingComplete();
  void OnOrderEnd();
  void GiveTipsAndWalkOff(OrderingAnimal* customer, Order order, bool isQuarterLeft, bool isHalfLeft);

  // ---- The end ----
  void FinishGame();
  bool IsWon() const;
  void ShowResult(bool isWon);
  void RewindLevel(bool onlyFailed);
  void Leave(Scenes scene);

  const FoodLevelData& Level() const { return *level; }
  std::shared_ptr<const FoodLevelData> level;
  std::vector<AnimalTypes> selectedAnimals;    // who may come
  std::deque<Order> orders;                    // not begun
  std::deque<OrderingAnimal*> animalsQueue;    // who waits
  OrderingAnimal* currentAnimal = nullptr;     // at the counter
  std::optional<Order> currentOrder;
  bool isWaitingForOrder = false;              // it accepts things
  int ordersCount = 0, ordersEnded = 0, successfullyServed = 0, totalCoins = 0;
  std::vector<int> failedOrders;               // their positions in the level
  bool isLeaving = false, isLevelWon = false;
};
