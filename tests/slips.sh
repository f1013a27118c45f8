#!/bin/bash
# Slips of the pen in content: each stops the build, and the message names the file and line to mend.
# slips.sh PROGRAM CONTENT, with the baked content.
program=$1
folder=$(mktemp -d -p "$(dirname "$2")") && cp -rl "$2" "$folder/content" && cd "$folder" || exit 1
trap 'rm -r "$folder"' EXIT
failed=0

# slip FILE WHAT AS REASON: writes AS where the file says WHAT for the first time.
slip() {
  local file=content/$1 line said
  line=$(grep -nm1 -- "$2" "$file" | cut -d: -f1)
  mv "$file" right
  sed "${line}s|$2|$3|" right >"$file"
  if said=$("$program" --check-content content 2>&1) || ! grep -qE "^error: $file:.*\b$line: .*$4" <<<"$said"; then
    printf "%s: line %s: %s instead of %s, and the check says '%s'\n" "$file" "$line" "$3" "$2" "$said"
    failed=1
  fi
  mv right "$file"
}

slip scenes/MainRoom.json '"class": "MainRoom"' '"class": "MainRom"' "there is no class 'MainRom'"
slip scenes/MainRoom.json rooms/floor rooms/flor "there is no template 'rooms/flor'"
slip resources/items/main_room.json toys/trampoline toys/trampolin "there is no template 'toys/trampolin'"
slip resources/toys/trampoline.json '#front' '#frnt' "there is no 'toys/trampoline#frnt'"
slip resources/toys/trampoline.json '"bone": "seat"' '"bone": "seet"' "there is no bone 'seet'"
slip resources/Clothes/Hat/Straw.json '#hat' '#hatt' "there is no 'clothes/Hat/Straw#hatt'"
slip resources/Food/Restaurants/FastFood.json Hotdog Hotdg "there is no 'Hotdg'"
slip resources/Food/Hotdog.json Hotdog/mustard Hotdog/mustrd "there is no 'Food/Ingredients/Hotdog/mustrd'"
slip resources/SlotAttachmentsData.json 'Name": "Hat"' 'Name": "Hatt"' "creatures have no skin 'Hatt'"
slip skeletons/trampoline.json '"bone": "mat"' '"bone": "matt"' "the unknown bone 'matt'"
slip skeletons/trampoline.json '"drawing": "toys/trampoline"' '"drawing": "toys/trampolin"' "a drawing 'toys/trampolin'"
exit $failed
