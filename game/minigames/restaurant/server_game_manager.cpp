#include "game/minigames/restaurant/server_game_manager.h"
#include "engine/render/camera.h"
#include "engine/scene/authored.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/music_controller.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/rewards_data.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "game/frame/util/extensions.h"
#include "game/minigames/restaurant/food_game_sounds.h"

namespace {
constexpr const char* CUSTOMER_SKIN = "Food_Ordering_Animal";
constexpr float TIP_TIME = 1.6f;               // seconds of joy before it goes
}  // namespace

// ---- Creatures ----

void OrderingAnimal::SetSkin(AnimalTypes newType) {
  type = newType;
  AnimalSkinsManager::Instance().TrySetCustomSkin(type, *skeletonAnimation);
}

void OrderingAnimal::Play(const char* animation, bool loop, const char* then) {
  skeletonAnimation->Animations().Set(0, animation, loop);
  if (then) skeletonAnimation->Animations().Queue(0, then, true);
}

void OrderingAnimal::Feel(const char* emotion) {
  if (emotion) skeletonAnimation->Animations().Set(1, emotion, true);
  else skeletonAnimation->Animations().SetEmpty(1, 0.2f);
}

// ---- The start ----

void ServerGameManager::FirstFrame() {
  if (SceneTransitionController::instance) SceneTransitionController::instance->HideLoadingScreen(0, true);
  if (MusicController::instance) MusicController::instance->PlayRestaurantMusic(restaurant);
  level = TempDataManager::Instance().SelectedFoodLevel;
  if (!level) {                                // opened directly
    auto data = TableAsset<RestaurantData>("Food/Restaurants/" + EnumName(restaurant)).Shared();
    level = {data, &data->levels.front().levels.front()};
  }
  PlayerDataManager& player = PlayerDataManager::Instance();
  offer->sprite = Level().food->offerImage;
  DressAnimals();
  foodMenu->LoadFoodIngredients(Level());
  table->ResetItems();
  const TableAsset<RewardsData> rewards = RewardsData::Load();
  orders = CreateOrders(Level(), {.maxSameFillsInRow = maxSameFillsInRow, .isRewardReduced = TempDataManager::Instance().IsFoodLevelRewardsReduced,
                                  .coinsMultiplier = rewards->foodCoinsMultiplier, .failedLevels = player.FailedFoodGameLevels,
                                  .onlyThese = player.FailedOrderList});
  ordersCount = int(orders.size());
  ordersList->SetupOrders(ordersCount);

  foodMenu->OnTapFood.Add(this, &ServerGameManager::OnFoodTap);
  foodMenu->OnDropFood.Add(this, &ServerGameManager::OnFoodDrop);
  table->OnTap.Add(this, &ServerGameManager::TryShowOrderHint);
  bubble->OnListingComplete.Add(this, &ServerGameManager::OnListingComplete);
  timer->OnHalfTime.Add(this, [this] { currentAnimal->Feel("sad"); });
  timer->OnQuarterTime.Add(this, [] { SoundController::Play(FoodGameSounds::Sad); });
  timer->OnComplete.Add(this, &ServerGameManager::OnOrderEnd);
  watchAdPopup->Initialize([this](bool isPaid) { RewindLevel(isPaid); }, rewards->rewindCost);
  watchAdPopup->OnPopupClose.Add(this, [this] {
    if (!isLeaving) ShowResult(false);
  });
  playersCoins->SetActive(false);
  BringNextCustomer();
}

