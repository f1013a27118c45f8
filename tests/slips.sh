#!/bin/bash
# Slips of the pen. In content each stops the build, in a played script each fails it, and the message names the line to mend.
# slips.sh GAME DRIVE CONTENT: the two programs, and the baked content.
game=$1 drive=$2
folder=$(mktemp -d -p "$(dirname "$3")") && cp -rl "$3" "$folder/content" && cd "$folder" || exit 1
trap 'rm -r "$folder"' EXIT
failed=0

# slip FILE WHAT AS REASON: writes AS where the file says WHAT for the first time.
slip() {
  local file=content/$1 line said
  line=$(grep -nm1 -- "$2" "$file" | cut -d: -f1)
  mv "$file" right
  sed "${line}s|$2|$3|" right >"$file"
  if said=$("$game" --check-content content 2>&1) || ! grep -qE "^error: $file:.*\b$line: .*$4" <<<"$said"; then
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

# play SCRIPT REASON, for what is wrong with the script's last line.
play() {
  local said
  if said=$(printf "$1" | "$drive" - 2>&1) || ! grep -q "$2" <<<"$said"; then
    printf "%s: drive says '%s'\n" "$1" "$said"
    failed=1
  fi
}

play 'start MainRom\n' "line 1: .*there is no scene 'MainRom'"
play 'size 1280x720\n' "line 1: .*'1280x720' is no number"
play 'start\nwait 2,5\n' "line 2: .*'2,5' is no number"
play 'start\nwait 2 seconds\n' "line 2: .*what is 'seconds' for"
exit $failed
