pkg_check_modules(VORBIS REQUIRED IMPORTED_TARGET vorbisenc vorbis ogg)
file(GLOB sound_sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/bake/sounds/*.cpp)
list(REMOVE_ITEM sound_sources ${CMAKE_SOURCE_DIR}/bake/sounds/main.cpp)
add_library(sound_parts STATIC ${sound_sources})
target_precompile_headers(sound_parts REUSE_FROM std_headers)
target_link_libraries(sound_parts PUBLIC bake_parts PkgConfig::VORBIS)
add_executable(bake_sounds ${CMAKE_SOURCE_DIR}/bake/sounds/main.cpp)
target_link_libraries(bake_sounds sound_parts)

add_custom_target(content_sounds
  COMMAND bake_sounds content/sounds ${CMAKE_BINARY_DIR}/content
  WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} COMMENT "Baking what changed in the sounds" VERBATIM)
add_dependencies(content content_sounds)

target_link_libraries(test_bake_sounds sound_parts)
