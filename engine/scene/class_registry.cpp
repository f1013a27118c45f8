/*
 * Maps class names to their ComponentType: registering functions queue up through AddLater and run
 * at the next Find, and both containers come into being at first use, whatever order the .cpp
 * files start in.
 */
#include "engine/scene/class_registry.h"
#include <map>
#include <utility>

namespace {
std::map<std::string_view, const ComponentType*>& Classes() {
  static std::map<std::string_view, const ComponentType*> classes;
  return classes;
}

std::vector<void (*)()>& Waiting() {
  static std::vector<void (*)()> waiting;
  return waiting;
}

void AddWaiting() {
  // Taking the list out first lets a running function queue another, which then waits for the next
  // Find.
  for (void (*add)() : std::exchange(Waiting(), {})) add();
}
}  // namespace

void ComponentType::AddField(const Field& field) { fields.push_back(field); }
void ComponentType::AddOperation(const Operation& operation) { operations.push_back(operation); }

void ClassRegistry::Add(const ComponentType& type) { Classes()[type.name] = &type; }

bool ClassRegistry::AddLater(void (*add)()) {
  Waiting().push_back(add);
  return true;
}

const ComponentType* ClassRegistry::Find(std::string_view name) {
  AddWaiting();
  auto found = Classes().find(name);
  return found == Classes().end() ? nullptr : found->second;
}
