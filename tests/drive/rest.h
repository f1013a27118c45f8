#pragma once
#include <set>
#include <string>

/// What must hold whenever the game has come to rest: a table of rules, in rest.cpp. Says what breaks them now, as "rule: thing".
/// On its way to somewhere a thing may break any of them. It is a fault only if it goes on doing so while nobody touches anything.
std::set<std::string> FindUnrest();
