# Sourced by play, test, bench and tools/release: finds what this machine lacks, installs it, or says what to do.

export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 DOTNET_CLI_UI_LANGUAGE=en
output=${ArtifactsPath:-$PWD/artifacts}

# Each is the Debian package and the library or command that it brings.
window_needs=(
    libfontconfig1:libfontconfig.so.1 libgl1:libGL.so.1 libegl1:libEGL.so.1
    libxcursor1:libXcursor.so.1 libxi6:libXi.so.6 libxrandr2:libXrandr.so.2 libxkbcommon0:libxkbcommon.so.0
)
test_needs=(xvfb:Xvfb xauth:xauth xdotool:xdotool openbox:openbox)

fail() {
    printf '%s\n' "$@" >&2
    exit 1
}

need_sdk() {
    dotnet --version >/dev/null 2>&1 && return
    fail "Fernwick Fair is built with the .NET SDK 10, which is not installed here." \
        "Get it from https://dot.net (Ubuntu: sudo apt-get install dotnet-sdk-10.0), then start this again."
}

# need PACKAGE:THING ...
need() {
    [ "$(uname -s)" = Linux ] || return 0
    local libraries need thing packages=() things=()
    libraries=$(PATH=$PATH:/usr/sbin:/sbin ldconfig -p)
    for need; do
        thing=${need#*:}
        [[ $libraries == *"$thing "* ]] || command -v "$thing" >/dev/null && continue
        packages+=("${need%%:*}")
        things+=("$thing")
    done
    [ ${#packages[@]} -eq 0 ] || install "${packages[@]}"
}

# Knows from need() what the packages are wanted for.
install() {
    command -v apt-get >/dev/null || fail "These are missing here: ${things[*]}" \
        "Install the packages of your system that bring them, then start this again."

    local as_root=()
    if [ "$(id -u)" -ne 0 ]; then
        echo "Installing $* (this may ask for your password)." >&2
        as_root=(sudo)
        command -v sudo >/dev/null || fail "Only root can do that: run 'apt-get install $*' as root, then start this again."
    else
        echo "Installing $*." >&2
    fi
    "${as_root[@]}" apt-get -qq update >&2 || true
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get -qq install -y --no-install-recommends -o DPkg::Lock::Timeout=120 "$@" >&2 ||
        fail "That did not work. Run 'sudo apt-get install $*' yourself, then start this again."
}
