#pragma once
#include <string_view>

// What http.cpp asks before it sends anything.

/// An address of this very machine needs no network.
bool IsOnThisDevice(std::string_view url);
bool CanReach(bool isOnThisDevice);
