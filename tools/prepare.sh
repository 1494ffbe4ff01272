# Sourced by ./run and ./check: installs what is missing and builds.
set -eu
cd "$(dirname "$0")"

say() { printf '\033[1m%s\033[0m\n' "$*"; }
fail() { printf '\n%s\n' "$*" >&2; exit 1; }

# install_packages LIST …: what is named there and isn't installed
install_packages() {
  local missing
  missing=$(for package in $(cat "$@"); do
    dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q '^install ok installed' || echo "$package"
  done)
  [ -z "$missing" ] && return
  say "Installing packages:" $missing
  local sudo=
  if [ "$(id -u)" != 0 ]; then
    command -v sudo >/dev/null || fail "These packages are missing, and there is no sudo to install them with. As root, run:
  apt-get install" $missing
    sudo=sudo
  fi
  $sudo apt-get update -qq || say "The package lists could not be renewed; going on with the old ones."
  $sudo env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $missing >/dev/null ||
    fail "Some packages could not be installed. See the lines above, then run: apt-get install" $missing
}

# build FOLDER [cmake options ...] -- [targets ...]
build() {
  local folder=$1 options=()
  shift
  while [ $# -gt 0 ] && [ "$1" != -- ]; do options+=("$1"); shift; done
  [ $# -gt 0 ] && shift
  say "Building in $folder (the first time takes some minutes)"
  cmake -G Ninja -S . -B "$folder" ${options[@]+"${options[@]}"} > "/tmp/goclient-cmake-$$.log" 2>&1 || {
    cat "/tmp/goclient-cmake-$$.log"
    fail "The build could not be set up. The lines above say what is missing."
  }
  rm -f "/tmp/goclient-cmake-$$.log"
  cmake --build "$folder" ${1:+--target "$@"} || fail "The build failed. The first error above is the one to look at."
}
