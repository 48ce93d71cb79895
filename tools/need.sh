# Sourced by ./play and ./test: installs what a fresh Debian or Ubuntu lacks (as root), or says what to do.
export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1

missing=()

# need PACKAGE COMMAND...: the package is missing if the command fails
need() {
    local package=$1
    shift
    "$@" >/dev/null 2>&1 || missing+=("$package")
}

has_sdk() { command -v dotnet >/dev/null && dotnet --list-sdks | grep -q '^10\.'; }
has_library() { ldconfig -p | grep -q "$1"; }
has_chinese_font() {
    ls /usr/share/fonts/opentype/noto/NotoSansCJK-* /usr/share/fonts/truetype/wqy/* /usr/share/fonts/truetype/droid/DroidSansFallback* 2>/dev/null | grep -q . ||
        { command -v fc-list >/dev/null && fc-list :lang=zh | grep -q .; }
}

install_missing() {
    if ! has_sdk; then
        [ "$(id -u)" = 0 ] && command -v apt-get >/dev/null && apt-get update -qq
        if command -v apt-cache >/dev/null && apt-cache show dotnet-sdk-10.0 >/dev/null 2>&1; then
            missing+=(dotnet-sdk-10.0)
        else
            echo "The .NET SDK 10 is missing, and this system has no package of it." >&2
            echo "Get it from https://dotnet.microsoft.com/download/dotnet/10.0 and start again." >&2
            exit 3
        fi
    fi
    [ ${#missing[@]} = 0 ] && return
    if ! command -v apt-get >/dev/null; then
        echo "Missing on this system (names as in Debian): ${missing[*]}" >&2
        exit 3
    fi
    if [ "$(id -u)" != 0 ]; then
        echo "Something is missing. Install it with this command, then start again:" >&2
        echo "  sudo apt-get install -y --no-install-recommends ${missing[*]}" >&2
        exit 3
    fi
    echo "Installing ${missing[*]}" >&2
    apt-get update -qq
    DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null || {
        echo "apt-get could not install: ${missing[*]}" >&2
        exit 3
    }
}
