# Several checkouts on one machine share their compiler cache: paths are kept relative to the checkout,
# so equal sources give equal keys.
add_compile_options(-Wall -Wextra -Wpedantic -Wno-missing-field-initializers -ffile-prefix-map=${CMAKE_SOURCE_DIR}=.)

if(CMAKE_CXX_COMPILER_ID STREQUAL GNU)
  # GCC sees overlaps in std::string that can't be. And it would move each `throw` to a part of its function that has
  # no name in reports of faults.
  add_compile_options(-Wno-restrict -fno-reorder-blocks-and-partition)
  # Since version 13, and under sanitizers, it suspects unset values in the standard library, too.
  if(FLETCH_SANITIZE OR CMAKE_CXX_COMPILER_VERSION VERSION_GREATER_EQUAL 13)
    add_compile_options(-Wno-maybe-uninitialized)
  endif()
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
  add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
  add_link_options(-fsanitize=address,undefined)
  add_compile_definitions(_GLIBCXX_ASSERTIONS)  # also checks, for example, that a std::clamp has its limits in order
endif()
