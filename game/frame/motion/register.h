#pragma once

void RegisterMotion();         // what moves, pulses, blinks or ends by itself
