# Sourced by ./play, ./test and .ci/run: the system packages behind the window, the fonts and secure connections.
# As root the missing ones are installed; otherwise the command that does it is printed.

hubbub_packages="libegl1 libgl1 libgl1-mesa-dri libfontconfig1 fonts-nanum fonts-noto-cjk \
libx11-6 libxext6 libxfixes3 libxcursor1 libxrandr2 libxi6 libxss1 libxkbcommon0 \
libwayland-egl1 libdecor-0-plugin-1-cairo ca-certificates"

# Its arguments are further packages.
ensure_system_packages() {
    command -v dpkg-query >/dev/null || return 0 # not Debian: the README lists what is needed

    local missing=""
    for package in $hubbub_packages "$@"; do
        dpkg-query -W -f '${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing="$missing $package"
    done
    [ -z "$missing" ] && return 0

    if [ "$(id -u)" = 0 ]; then
        echo "Installing$missing" >&2
        { apt-get update -qq && DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $missing; } >&2
    else
        echo "Hubbub needs some system packages. Please run:" >&2
        echo "  sudo apt-get update && sudo apt-get install --no-install-recommends$missing" >&2
        return 1
    fi
}

ensure_dotnet() {
    command -v dotnet >/dev/null && return 0
    echo "Hubbub needs the .NET 10 SDK on the PATH (https://dotnet.microsoft.com/download)." >&2
    return 1
}
