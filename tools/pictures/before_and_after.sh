#!/bin/sh
# What a change does to the pictures: plays one tour in two checkouts and compares what each has drawn.
#   tools/pictures/before_and_after.sh OTHER_CHECKOUT [OPTIONS OF ./play]
# The pictures stay in build/pictures.
set -eu
here=$(cd "$(dirname "$0")/../.." && pwd)
if [ ! -x "${1-}/play" ]; then
  echo "before_and_after.sh OTHER_CHECKOUT [OPTIONS OF ./play]: the other one is the game without the change" >&2
  exit 2
fi
other=$(cd "$1" && pwd)
shift
rm -rf "$here/build/pictures"
for side in before after; do
  folder=$here/build/pictures/$side
  mkdir -p "$folder"
  [ $side = before ] && project=$other || project=$here
  (cd "$folder" && unshare -rn sh -c 'ip link set lo up; exec "$@"' - \
    "$project/play" --headless --data "$folder/data" --script "$here/tools/pictures/tour.txt" "$@")
done
"$here/fletch" pictures compare "$here/build/pictures/before" "$here/build/pictures/after"
