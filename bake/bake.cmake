# Turns content/ into what the game loads, in the build folder's content/. Whoever needs it depends on `content`.
include(${CMAKE_SOURCE_DIR}/bake/creatures/creatures.cmake)

file(GLOB bake_sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/bake/*.cpp)
list(FILTER bake_sources EXCLUDE REGEX "/(main|write_drawings|std_headers|sanitizer_rules).cpp$")
add_library(bake_parts STATIC ${bake_sources})
target_precompile_headers(bake_parts REUSE_FROM std_headers)
target_link_libraries(bake_parts PUBLIC engine_data creature_art PkgConfig::RSVG)
add_executable(bake ${CMAKE_SOURCE_DIR}/bake/main.cpp)
target_link_libraries(bake bake_parts)
add_executable(bake_drawings ${CMAKE_SOURCE_DIR}/bake/write_drawings.cpp)
target_link_libraries(bake_drawings bake_parts)

# Runs at every build: it finds out by itself, within milliseconds, what has changed. What is damaged stops the build.
add_custom_target(content ALL
  COMMAND bake content ${CMAKE_BINARY_DIR}/content
  WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} COMMENT "Baking what changed in content" VERBATIM)
include(${CMAKE_SOURCE_DIR}/bake/sounds/sounds.cmake)

set_property(TARGET test_bake PROPERTY LINK_LIBRARIES bake_parts GTest::gtest_main)     # nothing of the game
