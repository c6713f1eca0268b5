#!/usr/bin/env bash
# Lets the restless player play many games side by side, and says which failed and what was seen in all of them.
#   tests/restless/many.sh build/check FIRST_SEED COUNT [STEPS [MODE...]]
# The diary of each game stays in the build's folder, under diaries/.
set -euo pipefail
[ $# -ge 3 ] || { sed -n '2,4s/^# //p' "$0"; exit 2; }
export player=$1/restless diaries=$1/diaries/$2 steps=${4-3000}
modes=${*:5}
rm -rf "$diaries"
mkdir -p "$diaries"

for seed in $(seq "$2" $(($2 + $3 - 1))); do
    for mode in ${modes:-honest flaky lying slow foreign}; do echo "$seed $mode"; done
done | xargs -L1 -P"${JOBS-$(nproc)}" bash -c \
    '"$player" "$0" "$steps" "$1" >"$diaries/$1-$0.txt" 2>&1 || echo "failed: $diaries/$1-$0.txt"' | tee "$diaries/failed"

for title in "scenes" "screens and pop-ups" "battles in"; do
    echo "$title:" $(sed -n "s/^$title: //p" "$diaries"/*.txt | tr ' ' '\n' | sort -u)
done
failed=$(wc -l <"$diaries/failed")
echo "$(($(ls "$diaries"/*.txt | wc -l) - failed)) passed, $failed failed"
[ "$failed" = 0 ]
