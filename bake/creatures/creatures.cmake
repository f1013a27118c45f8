# Creatures, eggs and newborns out of animal and fruit templates.
add_library(creature_art STATIC bake/creatures/expand.cpp)
