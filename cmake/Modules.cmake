# Release builds compile about SIZE neighbouring files as one, since most of the work is in the headers that they
# share. Those that git calls changed are compiled alone: tools/prepare.sh writes them down.
function(fletch_batch target size)
  if(NOT CMAKE_BUILD_TYPE STREQUAL Release)
    return()
  endif()
  set(list ${CMAKE_BINARY_DIR}/edited)
  if(NOT EXISTS ${list})
    file(TOUCH ${list})
  endif()
  set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${list})
  file(STRINGS ${list} edited)
  get_target_property(sources ${target} SOURCES)
  set(batch "")
  set(count 0)
  foreach(source ${sources})
    file(RELATIVE_PATH name ${CMAKE_SOURCE_DIR} ${source})
    get_filename_component(folder ${name} DIRECTORY)
    # A new file moves only its neighbours: batches rather end with a folder, and are named after their first file.
    math(EXPR enough "${size} * 2 / 3")
    if(count EQUAL 0 OR count GREATER_EQUAL size OR (count GREATER_EQUAL enough AND NOT folder STREQUAL last))
      string(MAKE_C_IDENTIFIER ${name} batch)
      set(count 0)
    endif()
    math(EXPR count "${count} + 1")
    set(last ${folder})
    if(NOT name IN_LIST edited)
      set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${batch})
    endif()
  endforeach()
  set_target_properties(${target} PROPERTIES UNITY_BUILD ON UNITY_BUILD_MODE GROUP)
  # GCC takes what belongs to one file of a batch for something that many include.
  target_compile_options(${target} PRIVATE $<$<CXX_COMPILER_ID:GNU>:-Wno-subobject-linkage>)
endfunction()

# A module is a folder in src/: one static library of all its sources.
#   fletch_module(gameplay NEEDS platform core)
function(fletch_module name)
  cmake_parse_arguments(ARG "" "" "NEEDS" ${ARGN})
  string(REPLACE "/" "_" target ${name})
  string(REPLACE "/" "_" needs "${ARG_NEEDS}")
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${name}/*.cpp)
  add_library(${target} STATIC ${sources})
  target_include_directories(${target} PUBLIC ${CMAKE_SOURCE_DIR}/src)
  target_link_libraries(${target} PUBLIC ${needs})
  fletch_batch(${target} 14)
endfunction()

# The tests of a module: all of tests/<module>/ in one program, one ctest entry for each test.
#   fletch_tests(gameplay NEEDS gameplay)
function(fletch_tests name)
  cmake_parse_arguments(ARG "" "" "NEEDS" ${ARGN})
  string(REPLACE "/" "_" target ${name}_tests)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${name}/*.cpp)
  add_executable(${target} ${sources})
  target_include_directories(${target} PRIVATE ${CMAKE_SOURCE_DIR})
  target_link_libraries(${target} PRIVATE ${ARG_NEEDS} GTest::gtest GTest::gtest_main)
  fletch_batch(${target} 10)
  gtest_discover_tests(${target} TEST_PREFIX "${name}." DISCOVERY_MODE PRE_TEST PROPERTIES TIMEOUT 1800)
endfunction()

# The folders in src/ that are modules with types of their own.
function(fletch_list_modules result)
  file(GLOB_RECURSE headers CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}/src
    ${CMAKE_SOURCE_DIR}/src/RegisterTypes.h)
  list(TRANSFORM headers REPLACE "/RegisterTypes.h$" "")
  set(${result} ${headers} PARENT_SCOPE)
endfunction()

# Writes what nobody should have to keep up by hand: a call for the types of each module, and one for each file
# in shell/features, which joins a feature to the game.
function(fletch_write_lists target)
  foreach(module ${ARGN})
    string(REPLACE "/" "::" namespace ${module})
    string(REPLACE "events::core" "events" namespace ${namespace})  # else it would hide the module core there
    string(APPEND includes "#include \"${module}/RegisterTypes.h\"\n")
    string(APPEND types "    ${namespace}::RegisterTypes();\n")
  endforeach()
  file(GLOB joints CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/shell/features/*.cpp)
  foreach(joint ${joints})
    get_filename_component(feature ${joint} NAME_WE)
    string(APPEND declarations "void Join${feature}(core::ContextBase& game);\n")
    string(APPEND joins "    Join${feature}(game);\n")
  endforeach()
  set(file ${CMAKE_CURRENT_BINARY_DIR}/Lists.cpp)
  file(CONFIGURE OUTPUT ${file} CONTENT "// Written by cmake/Modules.cmake.
#include \"shell/features/Features.h\"
#include \"shell/startup/AllTypes.h\"
${includes}
namespace shell {

void RegisterAllTypes() {
${types}}

${declarations}
void JoinFeatures(core::ContextBase& game) {
${joins}}

}  // namespace shell
")
  target_sources(${target} PRIVATE ${file})
endfunction()
