# Sourced by ./run and ./check: installs what is missing and builds.
set -eu
cd "$(dirname "$0")"

say() { printf '\033[1m%s\033[0m\n' "$*"; }
fail() { printf '\n%s\n' "$*" >&2; exit 1; }

# install_packages LIST …: what is named there and isn't installed
install_packages() {
  local wanted installed missing= sudo=
  wanted=$(cat "$@")
  installed=" $(dpkg-query -W -f='${Status}:${Package}\n' $wanted 2>/dev/null | sed -n 's/^install ok installed://p' | xargs) "
  for package in $wanted; do
    case $installed in *" $package "*) ;; *) missing+=" $package" ;; esac
  done
  [ -z "$missing" ] && return
  say "Installing packages:$missing"
  if [ "$(id -u)" != 0 ]; then
    sudo=sudo
    command -v sudo > /dev/null && sudo true || fail "You may not install packages here. As root, run:
  apt-get install --no-install-recommends$missing"
  fi
  say "With all that they need, a fresh system fetches some 400 MB. That takes a few minutes."
  # apt refuses to start before an installation that was killed has been finished.
  $sudo env DEBIAN_FRONTEND=noninteractive dpkg --configure -a || say "An earlier installation could not be finished."
  $sudo apt-get update || say "The package lists could not be renewed; going on with the old ones."
  $sudo env DEBIAN_FRONTEND=noninteractive apt-get install -y --no-install-recommends $missing ||
    fail "Some packages could not be installed. See the lines above, then run: apt-get install$missing"
}

# build FOLDER [cmake options ...] -- [targets ...]
build() {
  local folder=$1 options=() set_up_for
  shift
  while [ $# -gt 0 ] && [ "$1" != -- ]; do options+=("$1"); shift; done
  [ $# -gt 0 ] && shift
  # Ninja itself calls cmake when files come or go. It doesn't see the using-directives, by which cmake decides what is
  # compiled together.
  set_up_for="${options[*]-} $(grep -r --include='*.cpp' '^using namespace' src service | LC_ALL=C sort | cksum)"
  if [ "$set_up_for" = "$(cat "$folder/set_up_for" 2> /dev/null)" ]; then
    say "Building in $folder"
  else
    say "Building in $folder (the first time takes some minutes)"
    cmake -G Ninja -S . -B "$folder" ${options[@]+"${options[@]}"} > "/tmp/goclient-cmake-$$.log" 2>&1 || {
      cat "/tmp/goclient-cmake-$$.log"
      fail "The build could not be set up. The lines above say what is missing."
    }
    rm -f "/tmp/goclient-cmake-$$.log"
    echo "$set_up_for" > "$folder/set_up_for"
  fi
  cmake --build "$folder" ${1:+--target "$@"} || fail "The build failed. The first error above is the one to look at."
}
