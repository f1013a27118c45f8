/*
 * Puts animals into the pods of machines and takes them out again, changing both sides at once:
 * the pod's pointer to its animal, and the animal itself, which is told that it has gone in or
 * come out.
 */
#include "game/creatures/adult/animal_behaviour.h"
#include "game/toys/machines/demasking_machine.h"
#include "game/toys/machines/machine.h"

namespace {
void Give(MachinePod& pod, AnimalBehaviour* animal) {
  pod.Animal = animal;
  animal->PutInsidePod(pod);
}
bool TakeOut(MachinePod& pod, const AnimalBehaviour* animal) {
  // An animal that is null or sits elsewhere changes nothing, so Machine can offer it to each pod
  // in turn.
  if (!animal || pod.Animal != animal) return false;
  pod.Animal->RemovedFromPod();
  pod.Animal = nullptr;
  return true;
}
}  // namespace

bool Machine::TryPutAnimalInPod(AnimalBehaviour* animal, int podIndex) {
  if (podIndex < 0 || size_t(podIndex) >= pods.size() || pods[size_t(podIndex)].Animal) return false;
  Give(pods[size_t(podIndex)], animal);
  return true;
}

void Machine::TryForceRemove(AnimalBehaviour* animal) {
  for (MachinePod& pod : pods) TakeOut(pod, animal);
}

void DemaskingMachine::PutAnimalInPod(AnimalBehaviour* animal) {
  if (!IsPodOcupied() && animal->DoesMaskExist()) Give(pod, animal);
}

void DemaskingMachine::TryForceRemove(AnimalBehaviour* animal) { TakeOut(pod, animal); }
