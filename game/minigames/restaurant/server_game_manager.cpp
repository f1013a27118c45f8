/*
 * Runs a restaurant level: customers order, the player taps or drags food, and each order ends
 * served or failed. FirstFrame builds the level and connects menu, table, bubble and timer to the
 * methods here. StartOrder opens an order, TryAddIngredient tries each ingredient on it, and
 * OnComplete closes it, called by the last ingredient or by the timer. Between the two
 * isWaitingForOrder is true, and late flights, taps and gestures ask it before they touch the
 * order. Serve goes on through tweens and a walk to GiveTipsAndWalkOff, while Fail goes on at
 * once; SwitchAnimal follows on both ways.
 */
#include "game/minigames/restaurant/server_game_manager.h"
#include "engine/render/camera.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/music_controller.h"
#include "game/frame/input/aspect_ratio.h"
#include "game/frame/motion/squash.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/rewards_data.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/scenes/scene_transition_controller.h"

namespace {
constexpr float OPENING_TIME = 1;              // seconds until the whole kitchen is seen
constexpr float FIRST_TICKETS = 2.5f;          // seconds after which the tickets come
constexpr float HINT_AFTER = 8;                // seconds at rest
constexpr Vec2 SIGN_INSET{3.4f, 1.3f};         // units from the screen's upper left corner to its middle
constexpr float SIGN_MARGIN = 1;               // units from the screen's edge, or there is no sign
constexpr float CHEF_WIDTH = 2.9f;             // units, from ear to ear
constexpr float PLATE_DELAY = 1, PLATE_MOVE_TIME = 0.6f, PLATE_SCALE = 0.55f;
constexpr float LEAP = 0.9f, LEAP_TIME = 0.22f, LANDING_SQUASH = 0.25f;          // of a finished dish
constexpr float BOB = 0.025f, BOB_TIME = 0.3f;
constexpr float TAP_SQUASH = 0.16f;            // share of its height, while nobody orders
constexpr float COIN_TIME = 0.5f, COIN_DELAY = 0.1f;
constexpr Vec3 COIN_FROM{0, 1.6f, -6};         // from a customer's feet
}  // namespace

// ---- The start ----

void ServerGameManager::FirstFrame() {
  if (SceneTransitionController::instance) SceneTransitionController::instance->HideLoadingScreen(0, true);
  MusicController::PlayRestaurantMusic(restaurant);
  level = TempDataManager::Instance().SelectedFoodLevel;
  if (!level) {                                // opened directly
    auto data = TableAsset<RestaurantData>("Food/Restaurants/" + EnumName(restaurant)).Shared();
    // The second pointer leads into the data of the first, so the two are kept together.
    level = {data, &data->levels.front().levels.front()};
  }
  const PlayerDataManager& player = PlayerDataManager::Instance();
  const TableAsset<RewardsData> rewards = RewardsData::Load();
  isFirstVisit = !player.HasEverCooked();
  DressAnimals();
  foodMenu->LoadFoodIngredients(Level());
  table->SetConfiguration(Level().food.Get());
  failPanel->Init(Level().failedOrdersToLose);
  // FailedOrderList comes empty from the map, where FoodMapLevelsController::TryPlay clears it.
  orders = CreateOrders(Level(), {.maxSameFillsInRow = maxSameFillsInRow, .isRewardReduced = TempDataManager::Instance().IsFoodLevelRewardsReduced,
                                  .coinsMultiplier = rewards->foodCoinsMultiplier, .failedLevels = player.FailedFoodGameLevels,
                                  .onlyThese = player.FailedOrderList});
  offer->sprite = Level().food->offerImage;
  // Taken before FitScreen moves the sign, so that HangSign can go by the first place each time
  // the screen changes.
  signX = offer->Object()->Parent()->Position().x;
  FitScreen();
  AspectRatioListener::OnAspectRatioChanged.Add(this, [this](float) { FitScreen(); });

  foodMenu->OnTapFood.Add(this, &ServerGameManager::OnFoodTap);
  foodMenu->OnDropFood.Add(this, &ServerGameManager::OnFoodRelease);
  table->OnTap.Add(this, &ServerGameManager::TryShowOrderHint);
  bubble->OnListingComplete.Add(this, &ServerGameManager::OnListingComplete);
  timer->OnHalfTime.Add(this, &ServerGameManager::OnHalfTimeLeft);
  timer->OnQuarterTime.Add(this, &ServerGameManager::OnQuarterTimeLeft);
  timer->OnComplete.Add(this, &ServerGameManager::OnComplete);
  watchAdPopup->Init(chefAnimalType);
  watchAdPopup->Initialize([this](bool isPaid) { RewindLevel(isPaid); }, rewards->rewindCost);
  watchAdPopup->OnPopupClose.Add(this, [this] {
    if (!isLeaving) ShowResult(false);
  });
  playersCoins->SetActive(false);

  CallLater(FIRST_TICKETS, [this] {            // quick fingers may have served the first one by then
    // An order served before this finds no current ticket, so CompleteOrder did nothing and just
    // the open ones count here. Of 5 orders, the first one under way gives 4 + 1 = 5; once it is
    // served, 4 are left. With 0 the rail is not set up at all.
    if (const int open = int(orders.size()) + (currentOrder && !currentOrder->IsCompleted())) ordersList->SetupOrders(open);
  });
  const Vec3 start = Outside(1);
  // Half of the way in from Outside(1) towards x = 0.
  animalsQueue.front()->SetPosition({start.x / 2, start.y, start.z});          // nobody waits long for the first one
  CallLater(OPENING_TIME, [this] { SwitchAnimal(); });
}

