#pragma once
#include "engine/skeleton/skeleton_renderer.h"
#include "game/creatures/anim/animal_animations_data.h"
#include "game/creatures/anim/popup_friends.h"
#include "game/creatures/skins/cloth_skins_manager.h"
#include "game/minigames/restaurant/food_fail_panel.h"
#include "game/minigames/restaurant/food_game_sound_controller.h"
#include "game/minigames/restaurant/food_menu_controller.h"
#include "game/minigames/restaurant/food_watch_ad_popup.h"
#include "game/minigames/restaurant/hunger_timer.h"
#include "game/minigames/restaurant/order_bubble.h"
#include "game/minigames/restaurant/orders_list_controller.h"
#include "game/minigames/restaurant/table_controller.h"

class Camera;

/// A customer or the chef.
class OrderingAnimal : public Component, public PointerClickHandler {
 public:
  void SetSkin(AnimalTypes type);
  /// On the face, again and again; none ends it.
  void Feel(const SpineAni* emotion);
  /// Once, about what becomes of somebody else's order.
  void Share(const SpineAni& emotion);
  void JumpForJoy();                           // at a touch
  void Hop();
  void OnPointerClick(const PointerEvent&) override { OnClick.Raise(); }
  void Created() override;
  Event<> OnClick;

  Ref<SkeletonRenderer> skeletonAnimation;
  Ref<SceneObject> hands;                      // where it holds its dish
  SpineControllerPtr controller;
  AnimalTypes type = AnimalTypes::None;
  Vec3 goal;                                   // where it stands, or walks to

  BOOST_DESCRIBE_CLASS(OrderingAnimal, (Component), (skeletonAnimation, hands), (), ())
};

/// A level of a restaurant. Customers come one after the other; the player rebuilds from memory what their bubbles listed.
///
/// server_game_manager.cpp: an order from the first word to the tip; serving_line.cpp: who the customers are, and how they
/// walk; serving_ends.cpp: how a level ends, and leaving.
class ServerGameManager : public Component {
 public:
  void GoBackClick();                          // for its buttons: home
  void RestartLevel();
  void CompleteLevel();                        // for developers

  void FirstFrame() override;
  void FrameStep() override;
  void Paused(bool paused) override;
  void Destroyed() override;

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
  Ref<FoodFailPanel> failPanel;
  Ref<FoodGameSoundController> soundsController;
  Ref<Camera> mainCamera;
  Ref<ClothSkinsManager> clothController;
  Ref<UiText> coinsLabel;
  std::vector<Ref<SceneObject>> coins;         // that fly as a tip
  Ref<SpriteRenderer> offer;                   // the recipe's sign
  Ref<SceneObject> hint;                       // a finger that shows what comes next: to who is new here, or rests
  Ref<PopupController> popupWin, popupLose;
  Ref<PopupFriends> popupFriends;
  Ref<FoodWatchAdPopup> watchAdPopup;          // sells another try at what failed
  Ref<SceneObject> playersCoins, tips;         // with that offer the player's own coins take the tip jar's place
  std::vector<Ref<SceneObject>> winParticles;
  Template completeEffectPrefab, steamPrefab;
  Ref<SceneObject> pan;                        // steams when a dish is ready
  float walkSpeed = 4;                         // units a second
  Vec3 orderPosition, tipPosition;
  std::vector<Vec3> queuePositions;
  float maxPositionFromScreenSideX = 1.5f;     // how far outside customers come and go

  BOOST_DESCRIBE_CLASS(ServerGameManager, (Component),
                       (GoBackClick, RestartLevel, restaurant, maxSameFillsInRow, chefAnimalType, defaultOrderingSkins, animals, chefAnimal, bubble,
                        foodMenu, table, timer, ordersList, failPanel, soundsController, mainCamera, clothController, coinsLabel, coins, offer, hint,
                        popupWin, popupLose, popupFriends, watchAdPopup, playersCoins, tips, winParticles, completeEffectPrefab, steamPrefab, pan,
                        walkSpeed, orderPosition, tipPosition, queuePositions, maxPositionFromScreenSideX), (), ())

 private:
  void FitScreen();
  void HangSign();
  void LeaveChefFree();

  // ---- The line ----
  void DressAnimals();
  void SetNewAnimalSkin(OrderingAnimal* customer);
  void WalkAnimalToPosition(OrderingAnimal* customer, const Vec3& target, std::function<void()> onArrived = nullptr, bool isSad = false);
  void SwitchAnimal();
  void MoveUp(float wait);
  Routine WalkAnimalsToPositions(float wait);
  void WalkCurrentOffAnimal(bool isSad);
  Vec3 Outside(int side) const;

  // ---- An order ----
  void StartOrder();
  void PlayAnimalTalkLoop();
  void TryShowOrderHint();
  void OnAnimalTap(OrderingAnimal* animal);
  void OnFoodTap(FoodItem* item);
  void OnFoodRelease(FoodItem* item, Vec2 pixels);
  void TryAddIngredient(const Ingredient& ingredient);
  void React(bool isRight);
  void LetGuestsShare(const SpineAni& emotion);
  void OnListingComplete();
  void CheckTimerEmotions();
  void OnHalfTimeLeft();
  void OnQuarterTimeLeft();
  void ShowNextIngredient();
  void OnComplete();
  void Serve();
  void Fail();
  void GiveTipsAndWalkOff();
  void ShowTip(int tip);

  // ---- The end ----
  void SaveIfWon();                            // all orders are done
  void FinishGame();
  void PayTips(int amount);
  void ShowResult(bool isWon);
  void RewindLevel(bool onlyFailed);
  void Leave(Scenes scene);

  const FoodLevelData& Level() const { return *level; }
  const SpineAni& IdleLeft() const { return animations->idleDirectional.left; }
  std::shared_ptr<const FoodLevelData> level;
  TableAsset<AnimalAnimationsData> animations{"AnimalAnimationsData"};
  float signX = 0;                             // where it hangs on a wide screen
  float railAside = 0;                         // canvas units by which the tickets make room for it
  std::vector<AnimalTypes> selectedAnimals;    // who may come
  std::deque<Order> orders;                    // not begun
  std::deque<Ref<OrderingAnimal>> animalsQueue;          // who waits
  RoutineHandle line;                          // moves up
  Ref<OrderingAnimal> currentAnimal;           // who orders, or has been served and goes to tip
  std::optional<Order> currentOrder;
  bool isWaitingForOrder = false;              // it accepts things
  bool isFirstVisit = false;                   // nobody was ever served
  float restTime = 0;                          // seconds since the order was said, or something was served
  int successfullyServed = 0;
  int totalCoins = 0, paidTips = 0;            // earned here; of these, already the player's
  std::vector<int> failedOrders;               // their positions in the level
  bool isLeaving = false, isLevelWon = false, hasEnded = false, isTriedAgain = false;
};
