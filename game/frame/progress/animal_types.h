#pragma once
#include "engine/base/describe.h"

// The names of these values are save keys, skin names and file names: they are never changed.

enum class AnimalTypes {
  None, StrawberryCat, AppleBear, LemonRabbit, BlueberryMouse, OrangeFox, CherryPanda, KiwiKoala, GrapeDog, BananaCat, PeachMouse, MangoPig,
  CoconutBear, RaspberrySheep, PlumFox, PomegranadeElephant, PineappleDog, WatermelonPig, PearKoala, BlackberrySheep, FigElephant, MelonPanda,
  PapayaRabbit
};
BOOST_DESCRIBE_ENUM(AnimalTypes, None, StrawberryCat, AppleBear, LemonRabbit, BlueberryMouse, OrangeFox, CherryPanda, KiwiKoala, GrapeDog,
                    BananaCat, PeachMouse, MangoPig, CoconutBear, RaspberrySheep, PlumFox, PomegranadeElephant, PineappleDog, WatermelonPig,
                    PearKoala, BlackberrySheep, FigElephant, MelonPanda, PapayaRabbit)
constexpr int ANIMAL_TYPE_COUNT = 22;        // without None

enum class AnimalLifeTypes { None = -1, Egg, Newborn, Baby, Adult };
BOOST_DESCRIBE_ENUM(AnimalLifeTypes, None, Egg, Newborn, Baby, Adult)

enum class AnimalState {
  None, Walking, Running, Waiting, Dragging, GetBackUp, Talking, InToy, Eating, InPod, Sleeping, PhysicsTakeOver, MidAir, ShowAffection, Pooping,
  InBed, WaitingForFood, StopForFood, Dizzy, Teleported, Hungry
};
BOOST_DESCRIBE_ENUM(AnimalState, None, Walking, Running, Waiting, Dragging, GetBackUp, Talking, InToy, Eating, InPod, Sleeping, PhysicsTakeOver,
                    MidAir, ShowAffection, Pooping, InBed, WaitingForFood, StopForFood, Dizzy, Teleported, Hungry)

/// How a creature last arrived. Toys and beds refuse one that was thrown.
enum class InteractionTypes { None, StrongSwipe, Drop };
BOOST_DESCRIBE_ENUM(InteractionTypes, None, StrongSwipe, Drop)

enum class ClothType { Bow, Clipper, Dress, Glasses, Hat, Pants, Shirt, Shoes, Skirt, Jacket, TankShirt, Tiara, Bow2 };
BOOST_DESCRIBE_ENUM(ClothType, Bow, Clipper, Dress, Glasses, Hat, Pants, Shirt, Shoes, Skirt, Jacket, TankShirt, Tiara, Bow2)

enum class ClothStyleType { Boy, Girl, Neutral };
BOOST_DESCRIBE_ENUM(ClothStyleType, Boy, Girl, Neutral)

enum class MakeUpType { Eyelids, Eyelash, Blush, Facepaint };
BOOST_DESCRIBE_ENUM(MakeUpType, Eyelids, Eyelash, Blush, Facepaint)
