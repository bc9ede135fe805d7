# Installs what a plain Debian 12 lacks, and builds.
# ./play, ./test and ./fletch read this with $project, the folder they stand in.

# What the project asks for, and the package that brings it:
# a command, a library as pkg-config knows it (lib:), or a file.
needs='
c++                            g++
cmake                          cmake
ninja                          ninja-build
pkg-config                     pkg-config
ccache                         ccache
ld.lld                         lld
lib:sdl2                       libsdl2-dev
lib:SDL2_image                 libsdl2-image-dev
lib:egl                        libegl-dev
lib:glesv2                     libgles-dev
lib:harfbuzz                   libharfbuzz-dev
lib:sndfile                    libsndfile1-dev
lib:libcurl                    libcurl4-openssl-dev
lib:zlib                       zlib1g-dev
lib:pugixml                    libpugixml-dev
lib:fribidi                    libfribidi-dev
lib:libcrypto                  libssl-dev
/usr/include/httplib.h         libcpp-httplib-dev
/usr/include/gtest/gtest.h     libgtest-dev
/usr/lib/*/libEGL_mesa.so.0    libegl-mesa0
/usr/lib/*/dri/swrast_dri.so   libgl1-mesa-dri
'

is_there() {
  case $1 in
    lib:*) pkg-config --exists "${1#lib:}" 2>/dev/null ;;
    /*) ls $1 >/dev/null 2>&1 ;;  # unquoted, because the processor's folder is a *
    *) command -v "$1" >/dev/null ;;
  esac
}

install_missing() {
  missing=$(echo "$needs" | while read -r thing package; do
    [ -z "$thing" ] || is_there "$thing" || echo "$package"
  done)
  [ -n "$missing" ] || return 0
  echo "Installing:" $missing >&2
  as_root=
  [ "$(id -u)" = 0 ] || as_root=sudo
  $as_root apt-get update -qq
  # A machine that has just started may still be installing its own updates: wait for them.
  $as_root env DEBIAN_FRONTEND=noninteractive \
    apt-get install -y -qq --no-install-recommends -o DPkg::Lock::Timeout=600 $missing >/dev/null
}

# build PRESET [TARGET...]
build() {
  folder=$project/build/$1
  if [ ! -e "$folder/build.ninja" ]; then
    echo "Preparing the $1 build" >&2
    cmake -S "$project" --preset "$1" >/dev/null
  fi
  # Who edits a file waits for that one alone: see fletch_batch in cmake/Modules.cmake.
  before=$(cat "$folder/edited" 2>/dev/null || true)
  edited=$({ echo "$before"; git -C "$project" diff HEAD --name-only -- '*.cpp' 2>/dev/null; } | sort -u | sed '/^$/d')
  [ "$edited" = "$before" ] || echo "$edited" >"$folder/edited"
  echo "Building ($1)" >&2
  shift
  quiet=--quiet
  [ ! -t 2 ] || quiet=  # a person sees how far it is
  ninja -C "$folder" $quiet "$@" >&2
}
