#!/usr/bin/env bash
# Kills the game again and again on its way into the forest, every other time while it saves, and looks whether anything
# that it had kept was lost: tests/kills.sh [KILLS] [GAMES AT ONCE]
set -euo pipefail
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)
source "$root/.ci/linux.sh"
kills=${1:-300} at_once=${2:-4}

need_packages "${window_packages[@]}" Xvfb=xvfb sqlite3=sqlite3
build src/Desktop publish
start_virtual_display
work=$(mktemp -d)

play() {
  exec dotnet "$root/artifacts/publish/Desktop/release/Quillhaven.dll" --mute --scene Hub --window 270x480 --user "$1" "${@:2}" >>"$1.log" 2>&1
}

# fill FOLDER: an orderly start, with something of the player's in both files.
fill() {
  (play "$1" --frames 200 --screenshot "$1.png")
  # The sum of the values no longer fits.
  sed -i '0,/"Whole": {/s//"Whole": {"kept": 1,/; /"Sum":/d' "$1/settings.json"
  sqlite3 "$1/backend.db" 'CREATE TABLE kept (number); INSERT INTO kept VALUES (1)'
}

# find_loss FOLDER: tells what is missing or was set aside. The state is looked at in a copy: mending it is the game's part.
find_loss() {
  grep -q '"kept": 1' "$1/settings.json" || echo "the settings lost a value"
  ls -d "$1"/*.broken "$1"/*damaged* 2>/dev/null || true
  rm -rf "$1.copy" && mkdir "$1.copy" && cp "$1"/backend.db* "$1.copy"
  [ "$(sqlite3 "$1.copy/backend.db" 'PRAGMA integrity_check; SELECT number FROM kept' 2>&1 | xargs)" = "ok 1" ] || echo "the state is damaged"
}

# wait_for_saving FOLDER FILE: until the game begins to write a file, or has had time enough.
wait_for_saving() {
  local end=$((SECONDS + 8))
  until [ -e "$2.new" ] || [ "$2" -nt "$1.begun" ]; do
    [ $SECONDS -lt $end ] || return 0
  done
  echo saving >>"$1.saves"
}

kill_often() {
  local folder=$1 game loss
  fill "$folder"
  for ((i = 1; i <= kills / at_once; i++)); do
    touch "$folder.begun"
    play "$folder" &
    game=$!
    case $((i % 4)) in
      1) wait_for_saving "$folder" "$folder/settings.json" ;;
      3) wait_for_saving "$folder" "$folder/backend.db-wal" ;;
      *) sleep "$((RANDOM % 5)).$((RANDOM % 900 + 100))" ;;
    esac
    kill -KILL "$game" 2>/dev/null || echo "$folder: the game had ended by itself"
    wait "$game" 2>/dev/null || true
    loss=$(find_loss "$folder")
    if [ -n "$loss" ]; then
      echo "$folder, kill $i: $loss"
      return 1
    fi
  done
  (play "$folder" --frames 200 --screenshot "$folder.png") || { echo "$folder: no start after the kills"; return 1; }
}

workers=()
for ((n = 1; n <= at_once; n++)); do
  kill_often "$work/$n" &
  workers+=($!)
done
result=0
for worker in "${workers[@]}"; do wait "$worker" || result=1; done
if [ $result = 0 ]; then
  echo "$kills kills, $(cat "$work"/*.saves 2>/dev/null | wc -l) of them while something was saved: nothing lost."
  rm -rf "$work"
fi
exit $result
