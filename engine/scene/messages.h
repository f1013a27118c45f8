#pragma once
#include <string>

/// Lets messages from outside (`SendByName`) call this described operation of the object with that name. Who tells a plugin where to
/// answer says so here, too; all other messages are dropped.
void AcceptMessages(const std::string& object, const std::string& operation);
