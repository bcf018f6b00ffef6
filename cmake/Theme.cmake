# Tells the code the theme's colours: theme::jadeLight is a text such as "#86bd9f".

set(palette ${PROJECT_SOURCE_DIR}/art/kit/palette.xml)
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${palette})
file(STRINGS ${palette} colors REGEX "<color ")
set(text "// From art/kit/palette.xml.\n#pragma once\n\nnamespace theme {\n\n")
foreach(color ${colors})
  if(color MATCHES "id=\"([a-z]+)\".* value=\"([^ \"]+) ?([^ \"]*) ?([^ \"]*)\"")
    string(APPEND text "constexpr char ${CMAKE_MATCH_1}[] = \"${CMAKE_MATCH_2}\";\n")
    if(CMAKE_MATCH_4)
      string(APPEND text "constexpr char ${CMAKE_MATCH_1}Dark[] = \"${CMAKE_MATCH_3}\";\n"
             "constexpr char ${CMAKE_MATCH_1}Light[] = \"${CMAKE_MATCH_4}\";\n")
    endif()
  endif()
endforeach()
file(CONFIGURE OUTPUT ${PROJECT_SOURCE_DIR}/build/Theme.h CONTENT "${text}\n} // namespace theme\n")
