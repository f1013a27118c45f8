/*
 * Runs a toy that mixes fruits into a drink and serves it, as a chain of delayed calls. With juice
 * left over, EndEquip goes straight to PourJuice; with none it shows the fruits, and the button or
 * a spell of inactivity leads to StartBlending, PlayBlendingAnimations and then PourJuice. From
 * there the path is shared: drinking, laughing, removal. PlayOn returns the length of an
 * animation, which times the next step; IsWorking keeps a second blend from starting meanwhile,
 * and EndRemove cancels what still waits. Fill level and colour are kept in PlayerDataManager, so
 * Init can show them again.
 */
#include "game/toys/toys/toy_smoothie_maker.h"
#include <algorithm>
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/second_room_toys_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/progress/player_data_manager.h"

namespace {

constexpr float INGREDIENT_SHOW_DELAY = 0.075f;                  // seconds, as all times here
constexpr float BUBBLE_INTENSITY_LOW = 1, BUBBLE_INTENSITY_MED = 2, BUBBLE_INTENSITY_HIGH = 3, BUBBLE_INTENSITY_WORKING = 4;
constexpr float NEARLY_OVER = 0.9f;                              // share of an animation that shows only its end
constexpr float BUTTON_DOWN = 0.2f;
constexpr float MOST_FRUIT_SOUND_DELAY = 0.25f, MOST_FLIGHT_DELAY = 0.65f;
constexpr float AUTO_BLEND_DELAY = 1.5f, BLEND_DELAY = 0.4f, MOMENT = 0.5f, LAUGH_TIME = 2;
constexpr float SINK_TIME = 4, FRUIT_FADE = 3, FRUIT_FADE_DELAY = 2;
constexpr Color GLASS{1, 1, 1, 0.75f};

void PlaySound(SecondRoomToysSounds sound, const Component& at, float delay = 0) {
  SoundController::PlaySecondRoomToySound(sound, {.spatial = true, .x = at.Position().x, .delay = delay});
}

const Color& AnyResult(const SmoothieColorMix& mix) { return Random::Pick(mix.results).colorValue; }

}  // namespace

// Counts different fruit names, so two of the same kind still give that fruit's own colour. Two
// names look for their mix in either order; three take a result of some random mix, whatever the
// fruits are. Black is left for no fruits, for four names or more, and for a pair or trio for
// which mixes holds nothing.
Color MixSmoothie(const std::vector<SmoothieFruitColorData>& fruits, const std::vector<SmoothieColorMix>& mixes) {
  std::vector<SmoothieFruitColor> names;
  for (const SmoothieFruitColorData& fruit : fruits)
    if (std::ranges::find(names, fruit.colorName) == names.end()) names.push_back(fruit.colorName);
  if (names.size() == 1) return fruits.front().colorValue;
  if (names.size() == 2) {
    const auto mix = std::ranges::find_if(mixes, [&](const SmoothieColorMix& m) {
      return (m.primary == names[0] && m.secondary == names[1]) || (m.primary == names[1] && m.secondary == names[0]);
    });
    if (mix != mixes.end()) return AnyResult(*mix);
  }
  if (names.size() == 3 && !mixes.empty()) return AnyResult(Random::Pick(mixes));
  return Color::BLACK;
}

// ---- Its parts ----

void SmoothieMakerFruit::Show(float delay, float alpha) {
  DraggableToyPart::Show(delay, alpha);
  // The sound has its own random delay of up to 0.25 seconds and doesn't wait for the delay of the
  // fruit.
  PlaySound(SecondRoomToysSounds::SmoothieMakerFruitAppear, *this, Random::Range(0.0f, MOST_FRUIT_SOUND_DELAY));
}

void SmoothieMakerFruit::PlayPartPlacementSound() { PlaySound(SecondRoomToysSounds::SmoothieMakerFruitPlaced, *this); }

void SmoothieMakerButton::OnTouch(const PelTouchPtr&) {
  PlaySound(SecondRoomToysSounds::SmoothieMakerButton, *this);
  smoothieMaker->PlayButtonClick();
  if (!smoothieMaker->autoBlendStart) smoothieMaker->StartBlending();          // else as soon as its fruits are in the jar
}