void ServerGameManager::FitScreen() {
  HangSign();
  LeaveChefFree();
}

/// In the upper left corner beside the button, as far as the chef at most: what the customers say then leaves it free. On a
/// narrow screen the tickets make room for it.
void ServerGameManager::HangSign() {
  SceneObject* sign = offer->Object()->Parent();
  const Vec3 at = sign->Position(), eye = mainCamera->Position();
  const float leftEdge = eye.x - mainCamera->HalfWidth();
  // With the eye at x = 0 and half a width of 8, the left edge is at -8 and the sign goes to -4.6,
  // unless signX lies further right.
  sign->SetPosition({std::max(signX, leftEdge + SIGN_INSET.x), eye.y + mainCamera->orthographicSize - SIGN_INSET.y, at.z});
  sign->SetActive(offer->Position().x - offer->Bounds().width / 4 - leftEdge >= SIGN_MARGIN);
  UiRect* rail = ordersList->Find<UiRect>();
  const float signEnd = mainCamera->ToScreen({sign->Find<SpriteRenderer>()->Bounds().Right(), 0, at.z}).x;
  // The rail may already stand aside, so railAside is added to measure from its first place: 10
  // units covered now and 40 aside make 50.
  const float hidden = rail->FromScreen({signEnd, 0}).x - rail->LocalArea().x + railAside;
  // The old shift is taken back as the new one is added: 50 - 40 moves it 10 further. The same
  // screen once more moves it by 0, and where nothing is covered the rail returns to its first
  // place.
  rail->SetAnchoredPosition(rail->AnchoredPosition() + Vec2(std::max(0.0f, hidden) - railAside, 0));
  railAside = std::max(0.0f, hidden);
}

/// What a customer says ends beside the chef.
void ServerGameManager::LeaveChefFree() {
  UiRect* room = bubble->safeArea.Get();
  const float chefsSide = mainCamera->ToScreen(chefAnimal->Position() + Vec3(CHEF_WIDTH / 2, 0, 0)).x;
  // The width counts to both sides of the middle: a chef's side at -300 gives 600, whose left edge
  // is at -300 again. This needs the chef to stand left of the middle, and in place before
  // FitScreen is called.
  room->SetWidth(-2 * room->FromScreen({chefsSide, 0}).x);
}

// ---- What it wants ----

/// While the bubble still lists, the customer only talks on, should something wrong have silenced it.
void ServerGameManager::StartOrder() {
  isWaitingForOrder = true;
  if (!bubble->IsListingInProgress()) {
    bubble->ShowIngredients(*currentOrder);
    // This puts an old finger away; a new one has to wait until the listing is over.
    ShowNextIngredient();
  } else if (soundsController->IsAnimalLoopPlaying()) {
    return;
  }
  PlayAnimalTalkLoop();
}

void ServerGameManager::PlayAnimalTalkLoop() {
  currentAnimal->Feel(&animations->talk);
  soundsController->PlayLoopAnimalSound(AnimalSounds::AnimalConversation, [this] { return bubble->IsListingInProgress(); });
}

