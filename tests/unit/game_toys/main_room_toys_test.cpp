/*
 * Runs the toys of the main room through the same demands: take a dropped rider, give it back at
 * any moment, carry it smoothly, fall silent and keep to their time. Loops over TOYS do this for
 * the whole list, and further tests look at what is special to single toys, the loose ball and the
 * gift boxes. Within a loop pass the toy and its rider are placed, used and destroyed at once with
 * DestroyNow, so the next toy finds the room empty. Drop, Enter, Tap and Press stand for the
 * creature's and the player's part, and Run lets the frames pass.
 */
#include <algorithm>
#include "engine/audio/mixer.h"
#include "game/frame/audio/music_controller.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/scenes/room.h"
#include "game/toys/gifts/giftbox.h"
#include "game/toys/toys/toy_ball.h"
#include "game/toys/toys/toy_ball_pit.h"
#include "game/toys/toys/toy_ferris_wheel.h"
#include "game/toys/toys/toy_seesaw.h"
#include "tests/unit/toy_fixture.h"

namespace {

class MainRoomToysTest : public ToyTest {};

// These names go to Place as they are and label the failures. A toy added here has to meet the
// demands of each loop below.
constexpr const char* TOYS[] = {"trampoline", "ball_pit", "castle", "slide", "car", "rocking_duck", "skateboard", "seesaw", "ferris_wheel", "treadmill",
                                "drums", "xylophone", "microphone", "cannon", "octopus", "toilet", "smoothie_maker", "bath", "washing_machine", "vacuum",
                                "tea_table", "mirror", "wardrobe", "kitchen"};

TEST_F(MainRoomToysTest, TakeWhoIsDroppedOnASeat) {
  for (const char* name : TOYS) {
    SceneObject* item = Place<UnlockableItem>(name)->Object();
    AnimalBehaviour* rider = Rider();
    // An item can hold several seats, as the seesaw and the ferris wheel do, so each ToyBase under
    // it gets its own drops.
    for (ToyBase* seat : item->FindAllInChildren<ToyBase>())
      for (float aside : {-0.25f, 0.0f, 0.25f}) {    // of its width
        // The same rider has just left a seat in the pass before, and its cool-down must not
        // decide whether the next one takes it.
        rider->coolDownTimer->Reset();
        Press(rider->touchCollider->Bounds().Center());
        Run(0.05f);
        // Measured after the press, right before the finger moves there. A shape 2 wide around x =
        // 1 gives drops at 0.5, 1 and 1.5.
        const Rect shape = seat->hoverFeedback->Find<Collider2D>()->Bounds();
        const Vec3 place(shape.Center() + Vec2(shape.Size().x * aside, 0));
        Move(place);
        Run(0.2f);                                   // it follows the finger
        Lift(place);
        Run(0.05f);
        EXPECT_EQ(rider->toy, seat) << name << ' ' << seat->Name() << ' ' << aside;
        // A seat that took nobody has nothing to give back; the failure is already noted above.
        if (rider->toy) seat->TryForceRemove();
        Run(0.1f);
      }
    item->DestroyNow();
    rider->Object()->DestroyNow();
  }
}

TEST_F(MainRoomToysTest, GiveTheirRiderBackAtAnyMoment) {
  for (const char* name : TOYS) {
    ToyBase* toy = Place(name);
    AnimalBehaviour* rider = Rider();
    // Half of the time passes before the tap and half after it, so 6.2 taps at 3.1 seconds. Toy
    // and rider stay the same for the six times, so whatever one removal leaves behind spoils the
    // next visit.
    for (float seconds : {0.1f, 0.6f, 1.3f, 2.0f, 3.7f, 6.2f}) {
      const std::string when = Text(name, " after ", seconds, " s");
      Drop(toy, rider);
      Run(seconds / 2);
      Tap(toy);
      Run(seconds / 2);
      // The rider may have left by itself by now, or because of the tap.
      if (rider->toy) toy->TryForceRemove();
      ExpectFree(rider, when);
      Run(0.1f);
      EXPECT_EQ(toy->state, ToyState::Empty) << when;
      EXPECT_FALSE(toy->animal) << when;
      EXPECT_TRUE(toy->hoverFeedback->CanHover) << when;
      EXPECT_TRUE(input->CanInteract()) << when;
      // A toy that shrinks or mirrors its rider has to undo it, however early the ride is broken
      // off.
      EXPECT_EQ(rider->AnimalTransform()->Scale().x, 1) << when;
    }
    toy->Object()->DestroyNow();
    rider->Object()->DestroyNow();
  }
}

TEST_F(MainRoomToysTest, BringWhoIsSwipedOutOfTheAirDownToTheFloor) {
  for (const char* name : TOYS) {
    ToyBase* toy = Place(name);
    AnimalBehaviour* rider = Rider();
    Drop(toy, rider);
    Run(0.4f);
    // Toys that don't allow removal by hand aren't swiped. A toy that is still Equipping
    // afterwards is passed over; from the others the rider must come free within five seconds.
    if (toy->AnimalCanBeRemovedManually()) toy->SwipedOut();
    if (toy->state != ToyState::Equipping) {         // some keep whom they have
      EXPECT_TRUE(RunUntil(5, [&] { return !rider->toy; })) << name;
      // The floor's height depends on the depth, so landing is measured against the height that
      // belongs to the rider's own z.
      EXPECT_NEAR(rider->Position().y, Room::GetYFromZ(rider->Position().z), 0.1f) << name;
    }
    toy->Object()->DestroyNow();
    rider->Object()->DestroyNow();
  }
}

TEST_F(MainRoomToysTest, CarryTheirRiderWithoutLeaps) {
  for (const char* name : TOYS) {
    ToyBase* toy = Place(name);
    AnimalBehaviour* rider = Rider();
    // The child moves along with its parents, so a jump counts no matter whether the creature or
    // only its inner transform makes it.
    const SceneObject* seen = rider->AnimalTransform()->Children().front();
    Vec3 before = seen->Position();
    float farthest = 0;                              // in a frame
    Drop(toy, rider);
    // 30 * 60 frames are half a minute. The limit ends the loop for a toy that keeps its rider
    // without end, such as the cannon.
    for (int frame = 0; frame < 30 * 60 && rider->toy; ++frame) {
      Run(1 / 60.0f);
      // The exchange hands over the position of the last frame and stores the new one for the
      // next. Half a unit in a frame would be 30 units a second.
      farthest = std::max(farthest, Distance(seen->Position(), std::exchange(before, seen->Position())));
    }
    EXPECT_LT(farthest, 0.5f) << name;
    toy->Object()->DestroyNow();
    rider->Object()->DestroyNow();
  }
}

TEST_F(MainRoomToysTest, FallSilentWhenTheirRiderIsCalledAway) {
  // The comma drops the result of RegisterSounds and yields true. Being static, it runs on the
  // first entry into this test only, even if the test is repeated in the same process.
  static const bool once = (RegisterSounds(), true);
  ASSERT_TRUE(once);
  Template("frame/sound_controller").Instantiate();
  // The list is taken once, so it covers the objects that the pool holds from the start. An active
  // one counts as a sound being heard.
  const std::vector<SceneObject*> sounds = SoundController::instance->Object()->FindChild("Pool")->Children();
  const auto isHeard = [&] { return std::ranges::any_of(sounds, &SceneObject::IsActive); };
  const auto listen = [] { Mixer::Step(1 / 60.0); };
  bool wasHeard = false;
  for (const char* name : TOYS) {
    ToyBase* toy = Place(name);
    AnimalBehaviour* rider = Rider();
    Drop(toy, rider);
    Run(2, listen);
    Tap(toy);
    Run(1, listen);
    // Gathered over the toys and checked at the end; otherwise a run in which no sound started
    // would pass as silence.
    wasHeard |= isHeard();
    if (rider->toy) toy->TryForceRemove();
    // The rider goes first and the toy stays until the check is done, so the silence can't come
    // from the toy's own destruction.
    rider->Object()->DestroyNow();
    Run(6, listen);
    EXPECT_FALSE(isHeard()) << name;
    toy->Object()->DestroyNow();
  }
  EXPECT_TRUE(wasHeard);
}

TEST_F(MainRoomToysTest, AnswerATapWithoutAnEcho) {
  static const bool once = (RegisterSounds(), true);
  ASSERT_TRUE(once);
  Template("frame/sound_controller").Instantiate();
  for (const char* name : TOYS) {
    ToyBase* toy = Place(name);
    Recording heard;
    // The mixer is given a pointer to a local object, so recording has to stop before the pass
    // ends and the object goes away.
    Mixer::Record(&heard);
    for (int i = 0; i < 10; ++i) {
      toy->OnTouchEnd();
      Run(2.33f, [] { Mixer::Step(1 / 60.0); });
    }
    Mixer::Record(nullptr);
    std::map<std::string, float> last;               // by effect: its clips end in _1, _2 and so on
    for (const Recording::Start& start : heard.starts) {
      // Cutting at the last underscore joins the clips of one effect: tap_1 and tap_2 both become
      // tap. A name without an underscore stays whole, because substr then runs to its end.
      auto [before, isFirst] = last.try_emplace(start.clip.substr(0, start.clip.rfind('_')), start.time);
      if (isFirst) continue;
      // The exchange returns the effect's previous start and stores this one. Starts at 1.00 and
      // 1.05 leave a gap of 0.05, which is an echo and fails.
      EXPECT_GT(start.time - std::exchange(before->second, start.time), 0.1f) << name << ' ' << start.clip;
    }
    toy->Object()->DestroyNow();
  }
}

TEST_F(MainRoomToysTest, StayAsLongAsTheyShould) {
  // How a creature arrives can change its stay: the car keeps one that enters for 5 seconds and
  // one that is dropped for 10. The trampoline's 5 / 1.5 is about 3.3 seconds.
  struct { const char* name; bool isDropped; float seconds; } cases[] = {
      {"trampoline", false, 5 / 1.5f}, {"castle", false, 6}, {"slide", false, 1.7f}, {"car", false, 5}, {"car", true, 10},
      {"rocking_duck", false, 5}, {"treadmill", false, 5}, {"drums", false, 5}, {"xylophone", false, 5}, {"microphone", true, 5}, {"cannon", true, INFINITY}};
  for (const auto& [name, isDropped, seconds] : cases) {
    ToyBase* toy = Place(name);
    AnimalBehaviour* rider = Rider();
    if (isDropped) Drop(toy, rider);
    else Enter(toy, rider);
    ASSERT_TRUE(RunUntilIn(toy, ToyState::Equipped)) << name;
    const float stay = SecondsIn(toy);
    // Infinity minus infinity is not a number, so a tolerance makes no sense here and the endless
    // stay is compared directly.
    if (seconds == INFINITY) EXPECT_EQ(stay, INFINITY) << name;
    else EXPECT_NEAR(stay, seconds, 0.1f) << name;
    toy->Object()->DestroyNow();
    rider->Object()->DestroyNow();
  }
}

TEST_F(MainRoomToysTest, TapsOnTheTrampolineKeepItsRiderAndEndUpright) {
  ToyBase* toy = Place("trampoline");
  AnimalBehaviour* rider = Rider();
  Enter(toy, rider);
  ASSERT_TRUE(RunUntilIn(toy, ToyState::Equipped));
  float highest = 0;
  // Eight taps a second apart last longer than the trampoline's usual stay of about 3.3 seconds,
  // so each tap has to prolong it.
  for (int i = 0; i < 8; ++i) {
    Tap(toy);
    Run(1, [&] { highest = std::max(highest, rider->Position().y - toy->Position().y); });
    ASSERT_EQ(toy->state, ToyState::Equipped);
  }
  EXPECT_GT(highest, 3);
  ASSERT_TRUE(RunUntilIn(toy, ToyState::Empty, 8));
  ExpectFree(rider, "after somersaults");

  const SceneObject* seen = rider->AnimalTransform()->Children().front();
  // DeltaAngle takes the shorter way round: 350 degrees count as 10, and upside down is near 180
  // in either direction.
  const auto turned = [&] { return std::abs(DeltaAngle(0, rider->Object()->Angle())); };
  for (int i = 0; i < 8; ++i) {                      // one of these is a half turn
    Enter(toy, rider);
    ASSERT_TRUE(RunUntilIn(toy, ToyState::Equipped));
    Run(0.2f);
    ASSERT_LT(turned(), 1) << "nobody has tapped";
    Tap(toy);
    ASSERT_TRUE(RunUntil(5, [&] { return turned() > 150; }));
    Tap(toy);                                        // as every swipe begins
    const Vec3 before = seen->Position();
    toy->SwipedOut();
    // No frame runs between the two positions, so this sees only what the swipe itself does.
    // Handing over a creature that is upside down must not make its picture jump.
    EXPECT_LT(Distance(seen->Position(), before), 0.1f) << "upside down";
    ASSERT_TRUE(RunUntilIn(toy, ToyState::Empty, 3));
  }
}

TEST_F(MainRoomToysTest, FifthTapFlingsTheRunnerOffTheTreadmill) {
  ToyBase* toy = Place("treadmill");
  AnimalBehaviour* rider = Rider();
  Enter(toy, rider);
  ASSERT_TRUE(RunUntilIn(toy, ToyState::Equipped));
  for (int i = 0; i < 4; ++i) Tap(toy);
  Run(0.2f);
  // Four taps must not have flung it yet, so the place just before the fifth is what the fling is
  // measured from.
  const float x = rider->Position().x;
  Tap(toy);
  Run(0.5f);
  EXPECT_LT(rider->Position().x, x - 2);
  EXPECT_EQ(toy->animal, rider);                     // until it has landed
  Run(0.2f);
  EXPECT_EQ(rider->State(), AnimalState::Dizzy);
  ExpectFree(rider, "after the fling");
  Enter(toy, Add(AnimalTypes::OrangeFox, 0, 0));
}

TEST_F(MainRoomToysTest, CannonFiresWhenTheFingerThatAimsLifts) {
  ToyBase* toy = Place("cannon");
  toy->toySnapPosition->SetLocalPosition({0, 1.5f, 0});
  AnimalBehaviour* rider = Rider();
  Drop(toy, rider);
  Tap(toy)->active = false;                          // too early: what counts is the finger that is on it now
  PelTouchPtr finger = Tap(toy);
  ASSERT_TRUE(RunUntilIn(toy, ToyState::Equipped));
  finger->pos = toy->Position() + Vec3(-9, 3);
  Run(1);
  // The second shows that the cannon waits as long as the finger is down, even with a rider ready
  // and the aim taken.
  EXPECT_EQ(toy->state, ToyState::Equipped);
  EXPECT_GT(rider->Object()->Angle(), 5);            // to the left
  finger->active = false;
  const Vec3 before = rider->Position();
  Run(0.3f);
  EXPECT_FALSE(rider->toy);
  EXPECT_LT(rider->Position().x, before.x - 0.3f);
  EXPECT_GT(rider->Position().y, before.y + 1);
  EXPECT_TRUE(RunUntil(5, [&] { return rider->State() == AnimalState::Walking && Height(rider) < 0.2f; }));
}

TEST_F(MainRoomToysTest, SeesawTipsOnlyWithTwo) {
  auto* seesaw = Place<ToySeesaw>("seesaw");
  ToyBase *left = seesaw->Seats()[0].Get(), *right = seesaw->Seats()[1].Get();
  AnimalBehaviour *cat = Rider(), *fox = Add(AnimalTypes::OrangeFox, -1, -1);
  // The runs below add up to about 16 seconds. With 60 neither rider leaves by itself and changes
  // the balance.
  left->timeInToy = right->timeInToy = 60;
  Drop(left, cat);
  Run(2);
  const float angle = seesaw->pivotTransform->LocalAngle();
  EXPECT_GT(angle, 10) << "it jumped to the end below";
  Tap(left);
  // With one rider a tap must not move the board at all, so the angle is compared exactly
  // throughout the three seconds.
  Run(3, [&] { EXPECT_EQ(seesaw->pivotTransform->LocalAngle(), angle); });

  Drop(right, fox);
  Run(2);
  Press(seesaw->Position() + Vec3(0, 0.7f));         // a tap on the board is a trick
  Run(0.05f);
  Lift(seesaw->Position() + Vec3(0, 0.7f));
  float highestCat = 0, highestFox = 0;
  bool wasUpsideDown = false;
  // The highest points and the somersault fall between the ends of the run, so they are gathered
  // while it goes on.
  Run(9, [&] {
    wasUpsideDown |= std::max(std::abs(cat->Object()->Angle()), std::abs(fox->Object()->Angle())) > 150;
    highestCat = std::max(highestCat, cat->Position().y);
    highestFox = std::max(highestFox, fox->Position().y);
  });
  EXPECT_GT(highestCat, seesaw->Position().y + 2.5f);
  EXPECT_GT(highestFox, seesaw->Position().y + 2.5f);
  EXPECT_TRUE(wasUpsideDown);
}

TEST_F(MainRoomToysTest, FerrisWheelTakesWhoIsDroppedOnItWhileAGondolaIsFree) {
  auto* wheel = Place<ToyFerrisWheel>("ferris_wheel");
  const Vec3 middle = wheel->transformToRotate->Position(), gondola = wheel->Seats()[0]->hoverFeedback->Find<Collider2D>()->Bounds().Center();
  // Nobody is taken off between the passes. The last rider is dropped on the same spot as the one
  // before and still has to get a place.
  for (const Vec3& place : {middle, gondola, gondola}) {         // one right after the other
    AnimalBehaviour* rider = Rider();
    Press(rider->touchCollider->Bounds().Center());
    Run(0.05f);
    Move(place);
    Run(0.05f);
    Lift(place);
    Run(0.05f);
    EXPECT_TRUE(rider->toy);
  }
}

TEST_F(MainRoomToysTest, FastFerrisWheelHoldsItsRidersAndMakesThemDizzy) {
  auto* wheel = Place<ToyFerrisWheel>("ferris_wheel");
  ToyBase* seat = wheel->Seats()[0].Get();
  // Short, so that the seat's own time is soon over. The wait further down allows 12 seconds,
  // because the ride may end later than that.
  seat->timeInToy = 2;
  AnimalBehaviour* rider = Rider();
  Drop(seat, rider);
  ASSERT_TRUE(RunUntilIn(seat, ToyState::Equipped));

  const auto onRim = [&](int degrees) { return wheel->transformToRotate->Position() + Quat::FromAngle(float(degrees)) * Vec3(2.2f, 0); };
  Press(onRim(45));                                  // between two gondolas
  // Twelve degrees in 0.02 seconds make 600 a second. Twenty steps lead from 45 to 273 degrees,
  // and the finger lifts at 280.
  for (int degrees = 45; degrees < 280; degrees += 12) {
    Run(0.02f);
    Move(onRim(degrees));
  }
  Lift(onRim(280));
  Run(0.02f);
  EXPECT_GT(wheel->CurrentSpeed(), 100);
  EXPECT_TRUE(wheel->MaxSpeedWasPassed());
  EXPECT_TRUE(RunUntilIn(seat, ToyState::Empty, 12));
  EXPECT_EQ(rider->State(), AnimalState::Dizzy);
  Run(3);
  EXPECT_FALSE(wheel->MaxSpeedWasPassed());
}

TEST_F(MainRoomToysTest, FullFerrisWheelLowersTheBeachMusicOnlyWhileItIsThere) {
  static const bool once = (RegisterSounds(), true);
  ASSERT_TRUE(once);
  // The clips hold 32000 zero samples each and are kept under the music's paths before the
  // controllers are instantiated, so that these find them.
  for (const char* tune : {"garden", "room", "beach", "Christmas/party-xmas"})
    Assets::Keep(typeid(SoundClip), std::string("Audio/Music/") + tune, SoundClip::FromSamples(std::vector<int16_t>(32000), 32000));
  Template("frame/sound_controller").Instantiate();
  Template("frame/music_controller").Instantiate();
  Run(0.1f);
  const AudioSource& beach = *MusicController::MainMusic()->Layer(WorldTypeMusic::Beach).sources.front();
  MusicController::MainMusic()->ResetBeachMusicVolume();
  const float usual = beach.Volume();

  auto* wheel = Place<ToyFerrisWheel>("ferris_wheel");
  // Counting from 1 gives each seat a creature of another type and leaves out the type with the
  // value 0.
  for (size_t i = 0; i < wheel->Seats().size(); ++i) Drop(wheel->Seats()[i].Get(), Add(AnimalTypes(i + 1), 0, -1));
  Run(2);
  EXPECT_LT(beach.Volume(), usual);
  SoundController::instance->FadeOutSFX();           // the room is left for the next one, where the same music goes on
  Run(1);
  // No frame follows, so the wheel has to give the volume back during its own destruction, and
  // exactly.
  wheel->Object()->DestroyNow();
  EXPECT_EQ(beach.Volume(), usual);
}

TEST_F(MainRoomToysTest, PitBallsComeBack) {
  auto* pit = Place<ToyBallPit>("ball_pit");
  BallPitBall* ball = pit->Balls().front().Get();
  // Far outside the pit but at its own depth. After two seconds the ball must still be out there,
  // after four it is back near the middle.
  ball->SetPosition({6, 2, ball->Position().z});
  Run(2);
  EXPECT_GT(ball->Position().x, 3);
  Run(2);
  EXPECT_LT(std::abs(ball->Position().x - pit->Position().x), 2);
}

TEST_F(MainRoomToysTest, BallIsThrownAndStaysAtItsDepth) {
  auto* ball = Template("toys/ball").Instantiate<ToyBall>(nullptr, {0, 0.7f, 0.5f});
  auto finger = std::make_shared<PelTouch>(Pixels({0, 1}), camera);
  ball->OnTouch(finger);
  // The finger covers 0.5 to the right and 0.2 up in 0.02 seconds, about 27 units a second. The
  // ball may leave with 12.2 at most, so the throw has to be limited.
  for (int i = 1; i < 12; ++i) {
    finger->screenPos = Pixels({float(i) * 0.5f, 1 + float(i) * 0.2f});
    Run(0.02f);
  }
  finger->active = false;
  Run(0.02f);
  EXPECT_LE(ball->rb->Velocity().Length(), 12.2f);
  EXPECT_GT(ball->rb->Velocity().x, 5);
  EXPECT_GT(ball->interestTimer, 4);
  Run(3);
  // Part of the push goes into the depth, from which the ball has to return to 0.5. By the end of
  // this run the six seconds have also used up its interest.
  ball->rb->AddImpulse({1, 0, 1});                   // a creature's, from before it
  Run(3);
  EXPECT_EQ(ball->interestTimer, 0);
  EXPECT_NEAR(ball->Position().z, 0.5f, 0.1f);
  EXPECT_LT(ball->Position().y, 1.5f);

  ball->SetPosition({0, 0.7f, 0.5f});
  Press(ball->Position());
  Run(0.05f);
  Lift(ball->Position());
  Run(0.05f);
  EXPECT_GT(ball->rb->Velocity().y, 3) << "a tap lets it hop";
  ASSERT_TRUE(RunUntil(2, [&] { return ball->rb->Velocity().y < -3; }));
  EXPECT_TRUE(RunUntil(1, [&] { return ball->rb->Velocity().y > 1; })) << "it bounces";
}

TEST_F(MainRoomToysTest, AreWrappedTheSameWayAtEachVisit) {
  // Makes a new box for each call and fills in the gift data before any frame runs; the short run
  // then lets the box choose its sprite. The sprite's pointer is returned, so the same level has
  // to give the very same picture and its neighbour another.
  const auto wrapping = [this](int level) {
    auto* box = Template("gifts/gift_box").Instantiate<Giftbox>();
    box->type = GiftboxType::ItemLevel;
    box->giftData = std::make_shared<GiftData>(GiftData{.type = GiftboxType::ItemLevel, .giftIndex = level});
    Run(0.05f);
    return box->boxSprite->sprite.Get();
  };
  for (int level = 0; level < 5; ++level) {
    EXPECT_EQ(wrapping(level), wrapping(level));
    EXPECT_NE(wrapping(level), wrapping(level + 1));
  }
}

}  // namespace
