#pragma once

/// Makes every component class of the engine, the kit and the game known to scene files, and gives each part of the
/// engine its place in the frame. Once, before the first scene.
void RegisterEverything();
