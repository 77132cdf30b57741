# How the house is built: one library for each folder, its tests beside its sources, one precompiled header for all.

set(CMAKE_CXX_STANDARD 23)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS ON)  # TRY is a statement expression
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_POSITION_INDEPENDENT_CODE ON)
set(CMAKE_CXX_COMPILE_OPTIONS_PIE -fPIC)  # programs share the precompiled header with the libraries

find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
find_package(fmt REQUIRED)
find_package(GTest REQUIRED)
find_package(benchmark QUIET)

enable_testing()

# The sources of a folder are compiled eight at a time: what they all include and instantiate is then read once, which takes
# a fifth of the time. So a name in an anonymous namespace is taken for its whole folder, unless that is APART.
set(CMAKE_UNITY_BUILD ON)
set(CMAKE_UNITY_BUILD_BATCH_SIZE 8)

# ccache serves several build folders of one checkout. Without these three settings nothing is found again.
find_program(CCACHE ccache)
if(CCACHE AND NOT CMAKE_CXX_COMPILER_LAUNCHER)
  set(CMAKE_CXX_COMPILER_LAUNCHER
    ${CMAKE_COMMAND} -E env CCACHE_SLOPPINESS=pch_defines,time_macros CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1
    CCACHE_INODECACHE=1
    ${CCACHE})
endif()

find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()

add_compile_options(-pthread -Wall -Wextra -Wno-missing-field-initializers -Wno-unused-parameter -fpch-preprocess
  -ffile-prefix-map=${CMAKE_SOURCE_DIR}/=)
# Optimising, g++ 12 finds faults in moved strings that aren't there; the address sanitizer finds the real ones.
add_compile_options("$<$<CONFIG:Release>:-Wno-array-bounds;-Wno-stringop-overread>")
set(QUILLON_SANITIZE "" CACHE STRING "address or thread")
if(QUILLON_SANITIZE STREQUAL "address")
  add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
  add_link_options(-fsanitize=address,undefined)
elseif(QUILLON_SANITIZE STREQUAL "thread")
  add_compile_options(-fsanitize=thread)
  add_link_options(-fsanitize=thread)
endif()

include_directories(${CMAKE_SOURCE_DIR}/src)

add_library(quillon_headers STATIC ${CMAKE_SOURCE_DIR}/cmake/headers.cpp)
target_link_libraries(quillon_headers PUBLIC fmt::fmt Threads::Threads)
target_precompile_headers(quillon_headers PRIVATE ${CMAKE_SOURCE_DIR}/cmake/headers.h)

define_property(GLOBAL PROPERTY QUILLON_FOLDERS BRIEF_DOCS "folders" FULL_DOCS "every folder that is a library")

# The files of this ending in the calling folder and in the subfolders that divide it. What lies in fuzz/ and testdata/ is
# no part of it.
function(quillon_files result pattern)
  file(GLOB found CONFIGURE_DEPENDS ${pattern} */${pattern})
  list(FILTER found EXCLUDE REGEX "/(fuzz|testdata)/[^/]*$")
  set(${result} ${found} PARENT_SCOPE)
endfunction()

# A test that drives a browser or opens a window takes minutes, so it begins before the quick ones, which fill the gaps in
# the end. The limit only ends what hangs, also on a machine with ten times its load.
function(quillon_browses)
  set_tests_properties(${ARGN} PROPERTIES COST 1 TIMEOUT 1800)
endfunction()

