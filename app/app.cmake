# The game itself, and the program that plays it from scripts.
add_library(registered STATIC ${CMAKE_SOURCE_DIR}/app/register.cpp)
target_precompile_headers(registered REUSE_FROM std_headers)
target_link_libraries(registered game)

add_executable(bimblies ${CMAKE_SOURCE_DIR}/app/main.cpp)
target_precompile_headers(bimblies REUSE_FROM std_headers)
target_link_libraries(bimblies registered)

file(GLOB drive_sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/drive/*.cpp)
list(REMOVE_ITEM drive_sources ${CMAKE_SOURCE_DIR}/tests/drive/drive.cpp)
add_library(player STATIC ${drive_sources})
target_precompile_headers(player REUSE_FROM std_headers)
target_link_libraries(player registered sound_parts)
add_executable(drive ${CMAKE_SOURCE_DIR}/tests/drive/drive.cpp)
target_precompile_headers(drive REUSE_FROM std_headers)
target_link_libraries(drive player)

file(GLOB bench_sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/bench/*.cpp)
add_executable(bench ${bench_sources})
target_precompile_headers(bench REUSE_FROM std_headers)
target_link_libraries(bench player)
if(TARGET content)
  add_dependencies(bimblies content)
  add_dependencies(drive content)
endif()
check_content_with(bimblies)

# What the running game must do: each script is a test.
file(GLOB checks CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/drive/checks/*.txt)
foreach(script ${checks})
  get_filename_component(name ${script} NAME_WE)
  add_test(NAME play_${name} COMMAND drive ${script} WORKING_DIRECTORY ${CMAKE_BINARY_DIR})
  set_tests_properties(play_${name} PROPERTIES TIMEOUT 900)
endforeach()
file(MAKE_DIRECTORY ${CMAKE_BINARY_DIR}/same_picture)
add_test(NAME play_same_picture COMMAND ${CMAKE_COMMAND} -DDRIVE=$<TARGET_FILE:drive> -P ${CMAKE_SOURCE_DIR}/tests/drive/same_picture.cmake
  WORKING_DIRECTORY ${CMAKE_BINARY_DIR}/same_picture)
