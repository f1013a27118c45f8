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

# The baker knows no game class. PROGRAM does: with `--check-content DIR` it names what is wrong in scenes and templates,
# as "file:line: cause", and fails. Called by app/, it checks again when the program or a scene has changed.
function(check_content_with PROGRAM)
  file(GLOB_RECURSE scenes CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/content/scenes/*.json ${CMAKE_SOURCE_DIR}/content/resources/*.json)
  add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/content_checked
    COMMAND ${PROGRAM} --check-content content
    COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/content_checked
    DEPENDS ${PROGRAM} ${scenes} content
    WORKING_DIRECTORY ${CMAKE_BINARY_DIR} VERBATIM COMMENT "Checking scenes")   # there, a file's name is that of its source
  add_custom_target(checked_content ALL DEPENDS ${CMAKE_BINARY_DIR}/content_checked)
endfunction()
