# The game itself, and the program that plays it from scripts.
add_library(registered STATIC ${CMAKE_SOURCE_DIR}/app/register.cpp ${CMAKE_SOURCE_DIR}/app/tables.cpp)
target_precompile_headers(registered REUSE_FROM std_headers)
target_link_libraries(registered game)

add_executable(bimblies ${CMAKE_SOURCE_DIR}/app/main.cpp)
target_precompile_headers(bimblies REUSE_FROM std_headers)
target_link_libraries(bimblies registered)
link_whole(bimblies)

file(GLOB drive_sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/drive/*.cpp)
list(REMOVE_ITEM drive_sources ${CMAKE_SOURCE_DIR}/tests/drive/drive.cpp)
add_library(player STATIC ${drive_sources})
target_precompile_headers(player REUSE_FROM std_headers)
target_link_libraries(player registered sound_parts)
add_executable(drive ${CMAKE_SOURCE_DIR}/tests/drive/drive.cpp)
target_precompile_headers(drive REUSE_FROM std_headers)
target_link_libraries(drive player)
link_whole(drive)

file(GLOB bench_sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/bench/*.cpp)
add_executable(bench ${bench_sources})
target_precompile_headers(bench REUSE_FROM std_headers)
target_link_libraries(bench player)
link_whole(bench)

# How a child's first month unfolds.
file(GLOB month_sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/month/*.cpp)
add_executable(month ${month_sources})
target_precompile_headers(month REUSE_FROM std_headers)
target_link_libraries(month player)
link_whole(month)
foreach(program month bimblies drive)
  add_dependencies(${program} content)
endforeach()

# Looks up whatever content names, at every build: that takes less than a fifth of a second.
add_custom_target(checked_content ALL COMMAND bimblies --check-content content
  WORKING_DIRECTORY ${CMAKE_BINARY_DIR} VERBATIM COMMENT "Looking up what content names")      # there, a file is called as its source
add_dependencies(checked_content content)
add_test(NAME slips COMMAND ${CMAKE_SOURCE_DIR}/tests/slips.sh $<TARGET_FILE:bimblies> $<TARGET_FILE:drive> ${CMAKE_BINARY_DIR}/content)

# What the running game must do: each script is a test.
file(GLOB checks CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/drive/checks/*.txt)
foreach(script ${checks})
  get_filename_component(name ${script} NAME_WE)
  add_test(NAME play_${name} COMMAND drive ${script} WORKING_DIRECTORY ${CMAKE_BINARY_DIR})
  set_tests_properties(play_${name} PROPERTIES TIMEOUT 900)
endforeach()
file(GLOB rates CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/drive/rates/*.txt)
foreach(script ${rates})
  get_filename_component(name ${script} NAME_WE)
  add_test(NAME rates_${name} COMMAND ${CMAKE_COMMAND} -DDRIVE=$<TARGET_FILE:drive> -DSCRIPT=${script} -P ${CMAKE_SOURCE_DIR}/tests/drive/rates.cmake
    WORKING_DIRECTORY ${CMAKE_BINARY_DIR})
  set_tests_properties(rates_${name} PROPERTIES TIMEOUT 300)
endforeach()
file(MAKE_DIRECTORY ${CMAKE_BINARY_DIR}/same_picture)
add_test(NAME play_same_picture COMMAND ${CMAKE_COMMAND} -DDRIVE=$<TARGET_FILE:drive> -P ${CMAKE_SOURCE_DIR}/tests/drive/same_picture.cmake
  WORKING_DIRECTORY ${CMAKE_BINARY_DIR}/same_picture)
foreach(child wins never killed)
  add_test(NAME month_${child} COMMAND month ${child})
  set_tests_properties(month_${child} PROPERTIES TIMEOUT 1800)
endforeach()
