# How targets are made. A target takes every .cpp below its folders, so a new file needs no entry anywhere.

include(${CMAKE_CURRENT_LIST_DIR}/Units.cmake)

find_program(CCACHE ccache)
if(CCACHE AND NOT PROJECT_SOURCE_DIR MATCHES "[$]") # which it takes for a variable
  set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_BASEDIR=${PROJECT_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_INODECACHE=1
      CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ${CCACHE})
endif()
find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()
add_compile_options(-Wall -Wextra -Wno-missing-field-initializers -Wno-subobject-linkage -fPIC -fno-semantic-interposition)
if(CMAKE_SYSTEM_PROCESSOR MATCHES "arm|aarch64")
  add_compile_options(-Wno-psabi) # it tells how calls differ from those of older compilers, which nothing here was built with
endif()
set(CMAKE_CXX_ARCHIVE_CREATE "<CMAKE_AR> qc --thin <TARGET> <OBJECTS>") # a list of the objects, not a copy
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${PROJECT_BINARY_DIR})

# Precompiled headers hold library headers only. They are shared between targets, which must therefore be compiled
# with the same flags: every target sees all of Qt, and no target has definitions of its own.
add_library(libraries INTERFACE)
target_include_directories(libraries INTERFACE src tools .)
target_compile_definitions(libraries INTERFACE QT_NO_KEYWORDS)
target_link_libraries(libraries INTERFACE Qt6::Gui Qt6::Concurrent Qt6::Network Qt6::Sql Qt6::WebSockets)

set(common_headers <algorithm> <array> <cmath> <functional> <map> <memory> <optional> <unordered_map> <variant> <vector>
    <QDebug> <QDir> <QFile> <QHash> <QImage> <QPainter> <QPainterPath> <QRegularExpression> <QSet> <QUrl>)
file(CONFIGURE OUTPUT empty.cpp CONTENT "")
foreach(headers precompiled precompiled-fast)
  add_library(${headers} STATIC ${PROJECT_BINARY_DIR}/empty.cpp)
  target_link_libraries(${headers} PRIVATE libraries)
  target_precompile_headers(${headers} PRIVATE ${common_headers})
endforeach()
target_compile_options(precompiled-fast PRIVATE -O1)

# room(NAME [WHOLE] [FAST] FOLDERS ... [EXCEPT ...] USES ...): a library. WHOLE is for one whose files enter themselves, as
# screens and services do: nothing refers to them, so the linker must be told to keep them. FAST is for one
# that the tests run millions of times: it is optimised for them too.
function(room name)
  cmake_parse_arguments(ARG "WHOLE;FAST" "" "FOLDERS;EXCEPT;USES" ${ARGN})
  units_of(units FOLDERS ${ARG_FOLDERS} EXCEPT ${ARG_EXCEPT})
  add_library(${name} STATIC ${units})
  target_link_libraries(${name} PUBLIC libraries ${ARG_USES})
  if(ARG_FAST AND CMAKE_CXX_FLAGS MATCHES "-O0")
    target_compile_options(${name} PRIVATE -O1)
    target_precompile_headers(${name} REUSE_FROM precompiled-fast)
  else()
    target_precompile_headers(${name} REUSE_FROM precompiled)
  endif()
  if(ARG_WHOLE)
    target_link_options(${name} INTERFACE "LINKER:--whole-archive,$<TARGET_FILE_NAME:${name}>,--no-whole-archive")
  endif()
endfunction()

# program(NAME MAIN USES ...)
function(program name main)
  cmake_parse_arguments(ARG "" "" "USES" ${ARGN})
  add_executable(${name} ${main})
  target_link_libraries(${name} PRIVATE ${ARG_USES})
  target_precompile_headers(${name} REUSE_FROM precompiled)
endfunction()
