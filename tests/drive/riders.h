#pragma once
#include <string>

/// Clears the stage and shows a toy three times: with the rabbit, whose ears are tall, the elephant, which is wide, and the
/// sheep riding it. What went wrong, or "".
std::string ShowRiders(const std::string& toyTemplate);

/// Clears the stage and shows every creature, bed, toy and gift together.
std::string ShowGallery();

/// Clears the stage of a room and shows every creature in what it wears. Returns "".
std::string ShowDressed();
