#!/bin/sh
# Cuts the Chinese fonts down to the 6,763 characters of everyday texts and names (GB 2312), and to whatever
# else assets/texts uses. Run it only if the content check misses one.
# Needs the Debian packages fonttools and fonts-noto-cjk.
set -eu
cd "$(dirname "$0")/../.."
everyday='
for row in [1, 3, 4, 5, *range(16, 88)]:  # signs, full-width letters, kana, characters
    print("".join(bytes([160 + row, 160 + at]).decode("gb2312", "ignore") for at in range(1, 95)))'
simplified=2  # the place of Noto Sans CJK SC in its collections
for weight in Regular Bold; do
    { python3 -c "$everyday"; cat assets/texts/*.xml; } |
        pyftsubset "${NOTO_CJK:-/usr/share/fonts/opentype/noto}/NotoSansCJK-$weight.ttc" \
            --font-number=$simplified --text-file=/dev/stdin --output-file=assets/fonts/NotoSansSC-$weight.otf \
            --layout-features= --no-hinting --desubroutinize --notdef-outline --name-IDs=0,1,2,3,4,5,6,13,14
done
