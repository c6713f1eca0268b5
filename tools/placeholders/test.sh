#!/usr/bin/env bash
# Stand-ins come, change and give way as the lists and the owner's files do: test.sh PROGRAM FONT
set -euo pipefail
program=$(realpath "$1") font=$2
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
cd "$folder"

fill() { "$program" given assets "$font"; }
expect() { "${@:2}" || { echo "failed: $1"; exit 1; }; }
size() { od -An -tu1 -j19 -N5 "$1" | awk '{ print $1 "x" $5 }'; }  # of a PNG below 256 pixels
is() { [ "$1" = "$2" ] || { echo "$1, not $2"; false; }; }

mkdir -p given/data
printf 'path\twidth\theight\tlook\tshows\nui/*\t40\t20\tbutton\nfx/*\t16\t16\tburst\n' >given/folders.tsv
printf 'path\twidth\theight\tlook\tshows\nui/ok{,down}.png\t\t\t\tOK\nui/big.png\t64\t48\tpanel\n' >given/pictures.tsv
printf 'path\twidth\theight\nfx/0000{9..11}.png\nui/big.png\t10\t10\n' >given/data/pictures.tsv
printf 'path\tkind\tseconds\nhit.mp3\tsound\t0.2\n' >given/sounds.tsv

expect "all are made" is "$(fill)" "7 of 7 placeholders made"
expect "a size by folder" is "$(size assets/ui/okdown.png)" 40x20
expect "the top list has the last word" is "$(size assets/ui/big.png)" 64x48
expect "frames count on" test -f assets/fx/000010.png
expect "the pressed state looks pressed" test "$(md5sum <assets/ui/ok.png)" != "$(md5sum <assets/ui/okdown.png)"
expect "a font" test -e assets/fz.ttf
expect "nothing changed" is "$(fill)" "0 of 7 placeholders made"

mkdir given/ui
echo art >given/ui/ok.png
fill >/dev/null
expect "real art is used" is "$(cat assets/ui/ok.png)" art
rm given/ui/ok.png
expect "gone art gets its stand-in back" is "$(fill)" "1 of 7 placeholders made"
expect "of the right size" is "$(size assets/ui/ok.png)" 40x20

touch given/ui/OK.PNG
expect "a name that no list has" is "$(fill 2>&1 >/dev/null)" "ui/OK.PNG is in no list, so the game never asks for it"
rm given/ui/OK.PNG

printf '<plist><dict>\n<key>x</key><integer>1<integer>\n<key>y</key>\n</dict></plist>' >given/x.plist
expect "a damaged text stops the build" eval '! fill 2>faults'
expect "and is named with its line" grep -q "given/x.plist:2: Start-end tags mismatch" faults
rm given/x.plist

sed -i '/big/d' given/data/pictures.tsv given/pictures.tsv
fill >/dev/null
expect "what no list names goes" test ! -e assets/ui/big.png

for line in '../out.png\t9\t9\tpanel' 'ui/a.png\t9\t9\tnosuchlook' 'ui/a.png\tnine\t9\tpanel' \
    'elsewhere/a.png\t9\t9\tpanel' 'ui/a.png  9  9  panel'; do
    printf 'path\twidth\theight\tlook\n'"$line"'\n' >given/pictures.tsv
    expect "refused: $line" eval '! fill 2>/dev/null'
done
