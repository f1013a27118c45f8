/*
 * Adds the toys, displays, gift boxes and their helpers to the class registry, all in one call.
 * The types are passed as template arguments, so each needs an include that declares it. A
 * misspelt name stops the build, but a class left out of the lists goes unnoticed by the compiler.
 */
#include "game/toys/register.h"
#include "engine/render/line_renderer.h"
#include "game/frame/motion/scale_by_z.h"
#include "game/frame/toys/cool_down_timer.h"
#include "game/frame/toys/register_toys.h"
#include "game/frame/toys/timer.h"
#include "game/toys/birthday_controller.h"
#include "game/toys/christmas_event_controller.h"
#include "game/toys/collectable_stars_controller.h"
#include "game/toys/demasking_machine.h"
#include "game/toys/gifts_manager.h"
#include "game/toys/hover_feedback_controller.h"
#include "game/toys/items_display_main_room.h"
#include "game/toys/items_display_second_room.h"
#include "game/toys/machine.h"
#include "game/toys/no_ads_gift_box.h"
#include "game/toys/portal_controller.h"
#include "game/toys/stars_bar.h"
#include "game/toys/swinging_toy.h"
#include "game/toys/teleport_tutorial.h"
#include "game/toys/toy_ball.h"
#include "game/toys/toy_bathtub.h"
#include "game/toys/toy_christmas_tree.h"
#include "game/toys/toy_easel.h"
#include "game/toys/toy_vacuum.h"
#include "game/toys/trophies.h"

void RegisterToys() {
  ClassRegistry::Add<ItemsDisplayMainRoom, ItemsDisplaySecondRoom, GiftsManager, Giftbox, NoAdsGiftBox>();
  ClassRegistry::Add<Trophies, BirthdayController, ChristmasEventController, TeleportTutorial>();
  // A new toy or display needs two changes here: its include above and its name in one of these
  // lists.
  ClassRegistry::Add<StarsBar, CollectableStarsController, PortalController>();
  ClassRegistry::Add<HoverFeedback, HoverFeedbackController, Timer, CoolDownTimer>();
  ClassRegistry::Add<SwingingToy, Machine, DemaskingMachine, ToyBall, ToyBathtub, ToyChristmasTree, ToyEasel, ToyVacuum>();
}
