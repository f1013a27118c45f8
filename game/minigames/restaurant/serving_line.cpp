/*
 * Moves a fixed set of customers round and round. DressAnimals puts them all into animalsQueue,
 * SwitchAnimal pairs the front one with the next order and makes it currentAnimal, and
 * WalkCurrentOffAnimal brings it back to the end of the queue under a new look, then calls
 * SwitchAnimal again. WalkAnimalsToPositions moves up those who wait. Both go by each creature's
 * goal, which is set as a walk begins, so the line knows who is already on the way.
 */
#include "engine/render/camera.h"
#include "engine/scene/authored.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/util/extensions.h"
#include "game/minigames/restaurant/server_game_manager.h"

// Customers come from the right, wait in a line, order, tip before the chef, and leave to the left. Outside of the screen
// they change their looks and line up again.

namespace {
constexpr const char* CUSTOMER_SKIN = "Food_Ordering_Animal";
constexpr float WALK_PAUSE = 1.5f;             // seconds between two who walk up
// Closer than this along x counts as arrived: no walking animation is played, and those behind
// move up without a pause.
constexpr float HERE = 0.05f;                  // units
constexpr float EMOTION_FADE = 0.2f;
constexpr float JUMP = 0.5f, JUMP_TIME = 0.2f; // units; seconds for each way
}  // namespace

// ---- A creature ----

void OrderingAnimal::Created() { controller = std::make_shared<SpineAnimationsController>(skeletonAnimation.Get()); }

// The type is kept because SetNewAnimalSkin reads it from all customers to see which looks are
// taken.
void OrderingAnimal::SetSkin(AnimalTypes newType) {
  type = newType;
  AnimalSkinsManager::Instance().TrySetCustomSkin(type, *skeletonAnimation);
}

// Null fades out whatever the emotion track shows; an emotion loops until something replaces it.
void OrderingAnimal::Feel(const SpineAni* emotion) {
  if (emotion) controller->PlayAnimation(*emotion, true);
  else skeletonAnimation->Animations().SetEmpty(int(AnimationTrack::Emotion), EMOTION_FADE);
}

// The empty animation is queued behind the emotion, so the face clears by itself after one play.
void OrderingAnimal::Share(const SpineAni& emotion) {
  controller->PlayAnimation(emotion, false);
  skeletonAnimation->Animations().QueueEmpty(int(AnimationTrack::Emotion), EMOTION_FADE);
}

void OrderingAnimal::JumpForJoy() {
  SoundController::PlayAnimalSound(AnimalSounds::AnimalHappy, {.spatial = true, .x = Position().x});
  Share(TableAsset<AnimalAnimationsData>("AnimalAnimationsData")->happy);
  Hop();
}

void OrderingAnimal::Hop() {
  SceneObject* body = skeletonAnimation->Object();
  // A hop that still runs is left alone, so quick taps don't start a second one on top.
  if (!Tweens::IsRunning(body)) Tweens::MoveLocalY(body, JUMP, JUMP_TIME).SetEase(Ease::OutQuad).SetThereAndBack(2);
}

// ---- Looks ----

/// The player's own creatures come, and others while they are few.
void ServerGameManager::DressAnimals() {
  AnimalSkinsManager& skins = AnimalSkinsManager::Instance();
  skins.TrySetDataAsset(clothController->data->animalSpineData);
  selectedAnimals = AnimalDataManager::Instance().GetUnlockedAnimals();
  std::erase(selectedAnimals, chefAnimalType);
  std::vector<AnimalTypes> others = defaultOrderingSkins;
  std::erase_if(others, [this](AnimalTypes type) { return Contains(selectedAnimals, type); });
  Random::Shuffle(others);
  // With six default skins and four creatures of the player's own, two of the shuffled others
  // join. With six or more of their own, none does.
  for (; selectedAnimals.size() < defaultOrderingSkins.size() && !others.empty(); others.pop_back()) selectedAnimals.push_back(others.back());
  const RestaurantClothesData& clothes = *clothController->data->restaurantsClothes[size_t(restaurant)];
  // The skins must be built and clothed before SetSkin below asks for them by type.
  for (AnimalTypes type : selectedAnimals)
    if (auto skin = skins.CreateAndPreLoadCustomSkin(type, CUSTOMER_SKIN))
      for (const TableAsset<ClothData>& cloth : clothes.orderingAnimalClothes) clothController->AddClothToCustomSkin(*skin, *cloth);
  if (auto skin = skins.CreateAndPreLoadCustomSkin(chefAnimalType, CUSTOMER_SKIN))
    for (const TableAsset<ClothData>& cloth : clothes.chefClothes) clothController->AddClothToCustomSkin(*skin, *cloth);
  chefAnimal->SetSkin(chefAnimalType);
  chefAnimal->OnClick.Add(this, [this] { OnAnimalTap(chefAnimal.Get()); });
  for (const Ref<OrderingAnimal>& customer : animals) {
    SetNewAnimalSkin(customer.Get());
    customer->SetPosition(Outside(1));
    customer->OnClick.Add(this, [this, one = customer.Get()] { OnAnimalTap(one); });
    animalsQueue.push_back(customer);
  }
}