# quillon_folder(NAME [APART] [USES folder...] [LIBRARIES library...] [PACKAGES pkg-config name...] [TEST_USES folder...])
#
# The library quillon_NAME from all sources of the calling folder and its subfolders. *_test.cpp become the program
# test_NAME and the test NAME; *_benchmark.cpp become benchmark_NAME, which a test runs once, not for its figures but so
# that it goes on working. *.js are functions that run in
# foreign pages: the folder includes them as texts from "NAME/scripts_internal.h". Lists of words are packed likewise:
# words/*.txt are included from "NAME/words/*_internal.h". TEST_USES names what only the tests
# need; TEST_DISPLAY gives them a display and a desktop session of their own; TEST_BROWSER says that they drive a browser;
# TEST_SHARDS n divides the longest into n tests that run side by side, before all others: NAME, NAME_2, …
function(quillon_folder name)
  cmake_parse_arguments(PARSE_ARGV 1 folder "APART;TEST_DISPLAY;TEST_BROWSER" "TEST_SHARDS" "USES;LIBRARIES;PACKAGES;TEST_USES;TEST_LIBRARIES")
  if(folder_APART)
    set(CMAKE_UNITY_BUILD OFF)
  endif()
  quillon_files(sources *.cpp)
  quillon_files(tests *_test.cpp)
  quillon_files(benchmarks *_benchmark.cpp)
  quillon_files(mains *_main.cpp)  # programs: the folder's own CMakeLists.txt adds them
  list(REMOVE_ITEM sources ${tests} ${benchmarks} ${mains} "")
  quillon_files(scripts *.js)
  set(generated ${CMAKE_BINARY_DIR}/generated/${name})
  if(scripts)
    set(header ${generated}/${name}/scripts_internal.h)
    set(texts ${generated}/${name}/scripts.cpp)
    add_custom_command(OUTPUT ${header} ${texts}
      COMMAND ${CMAKE_COMMAND} -DFOLDER=${CMAKE_CURRENT_SOURCE_DIR} -DNAMESPACE=${name} -DOUT=${header} -DSOURCE=${texts}
        -P ${CMAKE_SOURCE_DIR}/cmake/scripts.cmake
      DEPENDS ${scripts} ${CMAKE_SOURCE_DIR}/cmake/scripts.cmake)
    list(APPEND sources ${header} ${texts})
  endif()
  file(GLOB lists CONFIGURE_DEPENDS words/*.txt)
  foreach(words IN LISTS lists)
    get_filename_component(file ${words} NAME_WE)
    set(header ${generated}/${name}/words/${file}_internal.h)
    add_custom_command(OUTPUT ${header}
      COMMAND ${CMAKE_COMMAND} -DWORDS=${words} -DNAMESPACE=${name} -DOUT=${header} -P ${CMAKE_SOURCE_DIR}/cmake/words.cmake
      DEPENDS ${words} ${CMAKE_SOURCE_DIR}/cmake/words.cmake)
    list(APPEND sources ${header})
  endforeach()

  if(sources)
    add_library(quillon_${name} STATIC ${sources})
    set(link PUBLIC)
    quillon_precompiled(quillon_${name})
    if(scripts OR lists)
      target_include_directories(quillon_${name} PRIVATE ${generated})
    endif()
  else()
    add_library(quillon_${name} INTERFACE)
    set(link INTERFACE)
  endif()
  target_link_libraries(quillon_${name} ${link} fmt::fmt Threads::Threads ${folder_LIBRARIES})
  foreach(used IN LISTS folder_USES)
    target_link_libraries(quillon_${name} ${link} quillon_${used})
  endforeach()
  foreach(package IN LISTS folder_PACKAGES)
    string(MAKE_C_IDENTIFIER "PKG_${package}" variable)
    pkg_check_modules(${variable} REQUIRED IMPORTED_TARGET GLOBAL ${package})
    target_link_libraries(quillon_${name} ${link} PkgConfig::${variable})
  endforeach()
  set_property(GLOBAL APPEND PROPERTY QUILLON_FOLDERS ${name})
  set_property(GLOBAL PROPERTY QUILLON_USES_${name} ${folder_USES})
  set_property(GLOBAL PROPERTY QUILLON_TEST_USES_${name} ${folder_TEST_USES})
  set_property(GLOBAL PROPERTY QUILLON_PATH_${name} ${CMAKE_CURRENT_SOURCE_DIR})

  set(test_libraries "")
  foreach(used IN LISTS folder_TEST_USES)
    list(APPEND test_libraries quillon_${used})
  endforeach()
  if(tests)
    add_executable(test_${name} ${tests} ${CMAKE_SOURCE_DIR}/cmake/test_main.cpp)
    quillon_precompiled(test_${name})
    if(scripts OR lists)
      target_include_directories(test_${name} PRIVATE ${generated})
    endif()
    target_link_libraries(test_${name} PRIVATE quillon_${name} ${test_libraries} ${folder_TEST_LIBRARIES} GTest::gtest GTest::gmock)
    target_compile_definitions(test_${name} PRIVATE QUILLON_TEST_DATA="${CMAKE_CURRENT_SOURCE_DIR}/testdata")
    set(command test_${name})
    if(folder_TEST_DISPLAY)
      set(command ${CMAKE_SOURCE_DIR}/tools/with-display $<TARGET_FILE:test_${name}>)
    endif()
    if(NOT folder_TEST_SHARDS)
      set(folder_TEST_SHARDS 1)
    endif()
    foreach(shard RANGE 1 ${folder_TEST_SHARDS})
      set(test ${name})
      if(shard GREATER 1)
        set(test ${name}_${shard})
      endif()
      math(EXPR index "${shard} - 1")
      add_test(NAME ${test} COMMAND ${command})
      set_tests_properties(${test} PROPERTIES TIMEOUT 1800
        ENVIRONMENT "GTEST_TOTAL_SHARDS=${folder_TEST_SHARDS};GTEST_SHARD_INDEX=${index}")
      if(folder_TEST_DISPLAY OR folder_TEST_BROWSER)
        quillon_browses(${test})
      endif()
      if(folder_TEST_SHARDS GREATER 1)
        set_tests_properties(${test} PROPERTIES COST 2)
      endif()
    endforeach()
  endif()
  if(benchmarks AND benchmark_FOUND)
    add_executable(benchmark_${name} ${benchmarks} ${CMAKE_SOURCE_DIR}/cmake/benchmark_main.cpp)
    set_target_properties(benchmark_${name} PROPERTIES UNITY_BUILD OFF)  # each calls its world `Fixture`
    quillon_precompiled(benchmark_${name})
    target_link_libraries(benchmark_${name} PRIVATE quillon_${name} ${test_libraries} benchmark::benchmark)
    target_compile_definitions(benchmark_${name} PRIVATE QUILLON_TEST_DATA="${CMAKE_CURRENT_SOURCE_DIR}/testdata")
    add_test(NAME benchmark_${name} COMMAND benchmark_${name} --benchmark_min_time=0)
    quillon_browses(benchmark_${name})
    set_tests_properties(benchmark_${name} PROPERTIES ENVIRONMENT QUILLON_SHORT_RUN=1)
  endif()
endfunction()

function(quillon_precompiled target)
  target_precompile_headers(${target} REUSE_FROM quillon_headers)
endfunction()

# A test that reads every #include of the house: a folder may name itself and the folders it USES, directly or through
# them; its tests may name TEST_USES too.
function(quillon_check_includes)
  get_property(folders GLOBAL PROPERTY QUILLON_FOLDERS)
  set(table "")
  foreach(folder IN LISTS folders)
    foreach(kind USES TEST_USES)
      get_property(${kind} GLOBAL PROPERTY QUILLON_${kind}_${folder})
    endforeach()
    get_property(path GLOBAL PROPERTY QUILLON_PATH_${folder})
    string(APPEND table "set(folder_${folder} \"${path}\")\nset(uses_${folder} \"${USES}\")\nset(test_uses_${folder} \"${TEST_USES}\")\n")
  endforeach()
  string(APPEND table "set(folders \"${folders}\")\n")
  file(WRITE ${CMAKE_BINARY_DIR}/folders.cmake "${table}")
  add_test(NAME includes COMMAND ${CMAKE_COMMAND} -DTABLE=${CMAKE_BINARY_DIR}/folders.cmake
    -P ${CMAKE_SOURCE_DIR}/cmake/check_includes.cmake)
endfunction()
