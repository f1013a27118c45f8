#!/bin/bash
# Each layer knows only those before it. Run by every build.
cd "$(dirname "$0")/.." || exit 1
order="engine/base engine/data engine/net engine/device engine/scene engine/render engine/text engine/skeleton engine/physics engine/audio
  engine/video engine/video_decoder engine/ui engine/app
  sdk/util sdk/save sdk/config sdk/analytics sdk/native sdk/ads sdk/ui sdk/account sdk/debug sdk/pelmora
  game/frame game/coins game/creatures game/toys game/rooms game/shop game/minigames game/cheats"
grep -rnE --include=*.h --include=*.cpp '^#include "(engine|sdk|game|app|tests)/' engine sdk game | awk -v order="${order//$'\n'/ }" '
  function PlaceOf(path, part) {                         # sdk/pelmora.h is a layer of its own
    split(path, part, /[\/.]/)
    return place[part[1] "/" part[2]]
  }
  BEGIN { for (i = split(order, layers, " "); i > 0; --i) place[layers[i]] = i }
  {
    split($0, here, ":"); split($0, quoted, "\"")
    from = PlaceOf(here[1]); to = PlaceOf(quoted[2])
    if (from && to && to <= from) next
    printf "%s:%s: error: ", here[1], here[2]
    if (from) print quoted[2] " belongs to a higher layer (docs/architecture.md): tell it by an event or an interface"
    else print "this folder has no place in the order of the layers yet"
    wrong = 1
  }
  END { exit wrong }' >&2
