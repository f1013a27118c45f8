# Creatures, eggs and newborns out of animal and fruit templates.
add_library(creature_art STATIC bake/creatures/expand.cpp)
add_executable(bake_creatures bake/creatures/write_creatures.cpp)
target_link_libraries(bake_creatures creature_art)
