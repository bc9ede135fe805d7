# Installs what a plain Debian lacks, and builds.
# ./play, ./test and ./fletch read this with $project, the folder they stand in.

export PATH  # without one, as in `env -i`, the shell has its own and would keep it to itself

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
lib:libpng                     libpng-dev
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
  as_root=
  if [ "$(id -u)" != 0 ]; then
    as_root=sudo
    if ! command -v sudo >/dev/null; then
      echo "Some packages are missing, and there is no sudo. As root, run:" >&2
      echo "  apt-get update && apt-get install --no-install-recommends" $missing >&2
      exit 1
    fi
  fi
  echo "Installing what is missing; on a plain machine that takes two minutes:" $missing >&2
  $as_root apt-get update -qq
  # A machine that has just started may still be installing its own updates: wait for them.
  set -- $as_root env DEBIAN_FRONTEND=noninteractive \
    apt-get install -y --no-install-recommends -o DPkg::Lock::Timeout=600 $missing
  if [ -t 2 ]; then "$@" >&2; else "$@" -qq >/dev/null; fi  # a person sees how far it is
}

# build PRESET [TARGET...]
build() {
  folder=$project/build/$1
  mkdir -p "$folder"
  # Who edits a file waits for that one alone: see fletch_batch in cmake/Modules.cmake.
  edited=$(git -C "$project" status --porcelain --untracked-files=all --no-renames -- '*.cpp' 2>/dev/null | cut -c4-)
  [ "$edited" = "$(cat "$folder/edited" 2>/dev/null)" ] || echo "$edited" >"$folder/edited"
  # What a copied or moved folder brings along would still build the old folder's sources.
  setup="${CXX-c++} in $(realpath "$project")"
  if [ "$setup" != "$(cat "$folder/setup" 2>/dev/null)" ]; then
    echo "Preparing the $1 build with $setup" >&2
    flock "$folder" cmake --fresh -S "$project" --preset "$1" >/dev/null
    echo "$setup" >"$folder/setup"
  fi
  # A container's user may have no home for the compiler's cache.
  { cache=$(ccache --get-config cache_dir) && mkdir -p "$cache" && [ -w "$cache" ]; } 2>/dev/null ||
    export CCACHE_DIR="$(realpath "$folder")/ccache"
  echo "Building ($1)" >&2
  shift
  quiet=--quiet
  [ ! -t 2 ] || quiet=  # a person sees how far it is
  flock "$folder" ninja -C "$folder" $quiet "$@" >&2  # two at once would damage what it remembers
}
