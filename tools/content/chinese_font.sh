#!/bin/sh
# Cuts the Chinese fonts in two: the 6,763 characters of everyday texts and names (GB 2312), with whatever else
# assets/texts uses, ship with the game; the package in content/fonts/chinese brings all others. Run it only if
# the content check misses a character.
# Needs the Debian packages fonttools and fonts-noto-cjk.
set -eu
cd "$(dirname "$0")/../.."
everyday='
for row in [1, 3, 4, 5, *range(16, 88)]:  # signs, full-width letters, kana, characters
    print("".join(bytes([160 + row, 160 + at]).decode("gb2312", "ignore") for at in range(1, 95)))'
others='
import sys
print("".join(set(map(chr, range(0x4E00, 0xA000))) - set(sys.stdin.read())))'
simplified=2  # the place of Noto Sans CJK SC in its collections

cut() {  # WEIGHT FILE < CHARACTERS
    pyftsubset "${NOTO_CJK:-/usr/share/fonts/opentype/noto}/NotoSansCJK-$1.ttc" \
        --font-number=$simplified --text-file=/dev/stdin --output-file="$2" \
        --layout-features= --no-hinting --desubroutinize --notdef-outline --name-IDs=0,1,2,3,4,5,6,13,14
}

shipped=$(python3 -c "$everyday"; cat assets/texts/*.xml)
for weight in Regular Bold; do
    echo "$shipped" | cut $weight assets/fonts/NotoSansSC-$weight.otf
    echo "$shipped" | python3 -c "$others" | cut $weight content/fonts/chinese/fonts/NotoSansSC-Rare$weight.otf
done