void ServerGameManager::OnListingComplete() {
  // The talking stops first, since OnHalfTimeLeft and OnQuarterTimeLeft do nothing while its loop
  // plays.
  soundsController->StopAnimalLoopingSound(false);
  timer->TryShow();
  CheckTimerEmotions();
  ShowNextIngredient();
}

/// Asked again, it costs a little.
void ServerGameManager::TryShowOrderHint() {
  if (!isWaitingForOrder) return;
  if (bubble->IsListingInProgress()) currentAnimal->Hop();           // it is saying it
  // Each tap costs, also while the bubble still lists. After a wrong ingredient React calls
  // StartOrder directly and passes this by.
  currentOrder->ReduceReward();
  StartOrder();
}

/// Whoever orders says it once more; the others are glad that somebody thinks of them.
void ServerGameManager::OnAnimalTap(OrderingAnimal* animal) {
  if (isWaitingForOrder && animal == currentAnimal.Get()) TryShowOrderHint();
  else animal->JumpForJoy();
}

void ServerGameManager::FrameStep() {
  // Comparing before and after the step calls the finger once, in the frame that passes
  // HINT_AFTER, and not in each one that follows.
  const bool hasRested = restTime > HINT_AFTER;
  restTime = isWaitingForOrder && !bubble->IsListingInProgress() ? restTime + Clock::DeltaTime() : 0;
  if (restTime > HINT_AFTER && !hasRested) ShowNextIngredient();
}

/// A finger shows it as soon as the bubble has said all, to whoever is new here or rests.
void ServerGameManager::ShowNextIngredient() {
  hint->SetActive(false);
  if ((!isFirstVisit && restTime <= HINT_AFTER) || !isWaitingForOrder || bubble->IsListingInProgress()) return;
  const Ingredients next = currentOrder->GetIngredients();
  // Drinks have their turn when no ingredient is left. One of the two must still hold something,
  // so this is for open orders only: TryAddIngredient leaves through OnComplete before it would
  // ask here.
  const FoodItem* item = foodMenu->ItemOf(next.empty() ? currentOrder->GetDrinks().front() : next.front());
  if (!item) return;
  hint->SetActive(true);
  hint->SetPosition(item->Position());
}

// ---- How it feels ----

void ServerGameManager::CheckTimerEmotions() {
  currentAnimal->controller->PlayAnimation(IdleLeft(), true);
  // The later mark is asked first, as OnQuarterTimeLeft brings the half time's sound and face
  // along.
  if (timer->ReachedQuarter) OnQuarterTimeLeft();
  else if (timer->ReachedHalf) OnHalfTimeLeft();
  else currentAnimal->Feel(nullptr);
}

void ServerGameManager::OnHalfTimeLeft() {
  // A mark that is reached during the talking is passed over here. CheckTimerEmotions makes up for
  // it from the timer's flags, after the listing or after a nod.
  if (soundsController->IsAnimalLoopPlaying()) return;
  soundsController->PlayAnimalSound(FoodGameSounds::Sad);
  currentAnimal->Feel(&animations->sad);
}

void ServerGameManager::OnQuarterTimeLeft() {
  if (soundsController->IsAnimalLoopPlaying()) return;
  OnHalfTimeLeft();
  currentAnimal->controller->PlayAnimation(animations->idleSit.left, false);
  currentAnimal->controller->AddToPlaySequence(IdleLeft(), true);
}

// ---- What it gets ----

void ServerGameManager::OnFoodTap(FoodItem* item) {
  if (!isWaitingForOrder) return Squash(item->image->Object(), TAP_SQUASH);
  SoundController::PlayInteractionSound(InteractionSounds::PickAnObject);
  // The order can end while the food is in the air, so TryAddIngredient asks once more when it
  // lands.
  foodMenu->Fly(item, mainCamera->ToScreen(table->GetNextItemWorldPosition(*item->Data())), [=, this] { TryAddIngredient(item->Data()); });
}

void ServerGameManager::OnFoodRelease(FoodItem* item, Vec2 pixels) {
  if (table->IsOnTable(mainCamera->ToWorld(pixels))) TryAddIngredient(item->Data());
}

