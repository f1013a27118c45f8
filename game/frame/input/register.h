#pragma once

void RegisterTouch();          // what is touched, moved and timed: the classes of input, toys and motion
