#!/bin/sh
# Plays the real game in a real window, as a person does: with mouse, keys, clipboard and task bar. All other tests
# play without a window. This one has a display of its own, and touches nothing of the person's.
#   window.sh GAME [OPTION...]
set -eu
for tool in Xvfb cwm xdotool wmctrl xsel; do
  command -v $tool >/dev/null || { echo "This test needs $tool. ./test installs it." >&2; exit 1; }
done
home=$(mktemp -d)
unset WAYLAND_DISPLAY XAUTHORITY
export HOME="$home" PATH="$home:$PATH" LC_ALL=C DBUS_SESSION_BUS_ADDRESS=disabled:
export SDL_VIDEODRIVER=x11 SDL_AUDIODRIVER=disk SDL_DISKAUDIOFILE="$home/sound"

# Tries something until it succeeds. That takes long on a busy machine.
soon() {
  latest=$(($(seconds) + 180))
  until "$@"; do
    [ "$(seconds)" -lt $latest ] || { echo "In vain for three minutes: $*" >&2; exit 1; }
    sleep 0.05
  done
}
seconds() { cut -d. -f1 /proc/uptime; }  # the date jumps when a machine that has just started asks for the time
has_window() { window=$(xdotool search --onlyvisible --name '^Fletchwork$'); }
has_ended() { ! kill -0 "$game" 2>/dev/null; }
notes() { grep -qs "$1" "$home/data/events.log"; }
is_wide() { eval "$(xdotool getwindowgeometry --shell "$window")"; [ "$WIDTH" -gt "$HEIGHT" ]; }
plays_music() { size=$(wc -c <"$home/sound"); sleep 0.3; [ "$size" != "$(wc -c <"$home/sound")" ]; }
rests() { ! plays_music; }

# tap X Y: hundredths of the window, from its upper left corner
tap() {
  eval "$(xdotool getwindowgeometry --shell "$window")"
  xdotool mousemove --window "$window" $((WIDTH * $1 / 100)) $((HEIGHT * $2 / 100)) \
    mousedown 1 sleep 0.1 mouseup 1 sleep 0.3
}
# Above the arrow's head, where no later tap can mean another arrow.
taps_arrow() { tap 50 22; notes g_tutorial_action; }
opens_link() { tap 50 47; grep -q https:// "$home/opened"; }
# If the clipboard's owner is slow to answer, SDL empties the clipboard. So each time the text is copied again.
sends_pasted_letter() {
  echo "More arrows, please" | xsel --input --clipboard
  tap 50 40; xdotool key ctrl+v; tap 59 50
  grep -q "ticket for the support desk" "$home/log"
}

start() {
  "$@" --device small_tablet --data "$home/data" >"$home/log" 2>&1 &
  game=$!
  soon has_window
}
close() {
  wmctrl -c Fletchwork  # as the X of the window, or of the task bar
  soon has_ended
  wait "$game"
}

# Without -noreset, the display would throw out a window manager that comes just when a lone tool leaves.
Xvfb -noreset -displayfd 1 -screen 0 1280x1024x24 -nolisten tcp >"$home/display" 2>"$home/log" &
screen=$!
trap '[ $? = 0 ] || cat "$home/log" >&2; kill $screen; wait; rm -rf "$home"' EXIT
trap 'exit 1' HUP INT TERM
soon test -s "$home/display"
DISPLAY=:$(cat "$home/display")
export DISPLAY
cwm -c /dev/null 2>/dev/null &
printf '#!/bin/sh\necho "$1" >>"%s/opened"\n' "$home" >"$home/xdg-open"
chmod +x "$home/xdg-open"
touch "$home/opened" "$home/sound"

start "$@"
soon notes g_tutorial_display
soon taps_arrow
soon plays_music
xdotool windowminimize --sync "$window"
soon rests
wmctrl -a Fletchwork
soon plays_music
soon xdotool windowfocus --sync "$window"
xdotool key F2
soon is_wide
xdotool windowminimize "$window"
soon rests
close

start "$@"
soon notes "g_game_continue .* progress=1$"
close

start "$@" --open about
soon opens_link
close

start "$@" --open rate_us_feedback
soon sends_pasted_letter
close
