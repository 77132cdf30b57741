# Writes the header OUT with the page scripts of FOLDER: find_form.js becomes the text quillon::NAMESPACE::scripts::findForm,
# and look.js in the subfolder gupy becomes gupyLook.
cmake_minimum_required(VERSION 3.25)
include(${CMAKE_CURRENT_LIST_DIR}/camels.cmake)
file(GLOB files RELATIVE ${FOLDER} ${FOLDER}/*.js ${FOLDER}/*/*.js)
list(FILTER files EXCLUDE REGEX "^testdata/")
set(text "#pragma once\n#include <string_view>\n\nnamespace quillon::${NAMESPACE}::scripts {\n")
foreach(file IN LISTS files)
  string(REGEX REPLACE "\\.js$" "" name "${file}")
  string(REPLACE / _ name "${name}")
  in_camels(${name} name)
  file(READ ${FOLDER}/${file} script)
  string(STRIP "${script}" script)
  string(REGEX REPLACE ";$" "" script "${script}")  # an expression: it is called
  string(APPEND text "inline constexpr std::string_view ${name} = R\"script(${script})script\";\n")
endforeach()
file(WRITE ${OUT} "${text}}  // namespace quillon::${NAMESPACE}::scripts\n")