float ToySmoothieMaker::PlayOn(Track track, const char* animation, bool loop) {
  return skeleton->Animations().Set(track, animation, loop).Duration();
}

void ToySmoothieMaker::PlayButtonClick() {
  PlayOn(BUTTON_TRACK, "buttonClick");
  skeleton->Animations().Queue(BUTTON_TRACK, "buttonRelease", false, BUTTON_DOWN);
}

void ToySmoothieMaker::ShowColor(const Color& color) {
  for (const Ref<SpriteRenderer>& part : tintableRenderers) part->SetColor(color);
  juiceParticles->startColor = juiceParticles->startColorTo = color;
}

void ToySmoothieMaker::PlayBubbleParticles(float rate) {
  bubbleParticles->rate = rate;
  bubbleParticles->Play();
}

// ---- Nobody is there ----

void ToySmoothieMaker::Init() {
  if (!bubbleMaterials.empty()) bubbleParticles->sprites = {Random::Pick(bubbleMaterials)};
  ToyBase::Init();
  PlayOn(CUP_TRACK, "cupEmpty", true);
  fillAmount = PlayerDataManager::Instance().SmoothieMakerFillAmount;
  ShowColor(PlayerDataManager::Instance().SmoothieMakerColor());
  SetInitialFill();
  for (const Ref<SpriteRenderer>& glass : aditionalRenderers) glass->SetColor(GLASS);
}

void ToySmoothieMaker::SetInitialFill() {
  const auto showEndOf = [this](const char* pouring) {
    TrackEntry entry = skeleton->Animations().Set(BLENDER_TRACK, pouring, false);
    // Starts so late that the pouring isn't seen again: of a 2-second animation just the last 0.2
    // seconds play.
    entry.SetTrackTime(entry.Duration() * NEARLY_OVER);
  };
  switch (fillAmount) {
    case SmoothieMakerFill::Empty: PlayOn(BLENDER_TRACK, "makerEmpty", true); break;
    // makerUsing02 is what PourJuice plays on the way from Medium to Small, so its end shows a
    // small rest; makerUsing01 does the same for Medium.
    case SmoothieMakerFill::Small:
      PlayBubbleParticles(BUBBLE_INTENSITY_LOW);
      showEndOf("makerUsing02");
      break;
    case SmoothieMakerFill::Medium:
      PlayBubbleParticles(BUBBLE_INTENSITY_MED);
      showEndOf("makerUsing01");
      break;
    case SmoothieMakerFill::Full:
      PlayBubbleParticles(BUBBLE_INTENSITY_HIGH);
      PlayOn(BLENDER_TRACK, "makerFull", true);
      break;
  }
}

/// Its face giggles at a tap.
void ToySmoothieMaker::Nudge() {
  PlaySound(SecondRoomToysSounds::SmoothieMakerButton, *this);
  PlayOn(BUTTON_TRACK, "hit");
}

// ---- Fruits ----

void ToySmoothieMaker::BeginEquip(AnimalBehaviour* creature) {
  equipedTimer = 0;
  ToyBase::BeginEquip(creature);
}

void ToySmoothieMaker::EndEquip() {
  ToyBase::EndEquip();
  SetUsualPace();
  if (fillAmount == SmoothieMakerFill::Empty) return ShowIngredients();
  // Leftover juice needs no fruits and no blending. IsWorking makes StartBlending refuse a press
  // of the button while this drink is poured.
  IsWorking = true;
  PourJuice();
}

void ToySmoothieMaker::ShowIngredients() {
  for (size_t i = 0; i < ingredients.size(); ++i) ingredients[i]->Show(float(i) * INGREDIENT_SHOW_DELAY, 1);
}

