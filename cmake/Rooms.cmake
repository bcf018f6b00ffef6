# How targets are made. A target takes every .cpp below its folders, so a new file needs no entry anywhere.

find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_BASEDIR=${PROJECT_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_INODECACHE=1
      CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ${CCACHE})
endif()
find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()
add_compile_options(-Wall -Wextra -Wno-missing-field-initializers -fPIC)
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${PROJECT_BINARY_DIR})

# Precompiled headers hold library headers only. They are shared between targets, which must therefore be compiled
# with the same flags: every target sees all of Qt, and no target has definitions of its own.
add_library(libraries INTERFACE)
target_include_directories(libraries INTERFACE src tools)
target_compile_definitions(libraries INTERFACE QT_NO_KEYWORDS)
target_link_libraries(libraries INTERFACE Qt6::Gui Qt6::Concurrent Qt6::Network Qt6::Sql Qt6::HttpServer)

set(common_headers <algorithm> <array> <cmath> <functional> <map> <memory> <optional> <unordered_map> <variant> <vector>
    <QDebug> <QDir> <QFile> <QHash> <QImage> <QPainter> <QPainterPath> <QRegularExpression> <QSet> <QUrl>)
file(CONFIGURE OUTPUT empty.cpp CONTENT "")
add_library(precompiled STATIC ${PROJECT_BINARY_DIR}/empty.cpp)
target_link_libraries(precompiled PRIVATE libraries)
target_precompile_headers(precompiled PRIVATE ${common_headers})
add_library(precompiled-tests STATIC ${PROJECT_BINARY_DIR}/empty.cpp)
target_link_libraries(precompiled-tests PRIVATE libraries GTest::gmock)
target_precompile_headers(precompiled-tests PRIVATE ${common_headers} <gmock/gmock.h> <gtest/gtest.h>)

function(sources_in result)
  list(TRANSFORM ARGN APPEND /*.cpp)
  file(GLOB_RECURSE found CONFIGURE_DEPENDS ${ARGN})
  list(FILTER found EXCLUDE REGEX "/main\\.cpp$")
  set(${result} ${found} ${PROJECT_BINARY_DIR}/empty.cpp PARENT_SCOPE)
endfunction()

# room(NAME FOLDERS ... USES ...): a library.
function(room name)
  cmake_parse_arguments(ARG "" "" "FOLDERS;USES" ${ARGN})
  sources_in(sources ${ARG_FOLDERS})
  add_library(${name} STATIC ${sources})
  target_link_libraries(${name} PUBLIC libraries ${ARG_USES})
  target_precompile_headers(${name} REUSE_FROM precompiled)
endfunction()

# program(NAME MAIN USES ...)
function(program name main)
  cmake_parse_arguments(ARG "" "" "USES" ${ARGN})
  add_executable(${name} ${main})
  target_link_libraries(${name} PRIVATE ${ARG_USES})
  target_precompile_headers(${name} REUSE_FROM precompiled)
endfunction()

# suite(NAME FOLDERS ... USES ...): a test program. Each of its tests runs in a process of its own.
add_custom_target(tests)
function(suite name)
  cmake_parse_arguments(ARG "" "" "FOLDERS;USES" ${ARGN})
  sources_in(sources ${ARG_FOLDERS})
  add_executable(${name} EXCLUDE_FROM_ALL ${sources} tests/support/main.cpp)
  target_include_directories(${name} PRIVATE tests)
  target_link_libraries(${name} PRIVATE test-support ${ARG_USES})
  target_precompile_headers(${name} REUSE_FROM precompiled-tests)
  gtest_discover_tests(${name} DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60 NO_PRETTY_VALUES)
  add_dependencies(tests ${name})
endfunction()
