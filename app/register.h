#pragma once

/// Gives each part of the engine its place in the frame, and ties the kit to the game. Once, before the first scene.
void RegisterEverything();
