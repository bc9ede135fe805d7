# Installs what a plain Debian 12 lacks and builds. Read by ./play, ./test and ./fletch.

# What the project asks for, and the package that brings it.
#   a command, a library as pkg-config knows it (lib:), or a file
needs='
c++                              g++
cmake                            cmake
ninja                            ninja-build
pkg-config                       pkg-config
ccache                           ccache
ld.lld                           lld
lib:sdl2                         libsdl2-dev
lib:SDL2_image                   libsdl2-image-dev
lib:egl                          libegl-dev
lib:glesv2                       libgles-dev
lib:harfbuzz                     libharfbuzz-dev
lib:openal                       libopenal-dev
lib:sndfile                      libsndfile1-dev
lib:libcurl                      libcurl4-openssl-dev
lib:zlib                         zlib1g-dev
lib:pugixml                      libpugixml-dev
lib:fribidi                      libfribidi-dev
lib:libcrypto                    libssl-dev
/usr/include/httplib.h           libcpp-httplib-dev
/usr/include/gtest/gtest.h       libgtest-dev
/usr/lib/x86_64-linux-gnu/dri/swrast_dri.so  libgl1-mesa-dri
/usr/lib/x86_64-linux-gnu/libEGL_mesa.so.0   libegl-mesa0
'

is_there() {
  case $1 in
    lib:*) pkg-config --exists "${1#lib:}" 2>/dev/null ;;
    /*) [ -e "$1" ] ;;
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
  # shellcheck disable=SC2086
  DEBIAN_FRONTEND=noninteractive $as_root apt-get install -y -qq $missing >/dev/null
}

# build PRESET [TARGET...]: quiet unless something is wrong.
build() {
  preset=$1
  shift
  if [ ! -e "build/$preset/build.ninja" ]; then
    echo "Preparing the $preset build" >&2
    cmake --preset "$preset" >build-log.tmp || { cat build-log.tmp >&2; rm build-log.tmp; exit 1; }
    rm build-log.tmp
  fi
  if ! ninja -C "build/$preset" -n "$@" 2>/dev/null | tail -n 1 | grep -q 'no work to do'; then
    echo "Building ($preset)" >&2
    ninja -C "build/$preset" --quiet "$@" >&2 || exit 1
  fi
}
