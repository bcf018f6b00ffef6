# Most of what a small file costs to compile is the same for every file, so the files of a folder are compiled several
# to a unit. Which ones go together follows from their names alone: a new file disturbs one unit, and two checkouts
# make the same units, which the compiler cache then shares.

set(FILES_PER_UNIT 10 CACHE STRING "At most; 1 shows whether each file includes what it needs")

# For file(GLOB), which also takes the names of the folders above for a pattern: a checkout may lie in one named "[x]".
string(REGEX REPLACE "([][*?])" "[\\1]" here "${PROJECT_SOURCE_DIR}")

file(GLOB_RECURSE all_sources CONFIGURE_DEPENDS RELATIVE ${PROJECT_SOURCE_DIR}
     ${here}/src/*.cpp ${here}/tools/*.cpp ${here}/tests/*.cpp)
list(FILTER all_sources EXCLUDE REGEX "/main\\.cpp$")

# sources_in(RESULT FOLDERS ... [EXCEPT ...])
function(sources_in result)
  cmake_parse_arguments(ARG "" "" "FOLDERS;EXCEPT" ${ARGN})
  list(JOIN ARG_FOLDERS "|" wanted)
  list(JOIN ARG_EXCEPT "|" unwanted)
  set(found ${all_sources})
  list(FILTER found INCLUDE REGEX "^(${wanted})/")
  if(unwanted)
    list(FILTER found EXCLUDE REGEX "^(${unwanted})/")
  endif()
  set(${result} ${found} PARENT_SCOPE)
endfunction()

# compile_alone(FILE PROPERTY VALUE): for a file with flags of its own. Say it before its target is made.
function(compile_alone file property value)
  set_source_files_properties(${file} PROPERTIES SKIP_UNITY_BUILD_INCLUSION ON SKIP_PRECOMPILE_HEADERS ON
                              ${property} "${value}")
endfunction()

# Appends to `units`. Too many files are parted in two by the next digit of their names' hashes, until they fit.
function(write_units name depth)
  list(LENGTH ARGN count)
  if(count GREATER FILES_PER_UNIT)
    set(low)
    set(high)
    foreach(file ${ARGN})
      string(MD5 hash ${file})
      string(SUBSTRING ${hash} ${depth} 1 digit)
      if(digit MATCHES "[0-7]")
        list(APPEND low ${file})
      else()
        list(APPEND high ${file})
      endif()
    endforeach()
    math(EXPR depth "${depth} + 1")
    write_units(${name}0 ${depth} ${low})
    write_units(${name}1 ${depth} ${high})
  elseif(count GREATER 0)
    list(TRANSFORM ARGN REPLACE "(.+)" "#include \"\\1\"\n" OUTPUT_VARIABLE lines)
    string(CONCAT text ${lines})
    file(CONFIGURE OUTPUT units/${name}.cpp CONTENT "${text}")
    list(APPEND units ${PROJECT_BINARY_DIR}/units/${name}.cpp)
  endif()
  set(units ${units} PARENT_SCOPE)
endfunction()

# units_of(RESULT FOLDERS ... [EXCEPT ...]): what to compile for every .cpp below these folders, and the files
# themselves, which editors would else not know, as if they were headers.
function(units_of result)
  sources_in(sources ${ARGN})
  set(units)
  set(folders)
  foreach(file ${sources})
    get_source_file_property(alone ${file} SKIP_UNITY_BUILD_INCLUSION)
    cmake_path(GET file PARENT_PATH folder)
    if(alone)
      list(APPEND units ${file})
    else()
      list(APPEND folders ${folder})
      list(APPEND files_in_${folder} ${file})
      list(APPEND units ${file})
      set_source_files_properties(${file} PROPERTIES HEADER_FILE_ONLY ON)
    endif()
  endforeach()
  list(REMOVE_DUPLICATES folders)
  foreach(folder ${folders})
    write_units(${folder}/unit 0 ${files_in_${folder}})
  endforeach()
  if(NOT units)
    set(units ${PROJECT_BINARY_DIR}/empty.cpp)
  endif()
  set(${result} ${units} PARENT_SCOPE)
endfunction()
