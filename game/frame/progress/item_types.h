#pragma once
#include "engine/base/describe.h"

// The names and values of these stand in saves: they are never changed.

/// What the main room is furnished with by the jumper's levels.
BOOST_DEFINE_ENUM_CLASS(UnlockableItemType, Bed1, Trampoline, RockingDuck, Cannon, BallPit, Castle, Bed2, Skate, Bed3, Treadmill,
                        Microphone, Car, Slide, Bed4, Drums, FerrisWheel, Bed5, Ball, Seesaw, DemaskingMachine)

/// What the second room is furnished with by the merge game's levels.
BOOST_DEFINE_ENUM_CLASS(SecondRoomUnlockableItemType, VacuumCleaner, Octopus, TeaTable, SmoothieMaker, WashingMachine, Toilet, Bath)

/// What comes once the player has enough grown creatures.
BOOST_DEFINE_ENUM_CLASS(ToyUnlockedByAnimalType, WardrobeUnlocked, MakeUpUnlocked, MatchingMachine)

/// What comes by events of its own.
BOOST_DEFINE_ENUM_CLASS(SpecialUnlockableItems, DemaskingMachine, PortalToy, ChristmasTree, MermaidBed, KitchenDoor, Kitchen, Easel)

BOOST_DEFINE_ENUM_CLASS(GiftboxType, Coins, ItemLevel, MatchingMachine, ClothesRack, Wardrobe, MakeUpMirror, Kitchen)
