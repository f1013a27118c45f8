#pragma once

void RegisterToys();           // what rooms are furnished with, and the gift boxes in which it comes