void ServerGameManager::TryAddIngredient(const Ingredient& ingredient) {
  if (!isWaitingForOrder) return;
  restTime = 0;
  timer->TryShow();
  // If the bubble still lists after a right ingredient, React takes the talking up again at the
  // end of the nod.
  soundsController->StopAnimalLoopingSound(true);
  const bool isRight = currentOrder->TryFillOrder(ingredient);
  if (isRight) {
    table->PutItem(*ingredient);
    SoundController::Play(ingredient->isSauce ? FoodGameSounds::Sauce : FoodGameSounds::IngredientPlaced);
    bubble->ShowServed(ingredient);
    // The last ingredient leaves before React, whose nod and delay would get in the way of those
    // in Serve.
    if (currentOrder->IsCompleted()) return OnComplete();
    if (bubble->IsListingInProgress()) bubble->SetTimerTime(currentOrder->GetHintTime());
    else bubble->UpdateMaxTimerTime(currentOrder->GetHintTime());
    timer->SetNewTime(currentOrder->GetWaitTime());
    ShowNextIngredient();
  } else {
    table->DropItem(*ingredient);
    SoundController::Play(FoodGameSounds::IngredientDropped);
  }
  React(isRight);
}

void ServerGameManager::LetGuestsShare(const SpineAni& emotion) {
  for (const Ref<OrderingAnimal>& guest : animalsQueue) guest->Share(emotion);
}

/// A nod, or a shake of the head after which it says once more what it wants.
void ServerGameManager::React(bool isRight) {
  chefAnimal->Share(isRight ? animations->happy : animations->surprise);
  OrderingAnimal* customer = currentAnimal.Get();
  soundsController->PlayAnimalSound(isRight ? FoodGameSounds::Approve : FoodGameSounds::Disapprove);
  customer->Feel(isRight ? &animations->happy : &animations->sad);
  const TrackEntry gesture = customer->controller->PlayAnimation(isRight ? animations->nod : animations->headShake, false);
  customer->controller->AddToPlaySequence(IdleLeft(), true);
  // The delay below hangs on the customer, so of two quick ingredients only the later one decides
  // what follows. Else a wrong one could start the listing anew in the middle of the next nod.
  Tweens::Cancel(customer->Object());          // an earlier gesture's end
  Tweens::Delay(customer->Object(), gesture.Duration(), [=, this] {
    // The order may have ended during the gesture, and StartOrder would open it again, since it
    // sets isWaitingForOrder.
    if (!isWaitingForOrder) return;
    if (!isRight) StartOrder();
    else if (bubble->IsListingInProgress()) PlayAnimalTalkLoop();
    else CheckTimerEmotions();
  });
}

// ---- How it ends ----

/// All is there, or patience has run out.
void ServerGameManager::OnComplete() {
  if (!isWaitingForOrder) return;
  // Lowered before all else: the timer and TryAddIngredient both lead here, and an order may be
  // closed only once.
  isWaitingForOrder = false;
  // Serve still reads ReachedQuarter and ReachedHalf after this, so Stop has to leave them as they
  // are.
  timer->Stop();
  bubble->Hide();
  hint->SetActive(false);
  soundsController->StopAnimalLoopingSound(true);
  const bool isServed = currentOrder->IsCompleted();
  ordersList->CompleteOrder(isServed);
  if (isServed) Serve();
  else Fail();
}