/// Those in the jar sink and fade, the others shrink where they lie.
void ToySmoothieMaker::HideIngredients() {
  // Blending and the later removal both come here, and the second call may meet a tween still
  // running. It is cancelled and the scale put back to 1, so that fruits aren't attached to a
  // half-shrunk parent.
  Tweens::Cancel(blenderBottom.Get());
  blenderBottom->SetLocalScale(1);
  ingredientTarget->Settle();
  for (size_t i = ingredients.size(); i-- > 0;) {
    SmoothieMakerFruit& fruit = *ingredients[i];
    if (fruit.InTargetArea) {
      fruit.Object()->SetParent(blenderBottom.Get());
      const Vec3 place = fruit.Object()->LocalPosition();
      fruit.Object()->SetLocalPosition({place.x, place.y, 0});
      fruit.Hide(FRUIT_FADE_DELAY, true, FRUIT_FADE);
    } else {
      // The last fruit goes first: of four, index 3 waits 0 seconds and index 0 waits 0.225.
      fruit.Hide(float(ingredients.size() - 1 - i) * INGREDIENT_SHOW_DELAY, false);
    }
  }
  Tweens::Scale(blenderBottom.Get(), 0, SINK_TIME).SetEase(Ease::InSine).OnComplete([this] { blenderBottom->SetLocalScale(1); });
}

void ToySmoothieMaker::FrameStep() {
  ToyBase::FrameStep();
  if (IsWorking) {
    // Held at 0, so the time that blending and drinking take isn't counted; RemoveAnimalOnDrinkEnd
    // ends the visit then.
    equipedTimer = 0;
  } else if (state == ToyState::Equipped && inactivityTimer >= autoUseAfterInactivityTime) {
    AutoAddIngredients();
    ResetInactivityTimer();
  }
}

/// It presses its own button and takes some fruits, as far as there is room. What lies in the jar already stays.
void ToySmoothieMaker::AutoAddIngredients() {
  PlayButtonClick();
  // Does two things until StartBlending clears it: the button clicks without starting a blend, and
  // StartBlending goes ahead even if the jar holds no fruit.
  autoBlendStart = true;
  for (const Ref<SmoothieMakerFruit>& fruit : ingredients) fruit->col->SetEnabled(false);
  std::vector<Ref<SmoothieMakerFruit>> drawn = ingredients;
  Random::Shuffle(drawn);
  // Shuffled and then cut short: a random choice that doesn't draw the same entry twice.
  drawn.resize(size_t(Random::Range(1, std::max(int(drawn.size()), 2))));
  for (const Ref<SmoothieMakerFruit>& fruit : drawn) {
    if (fruit->InTargetArea) continue;
    const SceneObject* slot = ingredientTarget->AddPartAndGetPos(fruit.Get());
    if (slot) fruit->AutoMoveToTarget(*slot, Random::Range(0.0f, MOST_FLIGHT_DELAY), true);
  }
  // Flights begin up to 0.65 seconds late, which leaves at least 0.85 of the 1.5 for the way to
  // the jar.
  CallLater(AUTO_BLEND_DELAY, [this] { StartBlending(); });
}

// ---- Blending and drinking ----

void ToySmoothieMaker::StartBlending() {
  // Reached from the button and from a delayed call, so a drink may be under way by now, or the
  // friend may be leaving.
  if (IsWorking || state != ToyState::Equipped) return;
  if (!autoBlendStart && !ingredientTarget->HasParts()) {
    // An empty jar is filled first. AutoAddIngredients calls back here later with autoBlendStart
    // set, so this branch isn't taken again.
    AutoAddIngredients();
    ResetInactivityTimer();
    return;
  }
  animal->PlayAnimation(animal->Animations().interested.left, true);
  autoBlendStart = false;
  IsWorking = true;
  SetColor();                                  // while it knows what lies in the jar
  HideIngredients();
  CallLater(BLEND_DELAY, [this] { PlayBlendingAnimations(); });
}

void ToySmoothieMaker::SetColor() {
  std::vector<SmoothieFruitColorData> fruits;
  for (const Ref<SmoothieMakerFruit>& fruit : ingredients)
    if (fruit->InTargetArea) fruits.push_back(fruit->fruitColor);
  const Color color = MixSmoothie(fruits, colorMixes);
  PlayerDataManager::Instance().SetSmoothieMakerColor(color);
  ShowColor(color);
}

