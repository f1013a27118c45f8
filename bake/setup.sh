# Shared by ./play, ./test, ./bench and ./drive: installs what is missing, then builds. Sourced by them, in bash.
cd "$(dirname "${BASH_SOURCE[0]}")/.." || exit 1

fail() {
  printf '%s\n' "$*" >&2
  exit 1
}

missing_packages() {
  local wanted=$(<packages.txt)
  # Debian 12's usual Boost is too old; it has a newer one beside it.
  if [[ $(</etc/debian_version) == 12* ]]; then wanted=${wanted/libboost-dev/libboost1.81-dev}; fi
  comm -23 <(sort -u <<<"$wanted") <(dpkg-query -W -f='${db:Status-Status} ${Package}\n' $wanted 2>/dev/null |
    sed -n 's/^installed //p' | sort -u)
}

# Nothing is unpacked before all is downloaded and known to fit, so a failure leaves the machine as it was.
install_packages() {
  local packages root=() log=build/packages.log need free
  packages=$(missing_packages)
  [[ $packages ]] || return 0
  packages=${packages//$'\n'/ }
  if ((EUID)); then
    command -v sudo >/dev/null || fail "Packages are missing, and only root can install them: apt-get install $packages"
    root=(sudo)
  fi
  mkdir -p build && : >$log || fail "Can't write to $PWD/build."
  echo "Installing $packages"
  "${root[@]}" true || fail "Only root can install them, and sudo refuses. As root, run: apt-get install $packages"
  local apt=("${root[@]}" env LC_ALL=C DEBIAN_FRONTEND=noninteractive apt-get --no-install-recommends)

  "${apt[@]}" update &>>$log
  # Where nobody answers, apt-get would still try to get each package several times, for minutes.
  if grep -q "^W: Failed to fetch" $log && ! grep -q "^\(Hit\|Get\):" $log; then apt+=(--no-download); fi
  need=$("${apt[@]}" --assume-no install $packages 2>>$log | tee -a $log |
    awk '/^After this operation.*will be used/ { gsub(",", "", $4); print int($4 * ($5 == "GB" ? 1000 : $5 == "MB" ? 1 : 0)) + 100 }')
  free=$(df --output=avail -BMB / | tr -dc 0-9)
  ((${need:-0} < free)) || fail "The disk is too full: the missing packages need $need MB, $free MB are free."

  "${apt[@]}" -y --download-only install $packages &>>$log || {
    if grep -q "enough free space\|No space left" $log; then fail "The disk is too full to download the missing packages."; fi
    if grep -q "Could not resolve\|Temporary failure\|Could not connect\|Cannot initiate" $log; then
      fail "No network, but packages are missing. Connect and try again. (Missing: $packages)"
    fi
    fail "Could not get the missing packages. apt-get says: $(grep '^E:' $log | tail -1) (more in $log)"
  }
  "${apt[@]}" -y --no-download install $packages &>>$log ||
    fail "Could not install the missing packages. apt-get says: $(grep '^E:' $log | tail -1) (more in $log)"
}

# build FOLDER TARGET...: builds in build/FOLDER, with the CMake options in $OPTIONS where it is new. One at a time: ninja doesn't
# notice others at work in the same folder. Whatever is built, the order of the layers and the names in content are checked, too.
build() {
  local folder=build/$1 log=build/$1.log quiet= lock
  mkdir -p build && exec {lock}>"build/$1.lock" || fail "Can't write to $PWD/build."
  flock $lock
  shift
  # A tree that was moved or copied can't use its old build.
  if [[ -f $folder/CMakeCache.txt ]] && ! grep -qxF "CMAKE_HOME_DIRECTORY:INTERNAL=$PWD" $folder/CMakeCache.txt; then rm -rf "$folder"; fi
  if [[ ! -f $folder/build.ninja ]]; then
    command -v cmake >/dev/null && command -v ninja >/dev/null || fail "cmake or ninja is missing: install what packages.txt lists."
    command -v "${CXX:-c++}" >/dev/null || fail "There is no C++ compiler: install g++ 12 or clang 14."
    cmake -S . -B $folder -G Ninja ${OPTIONS:-} &>$log || { tail -20 $log >&2; explain_failure $folder "Could not set up the build (see $log)."; }
  fi
  drop_stale_headers $folder
  [[ -t 1 ]] || quiet=--quiet
  ninja -C $folder $quiet "${@:-all}" layer_order checked_content || explain_failure $folder "The build failed, see above."
  exec {lock}>&-
}

# Packages bring headers with the dates of their making: ninja takes what was precompiled from others for newer, and the
# compiler refuses it, or uses it without a word. What counts is when they came here.
drop_stale_headers() {
  local precompiled headers
  for precompiled in "$1"/{,*/}CMakeFiles/*/cmake_pch.hxx.[gp]ch; do
    [[ -f $precompiled ]] || continue
    mapfile -t headers < <(ninja -C "$1" -t deps "${precompiled#"$1"/}" | sed -n 's/^    \//\//p')
    if [[ $(find "${headers[@]}" -maxdepth 0 -newercm "$precompiled" -print -quit 2>&1) ]]; then rm "$precompiled"; fi
  done
}

explain_failure() {
  (($(df --output=avail -BMB "$(dirname "$1")" | tr -dc 0-9) > 50)) || fail "The disk is full: make room for about 2 GB in $PWD/build."
  fail "$2"
}

if command -v dpkg-query >/dev/null; then install_packages; fi