/// The player's own creatures come, and others while they are few.
void ServerGameManager::DressAnimals() {
  AnimalSkinsManager& skins = AnimalSkinsManager::Instance();
  skins.TrySetDataAsset(clothController->data->animalSpineData);
  selectedAnimals = AnimalDataManager::Instance().GetUnlockedAnimals();
  std::erase(selectedAnimals, chefAnimalType);
  for (AnimalTypes other : defaultOrderingSkins)
    if (selectedAnimals.size() < defaultOrderingSkins.size() && !Contains(selectedAnimals, other)) selectedAnimals.push_back(other);
  const RestaurantClothesData& clothes = *clothController->data->restaurantsClothes[size_t(restaurant)];
  for (AnimalTypes type : selectedAnimals)
    if (auto skin = skins.CreateAndPreLoadCustomSkin(type, CUSTOMER_SKIN))
      for (const TableAsset<ClothData>& cloth : clothes.orderingAnimalClothes) clothController->AddClothToCustomSkin(*skin, *cloth);
  if (auto skin = skins.CreateAndPreLoadCustomSkin(chefAnimalType, CUSTOMER_SKIN))
    for (const TableAsset<ClothData>& cloth : clothes.chefClothes) clothController->AddClothToCustomSkin(*skin, *cloth);
  chefAnimal->SetSkin(chefAnimalType);
  for (const Ref<OrderingAnimal>& customer : animals) {
    SetNewAnimalSkin(customer.Get());
    customer->SetPosition(Outside(1));
    customer->OnClick.Add(this, [this, who = customer.Get()] {
      if (who == currentAnimal) TryShowOrderHint();
    });
    animalsQueue.push_back(customer.Get());
  }
}

/// One that isn't here yet, if there is any.
void ServerGameManager::SetNewAnimalSkin(OrderingAnimal* customer) {
  std::vector<AnimalTypes> others = selectedAnimals;
  for (const Ref<OrderingAnimal>& one : animals) std::erase(others, one->type);
  customer->SetSkin(GetRandomItemFromList(others.empty() ? selectedAnimals : others));
}

// ---- Walking ----

Vec3 ServerGameManager::Outside(int side) const {
  return {mainCamera->Position().x + float(side) * (mainCamera->HalfWidth() + maxPositionFromScreenSideX), orderPosition.y, orderPosition.z};
}

void ServerGameManager::WalkAnimalToPosition(OrderingAnimal* customer, const Vec3& target, bool isSad, std::function<void()> onArrived) {
  Tweens::Cancel(customer->Object());
  const float distance = std::abs(target.x - customer->Position().x);
  if (distance > 0.05f) customer->Play(target.x < customer->Position().x ? "walkLeft" : "walkRight", true);
  customer->Feel(isSad ? "sad" : nullptr);
  Tweens::Move(customer->Object(), target, distance / walkSpeed).OnComplete([customer, onArrived = std::move(onArrived)] {
    customer->Play("idleLeft", true);
    if (onArrived) onArrived();
  });
}

void ServerGameManager::BringNextCustomer() {
  if (currentAnimal || orders.empty() || animalsQueue.empty()) return;       // whoever comes back calls again
  currentAnimal = animalsQueue.front();
  animalsQueue.pop_front();
  currentOrder = std::move(orders.front());
  orders.pop_front();
  timer->SetTime(currentOrder->WaitTime);
  WalkAnimalToPosition(currentAnimal, orderPosition, false, [this] { StartOrder(); });
  MoveQueue();
}

void ServerGameManager::MoveQueue() {
  for (size_t i = 0; i < std::min({queuePositions.size(), orders.size(), animalsQueue.size()}); ++i)
    WalkAnimalToPosition(animalsQueue[i], queuePositions[i], false, nullptr);
}

void ServerGameManager::WalkOff(OrderingAnimal* customer, bool isSad) {
  WalkAnimalToPosition(customer, Outside(-1), isSad, [this, customer] {
    for (SceneObject* dish : customer->hands->Children()) dish->Destroy();
    SetNewAnimalSkin(customer);
    customer->SetPosition(Outside(1));
    animalsQueue.push_back(customer);
    BringNextCustomer();
    MoveQueue();
  });
}

// ---- An order ----

void ServerGameManager::StartOrder() {
  isWaitingForOrder = true;
  if (bubble->IsListingInProgress()) return;
  bubble->ShowIngredients(*currentOrder);
  currentAnimal->Feel("talk");
  SoundController::PlayAnimalSound(AnimalSounds::AnimalConversation);
}

void ServerGameManager::OnListingComplete() {
  currentAnimal->Feel(timer->ReachedHalf ? "sad" : nullptr);
  timer->TryShow();
}

/// Asked again, it costs a little.
void ServerGameManager::TryShowOrderHint() {
  if (!isWaitingForOrder) return;
  currentOrder->ReduceReward();
  StartOrder();
}

