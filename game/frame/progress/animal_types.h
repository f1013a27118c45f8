#pragma once
#include "engine/base/describe.h"

// The names of these values are save keys, skin names and file names: they are never changed.

BOOST_DEFINE_ENUM_CLASS(AnimalTypes, None, StrawberryCat, AppleBear, LemonRabbit, BlueberryMouse, OrangeFox, CherryPanda, KiwiKoala,
                        GrapeDog, BananaCat, PeachMouse, MangoPig, CoconutBear, RaspberrySheep, PlumFox, PomegranadeElephant, PineappleDog,
                        WatermelonPig, PearKoala, BlackberrySheep, FigElephant, MelonPanda, PapayaRabbit)
constexpr int ANIMAL_TYPE_COUNT = int(boost::mp11::mp_size<boost::describe::describe_enumerators<AnimalTypes>>()) - 1;        // without None

enum class AnimalLifeTypes { None = -1, Egg, Newborn, Baby, Adult };
BOOST_DESCRIBE_ENUM(AnimalLifeTypes, None, Egg, Newborn, Baby, Adult)

BOOST_DEFINE_ENUM_CLASS(AnimalState, None, Walking, Running, Waiting, Dragging, GetBackUp, Talking, InToy, Eating, InPod, Sleeping,
                        PhysicsTakeOver, MidAir, ShowAffection, Pooping, InBed, WaitingForFood, StopForFood, Dizzy, Teleported, Hungry)

/// How a creature last arrived. Toys and beds refuse one that was thrown.
BOOST_DEFINE_ENUM_CLASS(InteractionTypes, None, StrongSwipe, Drop)

BOOST_DEFINE_ENUM_CLASS(ClothType, Bow, Clipper, Dress, Glasses, Hat, Pants, Shirt, Shoes, Skirt, Jacket, TankShirt, Tiara, Bow2)

BOOST_DEFINE_ENUM_CLASS(ClothStyleType, Boy, Girl, Neutral)

BOOST_DEFINE_ENUM_CLASS(MakeUpType, Eyelids, Eyelash, Blush, Facepaint)
