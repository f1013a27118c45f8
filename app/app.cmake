# The game itself, and the program that plays it from scripts.
add_library(registered STATIC ${CMAKE_SOURCE_DIR}/app/register.cpp)
target_precompile_headers(registered REUSE_FROM std_headers)
target_link_libraries(registered game)

add_executable(bimblies ${CMAKE_SOURCE_DIR}/app/main.cpp)
target_precompile_headers(bimblies REUSE_FROM std_headers)
target_link_libraries(bimblies registered)

file(GLOB drive_sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/drive/*.cpp)
add_executable(drive ${drive_sources})
target_precompile_headers(drive REUSE_FROM std_headers)
target_link_libraries(drive registered)
if(TARGET content)
  add_dependencies(bimblies content)
  add_dependencies(drive content)
endif()
check_content_with(bimblies)
