#!/usr/bin/env bash
# Kills the game repeatedly, while it starts and during the first battle, and checks that no saved data is lost:
# tests/kills.sh [KILLS] [GAMES AT ONCE]
set -euo pipefail
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)
source "$root/.ci/linux.sh"
kills=${1:-100} at_once=${2:-4}

need_packages "${window_packages[@]}" Xvfb=xvfb xdotool=xdotool sqlite3=sqlite3
build src/Desktop publish
work=$(mktemp -d)

play() {
  exec dotnet "$root/artifacts/publish/Desktop/release/Quillhaven.dll" --mute --console kills --window 270x480 --user "$1" "${@:2}" >>"$1.log" 2>&1
}

# play_along PROCESS: plays until the process ends. Taps the buttons of the first start, "Tap to start" and the story. Then opens the
# console (the keys close it every other time), adds a potion to the inventory and saves.
play_along() {
  local position line
  while kill -0 "$1"; do
    for position in '95 260' '133 335' '133 385' '135 423'; do
      xdotool search --name Quillhaven mousemove --window %1 $position mousedown 1 sleep 0.05 mouseup 1 sleep 0.1 || sleep 0.1
    done
    xdotool keydown ctrl keydown shift keydown grave sleep 0.1 keyup grave sleep 0.1 keyup shift keyup ctrl
    for line in kills 'Inventory 17201' 'Inventory save'; do
      xdotool type --args 1 "$line" sleep 0.1 key --delay 100 Return
    done
  done >/dev/null 2>&1
}

# count_items FOLDER: prints how many items the players own, or nothing if the database is damaged. Reads a copy, because opening
# the original could repair it, which is the game's task.
count_items() {
  rm -rf "$1.copy" && mkdir "$1.copy" && cp "$1"/backend.db* "$1.copy"
  sqlite3 "$1.copy/backend.db" 'PRAGMA integrity_check; SELECT number FROM kept; SELECT ifnull(sum(quantity), 0) FROM inventory' 2>&1 | xargs | sed -n 's/^ok 1 //p'
}

# prepare FOLDER: starts the game once and adds a test value to both the settings and the database, which must never get lost.
prepare() {
  (play "$1" --frames 200 --screenshot "$1.png")
  # Also removes the checksum, which no longer matches.
  sed -i '0,/"Whole": {/s//"Whole": {"kept": 1,/; /"Sum":/d' "$1/settings.json"
  sqlite3 "$1/backend.db" 'CREATE TABLE kept (number); INSERT INTO kept VALUES (1)'
}

# find_loss FOLDER ITEMS: prints what was lost, and damaged files that the game has set aside.
find_loss() {
  local items
  grep -q '"kept": 1' "$1/settings.json" || echo "the settings lost a value"
  ls -d "$1"/*.broken "$1"/*damaged* 2>/dev/null || true
  items=$(count_items "$1")
  [ "${items:--1}" -ge "$2" ] || echo "the state is damaged, or the players lost items"
}

# wait_for_items FOLDER ITEMS: waits up to a minute until the players own more items than that, and prints how many.
wait_for_items() {
  local end=$((SECONDS + 60)) items=
  until [ "${items:-0}" -gt "$2" ]; do
    [ $SECONDS -lt $end ] || { echo "$2"; return; }
    sleep 0.3
    items=$(count_items "$1" 2>/dev/null) || true
  done
  echo saved >>"$1.saves"
  echo "$items"
}

# wait_for_settings FOLDER: waits up to 20 seconds until the game begins to write its settings. Checks without a pause, because
# writing them takes only milliseconds.
wait_for_settings() {
  local end=$((SECONDS + 20))
  touch "$1.begun"
  until [ "$1/settings.json.new" -nt "$1.begun" ] || [ "$1/settings.json" -nt "$1.begun" ]; do
    [ $SECONDS -lt $end ] || return 0
  done
  echo saved >>"$1.saves"
}

kill_often() {
  local folder=$1 game player items loss
  start_virtual_display
  prepare "$folder"
  for ((i = 1; i <= kills / at_once; i++)); do
    items=$(count_items "$folder")
    play "$folder" &
    game=$!
    play_along "$game" &
    player=$!
    case $((i % 3)) in
      0) sleep "$((RANDOM % 9)).$((RANDOM % 900 + 100))" ;;
      1) items=$(wait_for_items "$folder" "$items"); sleep "0.$((RANDOM % 900 + 100))" ;;
      2) sleep "$((RANDOM % 9))"; wait_for_settings "$folder" ;;
    esac
    kill -KILL "$game" 2>/dev/null || echo "$folder: the game had ended by itself"
    wait "$game" "$player" 2>/dev/null || true
    loss=$(find_loss "$folder" "$items")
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
