# What the build can't do without. All that is missing is told at once, in one sentence.

# need(PACKAGE ARGUMENTS...): those of find_package.
macro(need package)
  find_package(${package} ${ARGN} QUIET)
  if(NOT ${package}_FOUND)
    set(wanted ${package} ${ARGN})
    list(REMOVE_ITEM wanted CONFIG COMPONENTS)
    list(JOIN wanted " " wanted)
    list(APPEND missing "${wanted}")
  endif()
endmacro()

# need_library(NAME): the variable of that name then holds its path.
macro(need_library name)
  find_library(${name} ${name})
  if(NOT ${name})
    list(APPEND missing ${name})
  endif()
endmacro()

# end_of_needs(LIST): the file in scripts/ that has the names of their packages.
function(end_of_needs packages)
  if(missing)
    list(JOIN missing ", " missing)
    message(FATAL_ERROR "Not found: ${missing}. What to install is listed in scripts/${packages}.")
  endif()
endfunction()
