# Sourced by play, serve, test, bench and tools/release: finds the programs and libraries that this machine lacks, and installs them or says how.

export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 DOTNET_CLI_UI_LANGUAGE=en DOTNET_SKIP_WORKLOAD_INTEGRITY_CHECK=1
output=${ArtifactsPath:-$PWD/artifacts}

# .NET may lie there, and only terminals know of it.
PATH=$PATH:${HOME-}/.dotnet

# Programs look for .NET in the folder of the system, unless DOTNET_ROOT names another one.
if [ -z "${DOTNET_ROOT-}" ] && sdks=$(dotnet --list-sdks 2>/dev/null) && [ -n "$sdks" ]; then
    # The last line is like "10.0.100 [/home/anna/.dotnet/sdk]".
    sdks=${sdks##*\[}
    export DOTNET_ROOT=${sdks%[/\\]sdk\]*}
fi

# Lists of PACKAGE:THING: a Debian package, and a library or command that it brings.
window_needs=(
    libfontconfig1:libfontconfig.so.1 libgl1:libGL.so.1 libegl1:libEGL.so.1
    libxcursor1:libXcursor.so.1 libxi6:libXi.so.6 libxrandr2:libXrandr.so.2 libxkbcommon0:libxkbcommon.so.0
)
screen_needs=(xvfb:Xvfb xauth:xauth xdotool:xdotool openbox:openbox procps:ps)
database_needs=(postgresql:postgres)

# tell_help "$@": if the first argument is --help, prints the second line of the script, and ends.
tell_help() {
    [ "${1-}" = --help ] || [ "${1-}" = -h ] || return 0
    (cd "$OLDPWD" && sed -n '2s/^# //p' "$0")
    exit
}

fail() {
    printf '%s\n' "$@" >&2
    exit 1
}

has_sdk=
need_sdk() {
    [ -z "$has_sdk" ] || return 0
    local get="Get it from https://dot.net (Ubuntu: sudo apt-get install dotnet-sdk-10.0), then start this again." said
    command -v dotnet >/dev/null || fail "Fernwick Fair is built with the .NET SDK 10, which is not installed here." "$get"
    said=$(DOTNET_SYSTEM_GLOBALIZATION_INVARIANT=1 dotnet --version 2>&1) ||
        fail "Fernwick Fair is built with the .NET SDK 10. The dotnet of this machine says:" "$said" "" "$get"
    has_sdk=yes
}

# build PROJECT CONFIGURATION [OPTION ...]: builds the project, and prints only errors and the dots of `show`.
build() {
    need
    show "Building, which takes a few minutes the first time" \
        compile "$1" -restore -nologo -verbosity:quiet -property:Configuration="$2" "${@:3}" >&2
}

# Each project repeats that packages can't be fetched: one line is enough.
compile() {
    local status=0 said
    said=$(dotnet msbuild "$@" 2>&1) || status=$?
    if [[ $said == *"error NU1301"* ]]; then
        said="The first build needs the internet. $(grep -m 1 'error NU1301' <<<"$said")"
    fi
    [ -z "$said" ] || echo "$said"
    return "$status"
}

# show TEXT COMMAND ...: prints the text and the output of the command, and a dot every five seconds while it runs.
show() {
    local tick='((tick))'
    printf '%s .' "$1"
    {
        while sleep 5 >/dev/null && kill -0 $$ 2>/dev/null; do echo "$tick"; done &
        ticks=$! status=0
        "${@:2}" </dev/null 2>&1 || status=$?
        kill $ticks 2>/dev/null || true
        exit $status
    } | {
        dots=yes
        while IFS= read -r line || [ -n "$line" ]; do
            if [ "$line" = "$tick" ]; then
                printf .
                dots=yes
            else
                [ -z "$dots" ] || echo
                dots=
                printf '%s\n' "${line//"$tick"/}"
            fi
        done
        [ -z "$dots" ] || echo
    }
}

can_install() { [ "$(uname -s)" = Linux ] && command -v apt-get >/dev/null; }

# missing PACKAGE:THING ...: prints those of these pairs whose library or command this machine lacks.
missing() {
    local libraries each
    libraries=$(PATH=$PATH:/usr/sbin:/sbin ldconfig -p 2>/dev/null) || true
    for each; do
        [[ $libraries == *"${each#*:}"[\ .]* ]] || command -v "${each#*:}" >/dev/null ||
            { [ "$each" = "${database_needs[0]}" ] && tools/postgres; } || echo "$each"
    done
}

# need [PACKAGE:THING ...] [-- PACKAGE:THING ...]: installs the packages that Linux lacks; macOS and Windows have all of them. If that fails, goes on
# without those behind `--`. Call this once for everything that a script needs, because somebody may have to install the packages by hand.
need() {
    need_sdk
    [ "$(uname -s)" = Linux ] || return 0
    [ -z "$(find "$output" ! -user "$(id -u)" ! -type l ! -writable -print -quit 2>/dev/null)" ] ||
        fail "Another user has built the game here, such as root. Make the files yours, then start this again:" "sudo chown -R $(id -un) '$output'"
    # .NET needs the library ICU, whose package has another name in each version of Debian. libicu-dev has the same name everywhere, and installs ICU.
    local musts=(libicu-dev:libicuuc.so) lacks
    while [ $# -gt 0 ] && [ "$1" != -- ]; do
        musts+=("$1")
        shift
    done
    lacks=$(missing "${musts[@]}" "${@:2}")
    [ -z "$lacks" ] || (install $lacks) || [ -z "$(missing "${musts[@]}")" ] || exit 1
}

# install PACKAGE:THING ...: installs the packages, or says how to do it by hand.
install() {
    can_install || fail "Missing here: ${*#*:}" "Install the packages of your system that bring them, then start this again."
    local packages=("${@%%:*}") as_root=
    if [ "$(id -u)" -ne 0 ]; then
        as_root=sudo
        # Ask for the password before `show` prints its dots.
        command -v sudo >/dev/null && echo "Missing here: ${packages[*]}. To install them, sudo may ask for your password." >&2 && sudo true ||
            fail "Ask whoever looks after this computer to run this as root, then start again:" "apt-get update && apt-get install ${packages[*]}"
    fi
    show "Installing ${packages[*]}" run_apt >&2 ||
        fail "That did not work. Run this yourself, then start again:" \
            "${as_root:+sudo }dpkg --configure -a && ${as_root:+sudo }apt-get update && ${as_root:+sudo }apt-get install ${packages[*]}"
}

# Prints the output of apt-get only after a failure. Leave `Dpkg::Use-Pty` on: it keeps Ctrl+C from ending dpkg at work, with packages half installed.
run_apt() {
    local said
    said=$(
        exec 2>&1
        $as_root apt-get -qq update || true
        $as_root env DEBIAN_FRONTEND=noninteractive apt-get -qq install -y --no-install-recommends -o DPkg::Lock::Timeout=120 "${packages[@]}"
    ) || { echo "$said" && return 1; }
}

# need_database PACKAGE:THING ...: installs these packages and PostgreSQL.
need_database() {
    if can_install; then need "$@" "${database_needs[@]}"; else need "$@"; fi
    tools/postgres || fail "PostgreSQL is missing here. $get_database"
}
get_database="Get it from https://www.postgresql.org/download (macOS: brew install postgresql), then start this again."
