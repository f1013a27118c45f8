#pragma once
#include "game/frame/audio/sound_group.h"

/// The toys and machines of the second room.
SOUND_GROUP(SecondRoomToysSounds, second_room,
  OctopusJump, VacuumCleanerON, VacuumCleanerActive, KitchenCooking, KitchenLidOpen, KitchenLidClose, KitchenLidOpenSmoke,
  KitchenTurnActive, KitchenTurnInactive, OvenOpen, OvenClose, CabinetLeftOpen, CabinetLeftClose, CabinetRightOpen,
  CabinetRightClose, SmoothieMakerButton, SmoothieMakerBlending, SmoothieMakerFilling, WashingMachineOpen, WashingMachineClose,
  WashingMachineStart, WashingMachineComplete, WashingMachineAddClothes, WashingMachineWorking, WashingMachineWorkingIntense,
  MermaidBedOpen, ToiletOpen, ToiletClose, ToiletNewspaper, ToiletFlush, BathSplashIn, BathSplashOut, BathShower, BathBubbles,
  BathSplashes, ClothesBasketAppear, ClothesBasketDisappear, ClothesBasketEmptying, SmoothieMakerFruitAppear,
  SmoothieMakerFruitPlaced, SmoothieMakerDrink, TeaTableDrink, TeaTablePutDownCup, TeaTablePickUpCup, TeaTablePotJump,
  BathWater)
