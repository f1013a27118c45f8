/*
 * Lets the pot of a shared tea table hop while creatures sit at it, and seats creatures that are
 * let go above it. OnAnimalSit passes the news to the seats and starts a single routine, which
 * recounts the occupied seats each round and ends by itself once there are none. A touch makes the
 * pot hop as well, apart from that routine.
 */
#include "game/toys/toys/toy_tea_table.h"
#include <cfloat>
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/audio/second_room_toys_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/toys/toys/tea_table_seat.h"

namespace {
constexpr float BURST_TIME = 0.15f;            // seconds before each hop
constexpr Vec2 PAUSE{3, 5};                    // after it
}  // namespace

int ToyTeaTable::OcuppiedSeats() const {
  return int(std::ranges::count_if(tableSeats, [](const Ref<TeaTableSeat>& seat) { return bool(seat->animal); }));
}

void ToyTeaTable::OnAnimalSit() {
  for (const Ref<TeaTableSeat>& seat : tableSeats) seat->OnOtherAnimalJoin();
  if (!teapotAnimRoutine.IsRunning()) teapotAnimRoutine = StartRoutine(HopWhileSomebodySits());
}

void ToyTeaTable::AnimalReleased(AnimalBehaviour* creature, SceneObject* /*place*/) {
  const auto distance = [&](const Ref<TeaTableSeat>& seat) {
    // A taken seat counts as FLT_MAX away, so a free one wins; only x is compared. The table needs
    // at least one seat, because the result is dereferenced.
    return seat->state == ToyState::Empty ? std::abs(seat->toySnapPosition->Position().x - creature->Position().x) : FLT_MAX;
  };
  (*std::ranges::min_element(tableSeats, {}, distance))->EquipToy(creature, false);
}

void ToyTeaTable::OnTouchEnd() {
  UnlockableItem::OnTouchEnd();
  Hop();
}

void ToyTeaTable::Hop() {
  table->Animations().Set(0, "jump", false);
  table->Animations().Queue(0, "idle", true);
  SoundController::PlaySecondRoomToySound(SecondRoomToysSounds::TeaTablePotJump,
                                          {.volume = 0.5f, .spatial = true, .x = Position().x, .evenDuringTransition = true});
}

Routine ToyTeaTable::HopWhileSomebodySits() {
  teapotParticlesContinous->Play();
  // Seats are counted once a round of 3.15 to 5.15 seconds, so the continuous particles outlast
  // the last creature by up to that long.
  while (OcuppiedSeats() > 0) {
    teapotParticlesBurst->Play();
    co_await Seconds(BURST_TIME);
    Hop();
    co_await Seconds(Random::Range(PAUSE.x, PAUSE.y));
  }
  teapotParticlesContinous->Stop();
}

REGISTER_COMPONENT(ToyTeaTable)