void ServerGameManager::OnFoodTap(FoodItem* item) {
  if (!isWaitingForOrder) return;
  foodMenu->Fly(item, mainCamera->ToScreen(table->GetNextItemWorldPosition(*item->Ingredient())), [=, this] { TryAddIngredient(item->Ingredient()); });
}

void ServerGameManager::OnFoodDrop(FoodItem* item, Vec2 pixels) {
  if (table->IsOnTable(mainCamera->ToWorld(pixels))) TryAddIngredient(item->Ingredient());
}

void ServerGameManager::TryAddIngredient(const Ingredient& ingredient) {
  if (!isWaitingForOrder) return;
  timer->TryShow();
  if (!currentOrder->TryFillOrder(ingredient)) {
    SoundController::Play(FoodGameSounds::Disapprove);
    currentAnimal->Play("headShake", false, "idleLeft");
    currentAnimal->Feel("sad");
    return StartOrder();
  }
  table->PutItem(*ingredient);
  SoundController::Play(ingredient->isSauce ? FoodGameSounds::Sauce : FoodGameSounds::IngredientPlaced);
  if (currentOrder->IsCompleted()) return OnOrderEnd();
  SoundController::Play(FoodGameSounds::Approve);
  currentAnimal->Play("nod", false, "idleLeft");
  bubble->UpdateMaxTimerTime(currentOrder->GetHintTime());
  timer->SetNewTime(currentOrder->GetWaitTime());
}

/// Complete, or out of patience.
void ServerGameManager::OnOrderEnd() {
  if (!isWaitingForOrder) return;
  const bool isServed = currentOrder->IsCompleted(), isHalfLeft = timer->ReachedHalf, isQuarterLeft = timer->ReachedQuarter;
  OrderingAnimal* customer = std::exchange(currentAnimal, nullptr);
  isWaitingForOrder = false;
  ++ordersEnded;
  timer->Stop();
  bubble->Hide();
  ordersList->CompleteOrder(isServed);
  if (isServed) {
    ++successfullyServed;
    SoundController::PlayAnimalSound(AnimalSounds::AnimalYaaYY);
    completeEffectPrefab.Instantiate(nullptr, table->Position());
    table->ServeTo(customer->hands.Get());
    chefAnimal->Play("nod", false, "idle");
    customer->Feel("happy");
    WalkAnimalToPosition(customer, tipPosition, false,
                         [=, this, order = *currentOrder] { GiveTipsAndWalkOff(customer, order, isQuarterLeft, isHalfLeft); });
    customer->Feel("happy");
  } else {
    failedOrders.push_back(currentOrder->position);
    SoundController::Play(FoodGameSounds::OrderFailed);
    chefAnimal->Play("headShake", false, "idle");
    table->ResetItems();
    WalkOff(customer, true);
    if (ordersEnded == ordersCount) return FinishGame();
  }
  BringNextCustomer();
}

void ServerGameManager::GiveTipsAndWalkOff(OrderingAnimal* customer, Order order, bool isQuarterLeft, bool isHalfLeft) {
  order.UpdateRewardBasedOnCompleteTime(isQuarterLeft, isHalfLeft);
  const int tip = order.Reward();
  customer->Play(tip > 0 ? "youWon" : "headShake", tip > 0, "idle");
  if (tip > 0) {
    totalCoins += tip;
    coinsLabel->SetText(std::to_string(totalCoins));
    SceneObject* label = coinsLabel->Object();
    Tweens::Cancel(label);
    label->SetLocalScale(1);
    Tweens::Scale(label, 1.5f, 0.25f).SetThereAndBack(2);
    if (tip == 1) SoundController::PlayInteractionSound(InteractionSounds::CoinPickUp);
    else SoundController::PlayUISound(UISounds::EarnCoin);
    SoundController::Play(FoodGameSounds::Tips, {.volume = 0.6f});
  }
  CallLater(TIP_TIME, [=, this] {
    WalkOff(customer, false);
    if (ordersEnded == ordersCount) FinishGame();
  });
}

REGISTER_COMPONENT(OrderingAnimal, ServerGameManager)