void ToySmoothieMaker::PlayBlendingAnimations() {
  PlaySound(SecondRoomToysSounds::SmoothieMakerBlending, *this);
  PlayBubbleParticles(BUBBLE_INTENSITY_WORKING);
  fillAmount = SmoothieMakerFill::Full;
  CallLater(PlayOn(BLENDER_TRACK, "makerBlending"), [this] { PourJuice(); });
}

void ToySmoothieMaker::PourJuice() {
  // Works with the level before this drink, as ReduceFillAmount runs later: a full jar gives three
  // drinks, Full to Medium, Medium to Small, Small to Empty.
  switch (fillAmount) {
    case SmoothieMakerFill::Empty: return;
    case SmoothieMakerFill::Small:
      PlayBubbleParticles(BUBBLE_INTENSITY_LOW);
      PlayOn(BLENDER_TRACK, "makerUsing03");
      break;
    case SmoothieMakerFill::Medium:
      PlayBubbleParticles(BUBBLE_INTENSITY_MED);
      PlayOn(BLENDER_TRACK, "makerUsing02");
      break;
    case SmoothieMakerFill::Full:
      PlayBubbleParticles(BUBBLE_INTENSITY_HIGH);
      PlayOn(BLENDER_TRACK, "makerUsing01");
      break;
  }
  juiceParticles->Play();
  PlaySound(SecondRoomToysSounds::SmoothieMakerFilling, *this);
  CallLater(PlayOn(CUP_TRACK, "cupFilling") + MOMENT, [this] { PlayAnimalDrinkAnimations(); });
}

void ToySmoothieMaker::PlayAnimalDrinkAnimations() {
  juiceParticles->Stop();
  // Counted and saved as the drinking starts, so a friend taken away halfway has still used up its
  // portion.
  ReduceFillAmount();
  const float drinkingTime = PlayOn(CUP_TRACK, "cupUsing");
  PlaySound(SecondRoomToysSounds::SmoothieMakerDrink, *this);
  animal->PlayAnimation(animal->Animations().neutral, false);
  animal->PlayAnimation(animal->Animations().drink, true);
  animal->QueueAnimation(animal->Animations().happy, false);
  CallLater(drinkingTime + MOMENT, [this] { RemoveAnimalOnDrinkEnd(); });
}

void ToySmoothieMaker::ReduceFillAmount() {
  // Relies on the enum running upwards from Empty in steps of one; the check keeps it from going
  // below Empty.
  if (fillAmount != SmoothieMakerFill::Empty) fillAmount = SmoothieMakerFill(int(fillAmount) - 1);
  if (fillAmount == SmoothieMakerFill::Empty) bubbleParticles->Stop();
  PlayerDataManager::Instance().SmoothieMakerFillAmount = fillAmount;
}

void ToySmoothieMaker::RemoveAnimalOnDrinkEnd() {
  animal->PlayAnimation(animal->Animations().idle, true);
  animal->PlayAnimation(animal->Animations().happy, true);
  SoundController::PlayAnimalSound(AnimalSounds::AnimalLaugh, {.spatial = true, .x = Position().x});
  CallLater(LAUGH_TIME, [this] { BeginRemove(); });
}

// ---- Out ----

void ToySmoothieMaker::BeginRemove() {
  ToyBase::BeginRemove();
  HideIngredients();
}

void ToySmoothieMaker::EndRemove() {
  ToyBase::EndRemove();
  CancelCalls();                               // it may have left just before it would have blended
  // Left set, IsWorking would keep the next friend's fruits from being blended.
  IsWorking = autoBlendStart = false;
  ingredientTarget->Clear();
}

void ToySmoothieMaker::TryForceRemove() {
  PlayOn(CUP_TRACK, "cupEmpty", true);
  juiceParticles->Stop();
  // Goes back to the resting look of the present level without waiting for the running animations;
  // EndRemove then follows without BeginRemove.
  SetInitialFill();
  HideIngredients();
  EndRemove();
}

REGISTER_COMPONENT(SmoothieMakerFruit)
REGISTER_COMPONENT(SmoothieMakerButton)
REGISTER_COMPONENT(ToySmoothieMaker)
