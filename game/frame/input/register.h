#pragma once

void RegisterTouch();          // fingers, what they touch, and the camera that they move