void ServerGameManager::Serve() {
  ++successfullyServed;
  isFirstVisit = false;
  // The time goes into the reward before it is added to the total; GiveTipsAndWalkOff reads the
  // same reward later for the tip.
  currentOrder->UpdateRewardBasedOnCompleteTime(timer->ReachedQuarter, timer->ReachedHalf);
  totalCoins += currentOrder->Reward();
  // It gets the running total and not this order's share: rewards of 3 and then 2 call it with 3
  // and with 5.
  PayTips(totalCoins);                         // it is earned now, and only shown later
  if (orders.empty()) SaveIfWon();
  soundsController->PlayCompleteFood();
  soundsController->PlayAnimalSound(AnimalSounds::AnimalYaaYY);
  completeEffectPrefab.Instantiate(nullptr, table->Position());
  steamPrefab.Instantiate(nullptr, pan->Position());
  LetGuestsShare(animations->happy);
  for (const Ref<OrderingAnimal>& happy : {currentAnimal, chefAnimal}) {
    happy->Feel(&animations->happy);
    happy->controller->PlayAnimation(animations->nod, false);
  }
  chefAnimal->controller->AddToPlaySequence(animations->idle, true);
  currentAnimal->controller->AddToPlaySequence(IdleLeft(), true);

  SceneObject* dish = table->TakeDish();
  dish->SetParent(currentAnimal->hands.Get());
  Tweens::MoveLocalY(dish, dish->LocalPosition().y + LEAP, LEAP_TIME).SetEase(Ease::OutQuad).SetThereAndBack(2).OnComplete([dish] {
    Squash(dish, LANDING_SQUASH);
  });
  // The leap and this move both set the dish's local place. The move waits for PLATE_DELAY, 1
  // second, by which time the leap, at 0.22 seconds each way, is over.
  Tweens::MoveLocal(dish, {}, PLATE_MOVE_TIME).SetDelay(PLATE_DELAY).SetEase(Ease::OutCubic);
  Tweens::Scale(dish, PLATE_SCALE, PLATE_MOVE_TIME).SetDelay(PLATE_DELAY).SetEase(Ease::OutCubic).OnComplete([=, this] {
    Tweens::MoveLocalY(dish, BOB, BOB_TIME).SetEase(Ease::InOutQuart).SetThereAndBack();
    chefAnimal->Feel(nullptr);
    // GiveTipsAndWalkOff reads currentAnimal and currentOrder when the walk ends, so both have to
    // stay the same until then.
    WalkAnimalToPosition(currentAnimal.Get(), tipPosition, [this] { GiveTipsAndWalkOff(); });
    MoveUp(0);
  });
}

void ServerGameManager::Fail() {
  failedOrders.push_back(currentOrder->position);
  currentAnimal->Feel(&animations->sad);
  // The last order ends the game at once, without the fail panel or a walk off.
  if (orders.empty()) return FinishGame();
  failPanel->TryShowFail();
  LetGuestsShare(animations->sad);
  chefAnimal->Share(animations->sad);
  SoundController::Play(FoodGameSounds::OrderFailed);
  soundsController->PlayAnimalSound(FoodGameSounds::Sad);
  chefAnimal->controller->PlayAnimation(animations->headShake, false);
  chefAnimal->controller->AddToPlaySequence(animations->idle, true);
  // Serve takes the dish from the table; here a half-made one would be left for the next customer.
  table->ResetItems();
  // It works on the current animal, so it comes before SwitchAnimal.
  WalkCurrentOffAnimal(true);
  SwitchAnimal();
}

void ServerGameManager::GiveTipsAndWalkOff() {
  const int tip = currentOrder->Reward();
  // Held for the last Feel below, which comes after this guest has been sent off.
  OrderingAnimal* guest = currentAnimal.Get();
  if (tip > 0) {
    ShowTip(tip);
  } else {
    guest->controller->PlayAnimation(animations->headShake, false);
    guest->controller->AddToPlaySequence(animations->idle, true);
  }
  if (orders.empty()) FinishGame();
  else WalkCurrentOffAnimal(false);
  if (tip > 0) guest->Feel(&animations->inLove);         // still as it leaves
  // After the last order this is called too, with orders empty; Fail returns before it gets that
  // far.
  SwitchAnimal();
}

void ServerGameManager::ShowTip(int tip) {
  soundsController->PlayTipsSound(tip);
  const Vec3 jar = mainCamera->ToWorld(coinsLabel->Position().XY());
  // A tip of 8 with 5 coin objects lets five fly, each 0.1 seconds after the one before. The label
  // shows the full total at once.
  for (int i = 0; i < std::min(tip, int(coins.size())); ++i) {
    SceneObject* coin = coins[size_t(i)].Get();
    coin->SetActive(true);
    coin->SetPosition(currentAnimal->Position() + COIN_FROM);
    Tweens::Move(coin, {jar.x, jar.y, COIN_FROM.z}, COIN_TIME).SetDelay(COIN_DELAY * float(i)).OnComplete([coin] {
      coin->SetActive(false);
    });
  }
  coinsLabel->SetText("x" + std::to_string(totalCoins));
  Tweens::Pulse(coinsLabel->Object(), 1.5f, 0.5f);
}

REGISTER_COMPONENT(OrderingAnimal, ServerGameManager)
