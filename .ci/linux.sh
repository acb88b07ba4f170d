# Sourced by ./play and ./test: the system packages that the game needs on Linux, and a virtual display.

export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1

# build PROJECT [publish]: builds a project and prints the output only if it fails. With "publish" it is precompiled and starts faster.
build() {
  if ! command -v dotnet >/dev/null; then
    echo "The .NET SDK 10 is missing: https://dotnet.microsoft.com/download" >&2
    return 1
  fi
  [ -d "$root/artifacts/bin" ] || echo "Building; the first time takes a minute or two."
  local output
  if ! output=$(cd "$root" && dotnet "${2:-build}" "$1" -c Release -v quiet -nologo </dev/null 2>&1); then
    echo "$output" >&2
    return 1
  fi
}

# need_packages LIBRARY_OR_COMMAND=PACKAGE...: installs the packages of missing libraries and commands.
need_packages() {
  [ "$(uname)" = Linux ] || return 0
  local libraries pair what missing=()
  libraries=$(PATH=$PATH:/sbin:/usr/sbin ldconfig -p 2>/dev/null || true)
  for pair in "$@"; do
    what=${pair%%=*}
    if [[ $libraries != *"$what "* ]] && ! command -v "$what" >/dev/null; then
      missing+=("${pair#*=}")
    fi
  done
  [ ${#missing[@]} -gt 0 ] || return 0

  local as_root=()
  if [ "$(id -u)" -ne 0 ]; then
    as_root=(sudo -n)
  fi
  if ! command -v apt-get >/dev/null || ! "${as_root[@]}" true 2>/dev/null; then
    echo "Please install these system packages, then start again. On Debian and Ubuntu: sudo apt-get install ${missing[*]}" >&2
    return 1
  fi
  echo "Installing system packages: ${missing[*]}"
  local log
  log=$(mktemp)
  if ! { "${as_root[@]}" apt-get -q -o DPkg::Lock::Timeout=300 update &&
         "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get -q -y -o DPkg::Lock::Timeout=300 install --no-install-recommends "${missing[@]}"
       } >"$log" 2>&1 </dev/null; then
    cat "$log" >&2
    rm -f "$log"
    return 1
  fi
  rm -f "$log"
}

window_packages=(
  libGL.so.1=libgl1 libX11.so.6=libx11-6 libXrandr.so.2=libxrandr2 libXinerama.so.1=libxinerama1
  libXi.so.6=libxi6 libXcursor.so.1=libxcursor1
)

# start_virtual_display: starts a virtual display, which ends with the script, and sets DISPLAY.
start_virtual_display() {
  local report number=
  report=$(mktemp)
  Xvfb -displayfd 3 -screen 0 1280x1440x24 -nolisten tcp -noreset 3>"$report" >/dev/null 2>&1 </dev/null &
  virtual_display=$!
  trap 'kill "$virtual_display" 2>/dev/null && wait "$virtual_display" || true' EXIT
  for _ in {1..150}; do
    read -r number <"$report" && break
    kill -0 "$virtual_display" 2>/dev/null || break
    sleep 0.1
  done
  rm -f "$report"
  if [ -z "$number" ]; then
    echo "The virtual display (Xvfb) did not start." >&2
    return 1
  fi
  export DISPLAY=:$number LIBGL_ALWAYS_SOFTWARE=1
}
