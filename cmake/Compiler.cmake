# Warnings are errors. Several checkouts on one machine share their compiler cache:
# paths are kept relative to the checkout, so equal sources give equal keys.
add_compile_options(-Wall -Wextra -Wpedantic -Werror -Wno-missing-field-initializers
  -ffile-prefix-map=${CMAKE_SOURCE_DIR}=.)

# GCC would move each `throw` to a part of its function that has no name in reports of faults.
if(CMAKE_CXX_COMPILER_ID STREQUAL GNU)
  add_compile_options(-fno-reorder-blocks-and-partition)
endif()

# GCC 12 sees overlaps in std::string that can't be.
if(CMAKE_CXX_COMPILER_ID STREQUAL GNU AND CMAKE_CXX_COMPILER_VERSION VERSION_LESS 13)
  add_compile_options(-Wno-restrict)
endif()

find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER
    ${CMAKE_COMMAND} -E env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 ${CCACHE})
endif()

find_program(LLD ld.lld)
if(LLD)
  add_link_options(-fuse-ld=lld)
endif()

if(FLETCH_SANITIZE)
  add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer
    $<$<CXX_COMPILER_ID:GNU>:-Wno-maybe-uninitialized>)  # else it suspects the standard library, as in <regex>
  add_link_options(-fsanitize=address,undefined)
endif()
