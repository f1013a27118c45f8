#pragma once

void RegisterCreatures();      // the component classes below this folder
