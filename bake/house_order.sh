#!/bin/bash
# Each part of the house knows only those before it. Run by every build.
cd "$(dirname "$0")/.." || exit 1
order=(engine sdk/util sdk/save sdk/config sdk/analytics sdk/native sdk/ads sdk/ui sdk/account sdk/debug sdk/pelmora game/frame game/coins game/creatures game/toys game/rooms game/shop game/minigames game/cheats)
wrong=
for ((i = 0; i < ${#order[@]}; ++i)); do
  later=$(IFS='|'; echo "${order[*]:i+1}")
  [[ $later ]] || continue
  found=$(grep -rnE "^#include \"($later)[/.]" "${order[i]}"* --include=*.h --include=*.cpp) && wrong+="$found"$'\n'
done
[[ ! $wrong ]] && exit 0
printf '%s' "$wrong" | sed -E 's/^([^:]+:[0-9]+):(.*)/\1: error: \2 stands later in the house (docs\/architecture.md): tell it by an event or an interface/' >&2
exit 1
