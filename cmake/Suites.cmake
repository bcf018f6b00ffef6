# How test programs are made.

add_library(precompiled-tests STATIC ${PROJECT_BINARY_DIR}/empty.cpp)
target_link_libraries(precompiled-tests PRIVATE libraries GTest::gmock)
target_compile_options(precompiled-tests PRIVATE -O0)
target_precompile_headers(precompiled-tests PRIVATE ${common_headers} <gmock/gmock.h> <gtest/gtest.h>)

add_library(test-main OBJECT tests/support/main.cpp)
target_link_libraries(test-main PRIVATE libraries GTest::gmock)
target_compile_options(test-main PRIVATE -O0)
target_precompile_headers(test-main REUSE_FROM precompiled-tests)

# suite(NAME FOLDERS ... [EXCEPT ...] USES ...): a test program, for what is below these folders and in no earlier suite.
# The tests themselves are never optimised: that takes far longer than it saves.
add_custom_target(tests)
file(REMOVE_RECURSE ${PROJECT_BINARY_DIR}/suites)
function(suite name)
  cmake_parse_arguments(ARG "" "" "FOLDERS;EXCEPT;USES" ${ARGN})
  get_property(tested GLOBAL PROPERTY tested_folders)
  set_property(GLOBAL APPEND PROPERTY tested_folders ${ARG_FOLDERS})
  set(files FOLDERS ${ARG_FOLDERS} EXCEPT ${ARG_EXCEPT} ${tested})
  units_of(units ${files})
  add_executable(${name} EXCLUDE_FROM_ALL ${units})
  target_include_directories(${name} PRIVATE tests)
  target_compile_options(${name} PRIVATE -O0)
  target_link_options(${name} PRIVATE -no-pie) # or each process would first relocate a million notes of the sanitizers
  target_link_libraries(${name} PRIVATE test-main test-support ${ARG_USES})
  target_precompile_headers(${name} REUSE_FROM precompiled-tests)
  add_dependencies(tests ${name})
  if(ARG_USES MATCHES "game|server") # its tests may start the server's program
    add_dependencies(${name} quillmoor-server)
  endif()
  sources_in(sources ${files})
  list(JOIN sources "\n" sources)
  file(CONFIGURE OUTPUT suites/${name} CONTENT "${sources}\n") # in which ./check looks for a test
endfunction()
