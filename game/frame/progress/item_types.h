#pragma once
#include "engine/base/describe.h"

// The names and values of these stand in saves: they are never changed.

/// What the main room is furnished with by the jumper's levels.
enum class UnlockableItemType {
  Bed1, Trampoline, RockingDuck, Cannon, BallPit, Castle, Bed2, Skate, Bed3, Treadmill, Microphone, Car, Slide, Bed4, Drums, FerrisWheel, Bed5,
  Ball, Seesaw, DemaskingMachine
};
BOOST_DESCRIBE_ENUM(UnlockableItemType, Bed1, Trampoline, RockingDuck, Cannon, BallPit, Castle, Bed2, Skate, Bed3, Treadmill, Microphone, Car,
                    Slide, Bed4, Drums, FerrisWheel, Bed5, Ball, Seesaw, DemaskingMachine)

/// What the second room is furnished with by the merge game's levels.
enum class SecondRoomUnlockableItemType { VacuumCleaner, Octopus, TeaTable, SmoothieMaker, WashingMachine, Toilet, Bath };
BOOST_DESCRIBE_ENUM(SecondRoomUnlockableItemType, VacuumCleaner, Octopus, TeaTable, SmoothieMaker, WashingMachine, Toilet, Bath)

/// What comes once the player has enough grown creatures.
enum class ToyUnlockedByAnimalType { WardrobeUnlocked, MakeUpUnlocked, MatchingMachine };
BOOST_DESCRIBE_ENUM(ToyUnlockedByAnimalType, WardrobeUnlocked, MakeUpUnlocked, MatchingMachine)

/// What comes by events of its own.
enum class SpecialUnlockableItems { DemaskingMachine, PortalToy, ChristmasTree, MermaidBed, KitchenDoor, Kitchen, Easel };
BOOST_DESCRIBE_ENUM(SpecialUnlockableItems, DemaskingMachine, PortalToy, ChristmasTree, MermaidBed, KitchenDoor, Kitchen, Easel)

enum class GiftboxType { Coins, ItemLevel, MatchingMachine, ClothesRack, Wardrobe, MakeUpMirror, Kitchen };
BOOST_DESCRIBE_ENUM(GiftboxType, Coins, ItemLevel, MatchingMachine, ClothesRack, Wardrobe, MakeUpMirror, Kitchen)