/// One that isn't here yet, if there is any.
void ServerGameManager::SetNewAnimalSkin(OrderingAnimal* customer) {
  // The customer's own old type is struck out too, so it comes back as somebody else. With five
  // types and four different customers just one is free; when none is, the choice is from all and
  // looks may repeat.
  std::vector<AnimalTypes> others = selectedAnimals;
  for (const Ref<OrderingAnimal>& one : animals) std::erase(others, one->type);
  customer->SetSkin(GetRandomItemFromList(others.empty() ? selectedAnimals : others));
}

// ---- Walking ----

Vec3 ServerGameManager::Outside(int side) const {
  // Side 1 is right, -1 left. With the camera at x 0, a half width of 8 and the default 1.5, that
  // gives 9.5 or -9.5, at the counter's height and depth.
  return {mainCamera->Position().x + float(side) * (mainCamera->HalfWidth() + maxPositionFromScreenSideX), orderPosition.y, orderPosition.z};
}

// A new walk replaces the one under way. Even without any distance to go the tween is started, so
// onArrived comes by the same path whether or not the customer had to walk.
void ServerGameManager::WalkAnimalToPosition(OrderingAnimal* customer, const Vec3& target, std::function<void()> onArrived, bool isSad) {
  Tweens::Cancel(customer->Object());
  customer->goal = target;
  const float way = target.x - customer->Position().x;
  const Direction direction = way < 0 ? Direction::Left : Direction::Right;
  if (std::abs(way) > HERE)
    customer->controller->PlayAnimation(isSad ? animations->whoops : animations->walkDirectional.GetDirectionAnimation(direction), true);
  customer->Feel(nullptr);
  // Only the way along x sets the time: 6 units at a speed of 4 take 1.5 seconds.
  Tweens::Move(customer->Object(), target, std::abs(way) / walkSpeed).OnComplete([=, this, onArrived = std::move(onArrived)] {
    customer->controller->PlayAnimation(IdleLeft(), true);
    if (onArrived) onArrived();
  });
}

/// The next customer comes to the counter, if it isn't there already, and orders.
void ServerGameManager::SwitchAnimal() {
  if (currentAnimal || hasEnded || orders.empty() || animalsQueue.empty()) return;         // whoever comes back calls again
  currentAnimal = animalsQueue.front();
  animalsQueue.pop_front();
  // The order leaves the list before MoveUp, which counts only orders still to come.
  currentOrder = std::move(orders.front());
  orders.pop_front();
  timer->SetTime(currentOrder->WaitTime);
  // The line may already have sent this customer to the counter while the one before it went to
  // tip.
  const bool isHere = std::abs(currentAnimal->Position().x - orderPosition.x) < HERE;
  WalkAnimalToPosition(currentAnimal.Get(), orderPosition, [this] { StartOrder(); });
  MoveUp(isHere ? 0 : WALK_PAUSE);
}

void ServerGameManager::MoveUp(float wait) {
  // Only one routine may move the line; an older one would go on handing out places beside the new
  // one.
  line.Stop();
  line = StartRoutine(WalkAnimalsToPositions(wait));
}

/// One after the other, as many as there are orders to come. The first one may go to the counter when that is free.
Routine ServerGameManager::WalkAnimalsToPositions(float wait) {
  if (wait > 0) co_await Seconds(wait);
  // The counter is also free while currentAnimal is set but has been sent elsewhere. This is
  // looked up after the wait, as it may change meanwhile.
  const bool isCounterFree = !currentAnimal || currentAnimal->goal != orderPosition;
  // Two orders left and four waiting: only two step up. Sizes are read anew each round, since both
  // lists can change during the pause.
  for (size_t i = 0; i < std::min(orders.size(), animalsQueue.size()); ++i) {
    const size_t place = isCounterFree ? i : i + 1;
    // Place 0 is the counter and place n is queuePositions[n - 1], so with three positions place 3
    // is the last.
    if (place > queuePositions.size()) break;
    const Vec3 target = place == 0 ? orderPosition : queuePositions[place - 1];
    // Who already stands or walks there costs no pause.
    if (animalsQueue[i]->goal == target) continue;
    WalkAnimalToPosition(animalsQueue[i].Get(), target);
    co_await Seconds(WALK_PAUSE);
  }
}

void ServerGameManager::WalkCurrentOffAnimal(bool isSad) {
  // Needs a current customer. The counter is given up at once, long before the walk ends.
  OrderingAnimal* customer = std::exchange(currentAnimal, nullptr).Get();
  WalkAnimalToPosition(customer, Outside(-1), [=, this] {
    for (SceneObject* dish : customer->hands->Children()) dish->Destroy();
    SetNewAnimalSkin(customer);
    customer->Feel(nullptr);
    customer->SetPosition(Outside(1));
    // Back in the queue before SwitchAnimal, so that it can take the next order itself if nobody
    // else waits. MoveUp follows because SwitchAnimal does nothing while another customer is being
    // served.
    animalsQueue.push_back(customer);
    SwitchAnimal();
    MoveUp(0);
  }, isSad);
}
