# How test programs are made.

add_library(precompiled-tests STATIC ${PROJECT_BINARY_DIR}/empty.cpp)
target_link_libraries(precompiled-tests PRIVATE libraries GTest::gmock)
target_compile_options(precompiled-tests PRIVATE -O0)
target_precompile_headers(precompiled-tests PRIVATE ${common_headers} <gmock/gmock.h> <gtest/gtest.h>)

# suite(NAME FOLDERS ... [EXCEPT ...] USES ...): a test program. Each of its tests runs in a process of its own.
# The tests themselves are never optimised: that takes far longer than it saves.
add_custom_target(tests)
add_library(test-main OBJECT tests/support/main.cpp)
target_link_libraries(test-main PRIVATE libraries GTest::gmock)
target_compile_options(test-main PRIVATE -O0)
target_precompile_headers(test-main REUSE_FROM precompiled-tests)
function(suite name)
  cmake_parse_arguments(ARG "" "" "FOLDERS;EXCEPT;USES" ${ARGN})
  units_of(units FOLDERS ${ARG_FOLDERS} EXCEPT ${ARG_EXCEPT})
  add_executable(${name} EXCLUDE_FROM_ALL ${units})
  target_include_directories(${name} PRIVATE tests)
  target_compile_options(${name} PRIVATE -O0)
  target_link_options(${name} PRIVATE -no-pie) # or each process would first relocate a million notes of the sanitizers
  target_link_libraries(${name} PRIVATE test-main test-support ${ARG_USES})
  target_precompile_headers(${name} REUSE_FROM precompiled-tests)
  gtest_discover_tests(${name} DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60 NO_PRETTY_VALUES)
  add_dependencies(tests ${name})
  if(ARG_USES MATCHES "game|server") # its tests may start the server's program
    add_dependencies(${name} quillmoor-server)
  endif()
  set_property(GLOBAL APPEND PROPERTY tested_folders ${ARG_FOLDERS})
endfunction()

# suites_below(FOLDER [EXCEPT ...] USES ...): a test program for each subfolder that has none yet, named after it.
function(suites_below parent)
  cmake_parse_arguments(ARG "" "" "EXCEPT;USES" ${ARGN})
  get_property(tested GLOBAL PROPERTY tested_folders)
  sources_in(folders FOLDERS ${parent} EXCEPT ${tested} ${ARG_EXCEPT})
  list(TRANSFORM folders REPLACE "^(${parent}/[^/]+)/.*" "\\1")
  list(REMOVE_DUPLICATES folders)
  foreach(folder ${folders})
    if(folder MATCHES "\\.cpp$")
      message(FATAL_ERROR "${folder} belongs to no test program: move it into a folder.")
    endif()
    cmake_path(GET folder FILENAME name)
    string(TOLOWER ${name} name)
    suite(${name}-tests FOLDERS ${folder} EXCEPT ${tested} USES ${ARG_USES})
  endforeach()
endfunction()
