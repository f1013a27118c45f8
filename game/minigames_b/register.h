#pragma once

void RegisterMinigamesB();     // coins, the egg shop, paintings; the mini-games to come
