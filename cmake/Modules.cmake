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
endfunction()

# The tests of a module: all of tests/<module>/ in one program, one ctest entry for each test.
#   fletch_tests(gameplay NEEDS gameplay)
function(fletch_tests name)
  cmake_parse_arguments(ARG "" "" "NEEDS" ${ARGN})
  string(REPLACE "/" "_" target ${name}_tests)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${name}/*.cpp)
  add_executable(${target} ${sources})
  target_include_directories(${target} PRIVATE ${CMAKE_SOURCE_DIR} ${CMAKE_SOURCE_DIR}/tests)
  target_link_libraries(${target} PRIVATE ${ARG_NEEDS} GTest::gtest GTest::gtest_main)
  gtest_discover_tests(${target} TEST_PREFIX "${name}." DISCOVERY_MODE PRE_TEST PROPERTIES TIMEOUT 600)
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
