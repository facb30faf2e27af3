# Sourced by play, test, bench and tools/release: finds what this machine lacks, installs it, or says what to do.

export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 DOTNET_CLI_UI_LANGUAGE=en
output=${ArtifactsPath:-$PWD/artifacts}

# Each is the Debian package and the library or command that it brings.
window_needs=(
    libfontconfig1:libfontconfig.so.1 libgl1:libGL.so.1 libegl1:libEGL.so.1
    libxcursor1:libXcursor.so.1 libxi6:libXi.so.6 libxrandr2:libXrandr.so.2 libxkbcommon0:libxkbcommon.so.0
)
test_needs=(postgresql:pg_ctlcluster xvfb:Xvfb xauth:xauth xdotool:xdotool openbox:openbox procps:ps)

fail() {
    printf '%s\n' "$@" >&2
    exit 1
}

need_sdk() {
    dotnet --version >/dev/null 2>&1 && return
    fail "Fernwick Fair is built with the .NET SDK 10, which is not installed here." \
        "Get it from https://dot.net (Ubuntu: sudo apt-get install dotnet-sdk-10.0), then start this again."
}

# build PROJECT CONFIGURATION [OPTION ...]: silent unless something is wrong.
build() {
    need_sdk
    dotnet msbuild "$1" -restore -nologo -verbosity:quiet -property:Configuration="$2" "${@:3}" >&2
}

# need PACKAGE:THING ...
need() {
    [ "$(uname -s)" = Linux ] || return 0
    local libraries each packages=() things=()
    libraries=$(PATH=$PATH:/usr/sbin:/sbin ldconfig -p)
    for each; do
        [[ $libraries == *"${each#*:} "* ]] || command -v "${each#*:}" >/dev/null && continue
        packages+=("${each%%:*}")
        things+=("${each#*:}")
    done
    [ ${#packages[@]} -gt 0 ] || return 0

    command -v apt-get >/dev/null || fail "Missing here: ${things[*]}" \
        "Install the packages of your system that bring them, then start this again."
    local by_hand="apt-get install ${packages[*]}" as_root=
    if [ "$(id -u)" -ne 0 ]; then
        command -v sudo >/dev/null || fail "Something is missing here. Run this as root, then start again: $by_hand"
        as_root=sudo
    fi
    echo "Installing ${packages[*]}." >&2
    $as_root apt-get -qq update >&2 || true
    $as_root env DEBIAN_FRONTEND=noninteractive apt-get -qq install -y --no-install-recommends \
        -o Dpkg::Use-Pty=0 -o DPkg::Lock::Timeout=120 "${packages[@]}" >/dev/null ||
        fail "That did not work. Run this yourself, then start again: sudo $by_hand"
}
