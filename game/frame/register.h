#pragma once

void RegisterFrame();      // component classes of game/frame
