/*
 * Names sounds in six scoped enums, one for each area of the game, and describes each enum to
 * Boost.Describe so that its values can be turned into text and back. The enum gives code a
 * checked name, and the description makes that name readable at run time. SoundController looks
 * clips up by such a name within a folder, not by number. Every enum therefore comes as a pair of
 * lists that have to be changed together.
 */
#pragma once
#include "engine/base/describe.h"

// The game's sounds. Each value names a list of clips, of which one is played by chance; the files carry these names.

enum class UISounds { ButtonClick, ButtonExit, ClickAndScroll, Buy, EarnCoin, NotEnough, Pop };
// BOOST_DESCRIBE_ENUM does not read the enum, it only repeats it. A value left out here still
// compiles but has no described name; a name that the enum lacks does not compile.
BOOST_DESCRIBE_ENUM(UISounds, ButtonClick, ButtonExit, ClickAndScroll, Buy, EarnCoin, NotEnough, Pop)

enum class AnimalSounds {
  // Numbers count up from 0 in the order written, so a value put in the middle shifts those after
  // it: one added before AnimalHappy moves that from 2 to 3. Lookup by name does not notice, but a
  // stored number would.
  AnimalConversation, AnimalInLove, AnimalHappy, AnimalPickup, AnimalDrop, AnimalJump, AnimalBirthday, EggCrack, EggHatch, AnimalChewing,
  BabyEating, AnimalThrown, AnimalInBallPit, AnimalPoop, AnimalYaaYY, AnimalOuch, AnimalDropOnBed, AnimalNote, AnimalEggAppear,
  // AnimalFoodEat01 and AnimalFoodEat02 are separate sounds with a clip list each. The choice by
  // chance is made within one list, so the caller decides between the two.
  AnimalEggJump, AnimalSinging, AnimalSleeping, AnimalSigh, AnimalLaugh, AnimalFoodEat01, AnimalFoodEat02, AnimalFoodCleaning,
  AnimalFoodBurp, AnimalFoodCold, AnimalFoodHot, AnimalFoodGross, AnimalFoodSour, AnimalFoodTasty01, AnimalFoodTasty02, BowlKick, RollDown
};
BOOST_DESCRIBE_ENUM(AnimalSounds, AnimalConversation, AnimalInLove, AnimalHappy, AnimalPickup, AnimalDrop, AnimalJump, AnimalBirthday,
                    EggCrack, EggHatch, AnimalChewing, BabyEating, AnimalThrown, AnimalInBallPit, AnimalPoop, AnimalYaaYY, AnimalOuch,
                    AnimalDropOnBed, AnimalNote, AnimalEggAppear, AnimalEggJump, AnimalSinging, AnimalSleeping, AnimalSigh, AnimalLaugh,
                    AnimalFoodEat01, AnimalFoodEat02, AnimalFoodCleaning, AnimalFoodBurp, AnimalFoodCold, AnimalFoodHot, AnimalFoodGross,
                    AnimalFoodSour, AnimalFoodTasty01, AnimalFoodTasty02, BowlKick, RollDown)

enum class InteractionSounds {
  // sound_controller.h declares the enums ahead without an underlying type, which means int.
  // Giving one another type here would clash with that declaration.
  PickUpWetTrash, PickUpPaperTrash, PouringPetFood, PickAnObject, BoxOpen, GiftAppear, HatTakeOff, BoxRattle, CoinPickUp, BoxDrop
};
BOOST_DESCRIBE_ENUM(InteractionSounds, PickUpWetTrash, PickUpPaperTrash, PouringPetFood, PickAnObject, BoxOpen, GiftAppear, HatTakeOff,
                    BoxRattle, CoinPickUp, BoxDrop)

enum class MainRoomToysSounds {
  // A name is also the key of its clip list, so renaming a value means renaming its entry in the
  // sound data. Otherwise ClipsOf logs an error and nothing is heard.
  TrampolineHit, CannonShoot, TreadmillTurnOn, TreadmillPreLoop, TreadmillBreakdown, TreadmillRun, TreadmillShake, RockingHorseBack,
  RockingHorseForth, BallHit, Plane, SkateboardRide, SkateboardJump, SeesawSwings, SqueakyToy, MachineApprove, MachineNegative,
  MachineClick, MachineWorking, BallPitWalk, ToySwingLeft, ToySwingRight, ToyTunnel, ToyCarousel, ToySlideRoll, PortalOpen, PortalIdle,
  PortalBoxUp, PortalBoxDown, DemaskingMachine, RoomDoorLocked, RoomDoorUnlock, RoomDoorIdleUnlocked, SlideDown
};
BOOST_DESCRIBE_ENUM(MainRoomToysSounds, TrampolineHit, CannonShoot, TreadmillTurnOn, TreadmillPreLoop, TreadmillBreakdown, TreadmillRun,
                    TreadmillShake, RockingHorseBack, RockingHorseForth, BallHit, Plane, SkateboardRide, SkateboardJump, SeesawSwings,
                    SqueakyToy, MachineApprove, MachineNegative, MachineClick, MachineWorking, BallPitWalk, ToySwingLeft, ToySwingRight,
                    ToyTunnel, ToyCarousel, ToySlideRoll, PortalOpen, PortalIdle, PortalBoxUp, PortalBoxDown, DemaskingMachine,
                    RoomDoorLocked, RoomDoorUnlock, RoomDoorIdleUnlocked, SlideDown)

