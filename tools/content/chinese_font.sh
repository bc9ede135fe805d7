#!/bin/sh
# Cuts the Chinese fonts down to the characters in assets/texts. Run it when the content check misses some.
# Needs the Debian packages fonttools and fonts-noto-cjk.
set -eu
cd "$(dirname "$0")/../.."
simplified=2  # the place of Noto Sans CJK SC in its collections
for weight in Regular Bold; do
    cat assets/texts/*.xml | pyftsubset /usr/share/fonts/opentype/noto/NotoSansCJK-$weight.ttc \
        --font-number=$simplified --text-file=/dev/stdin --output-file=assets/fonts/NotoSansSC-$weight.otf \
        --layout-features= --no-hinting --desubroutinize --notdef-outline --name-IDs=0,1,2,3,4,5,6,13,14
done
