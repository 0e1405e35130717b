#!/usr/bin/env bash
# install.sh LIST...: installs the packages on these lists that this machine lacks; asks for rights only then.
set -euo pipefail
cd "$(dirname "$0")/.."

mapfile -t wanted < <(sed 's/#.*//; /^[[:space:]]*$/d' "$@")
missing=()
for package in "${wanted[@]}"; do
  dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing+=("$package")
done
[ ${#missing[@]} -eq 0 ] && exit 0

echo "Installing: ${missing[*]}"
as_root=()
if [ "$(id -u)" -ne 0 ]; then
  command -v sudo >/dev/null || { echo "Please install as root: apt-get install ${missing[*]}" >&2; exit 1; }
  as_root=(sudo)
fi
export DEBIAN_FRONTEND=noninteractive
"${as_root[@]}" apt-get update -qq
# A line for each package, so that one sees it move.
"${as_root[@]}" apt-get install -y -qq --no-install-recommends "${missing[@]}" | sed -nu '/^Unpacking/p'