enum class SecondRoomToysSounds {
  // Pairs such as OvenOpen and OvenClose are independent: starting one does not stop the other. A
  // sound that should end early has to be stopped through the source that Play returned.
  OctopusJump, VacuumCleanerON, VacuumCleanerActive, KitchenCooking, KitchenLidOpen, KitchenLidClose, KitchenLidOpenSmoke,
  KitchenTurnActive, KitchenTurnInactive, OvenOpen, OvenClose, CabinetLeftOpen, CabinetLeftClose, CabinetRightOpen, CabinetRightClose,
  SmoothieMakerButton, SmoothieMakerBlending, SmoothieMakerFilling, WashingMachineOpen, WashingMachineClose, WashingMachineStart,
  WashingMachineComplete, WashingMachineAddClothes, WashingMachineWorking, WashingMachineWorkingIntense, MermaidBedOpen, ToiletOpen,
  ToiletClose, ToiletNewspaper, ToiletFlush, BathSplashIn, BathSplashOut, BathShower, BathBubbles, BathSplashes, ClothesBasketAppear,
  ClothesBasketDisappear, ClothesBasketEmptying, SmoothieMakerFruitAppear, SmoothieMakerFruitPlaced, SmoothieMakerDrink, TeaTableDrink,
  TeaTablePutDownCup, TeaTablePickUpCup, TeaTablePotJump
};
BOOST_DESCRIBE_ENUM(SecondRoomToysSounds, OctopusJump, VacuumCleanerON, VacuumCleanerActive, KitchenCooking, KitchenLidOpen,
                    KitchenLidClose, KitchenLidOpenSmoke, KitchenTurnActive, KitchenTurnInactive, OvenOpen, OvenClose, CabinetLeftOpen,
                    CabinetLeftClose, CabinetRightOpen, CabinetRightClose, SmoothieMakerButton, SmoothieMakerBlending,
                    SmoothieMakerFilling, WashingMachineOpen, WashingMachineClose, WashingMachineStart, WashingMachineComplete,
                    WashingMachineAddClothes, WashingMachineWorking, WashingMachineWorkingIntense, MermaidBedOpen, ToiletOpen,
                    ToiletClose, ToiletNewspaper, ToiletFlush, BathSplashIn, BathSplashOut, BathShower, BathBubbles, BathSplashes,
                    ClothesBasketAppear, ClothesBasketDisappear, ClothesBasketEmptying, SmoothieMakerFruitAppear,
                    SmoothieMakerFruitPlaced, SmoothieMakerDrink, TeaTableDrink, TeaTablePutDownCup, TeaTablePickUpCup, TeaTablePotJump)

enum class MinigameSounds {
  // Loop in a name such as DrawLoop has no effect by itself; a sound repeats only when
  // SoundOptions::loop is set.
  JumpPlatform, WoodBoardhit, BasketBallWin, BasketBallNet, BasketballHitRim, JumperWin, JumperFallDown, DecorateRemoveItem, DrawLoop,
  EraseLoop, PaintBucket, GroundBreak, JumperTrampoline, JumperRocketStart, JumperRocketEnd, JumperRocketEngine, BasketballReferee,
  BasketbalCheerleaderThrow, BasketballCheerleaderIdle, BasketballCheer
};
// Spellings such as WoodBoardhit and BasketbalCheerleaderThrow must match the enum letter for
// letter, so correct them in both lists and in the sound data or not at all.
BOOST_DESCRIBE_ENUM(MinigameSounds, JumpPlatform, WoodBoardhit, BasketBallWin, BasketBallNet, BasketballHitRim, JumperWin, JumperFallDown,
                    DecorateRemoveItem, DrawLoop, EraseLoop, PaintBucket, GroundBreak, JumperTrampoline, JumperRocketStart,
                    JumperRocketEnd, JumperRocketEngine, BasketballReferee, BasketbalCheerleaderThrow, BasketballCheerleaderIdle,
                    BasketballCheer)
