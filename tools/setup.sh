# Brings what the game is built with and runs on. Sourced by ./play and ./test.

cd "$(dirname "${BASH_SOURCE[0]}")/.."

say() { if [ -t 1 ]; then printf '\033[1m%s\033[0m\n' "$*"; else echo "$*"; fi; }
give_up() { echo "$*" >&2; exit 1; }
trap 'exit 130' INT  # also when the command at work ends well after Ctrl-C
export NODE_NO_WARNINGS=1  # Node 18 calls experimental what the room server uses

# Installs and fetches what is missing. Quick when all is there; after an interruption it goes on where it was.
prepare() {
    install_packages
    if [ package-lock.json -nt node_modules/.package-lock.json ]; then
        say "Fetching the practice server, the fonts and the voice library"
        npm ci --ignore-scripts --loglevel=error >/dev/null ||
            give_up "They could not be fetched. Is this machine online? Then start this again."
    fi
    mkdir -p build/fonts build/voice
    cp -u node_modules/galmuri/dist/Galmuri{7,9}.ttf /usr/share/fonts/opentype/unifont/unifont{,_upper}.otf build/fonts/
    cp -u node_modules/galmuri/ofl.md build/fonts/Galmuri-OFL.md
    cp -u /usr/share/doc/fonts-unifont/copyright build/fonts/Unifont-copyright.txt
    cp -u node_modules/@livekit/rtc-ffi-bindings-linux-*/*.node build/voice/livekit.node
    cp -u /usr/share/common-licenses/Apache-2.0 build/voice/LiveKit-licence.txt
}

# build PRESET [TARGET …]
build() {
    local preset=$1 log=build/$1.log quiet=--quiet fresh=
    shift
    [ ! -t 1 ] || quiet=
    # A copied or moved folder still knows its old place.
    local cache=build/$preset/CMakeCache.txt
    [ ! -f "$cache" ] || [ "$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$cache")" -ef . ] || fresh=--fresh
    say "Building ($preset)"
    cmake --preset "$preset" $fresh ${CI:+-DGAME_WERROR=ON} >"$log" 2>&1 || { cat "$log" >&2; return 1; }
    cmake --build "build/$preset" ${1:+--target "$@"} -- $quiet
}

# What must be there, and the package that brings it. Only what is missing is installed: a machine may have its
# own Node, which Debian's would fight.
missing_packages() {
    while read -r package test; do
        eval "$test" >/dev/null 2>&1 || echo "$package"
    done <<'LIST'
clang-19 command -v clang++-19
lld-19 command -v ld.lld-19
libclang-rt-19-dev test -d /usr/lib/llvm-19/lib/clang/19/lib/linux
cmake command -v cmake
ninja-build command -v ninja
pkg-config command -v pkg-config
libsdl2-dev test -f /usr/include/SDL2/SDL.h
libsdl2-image-dev test -f /usr/include/SDL2/SDL_image.h
libsdl2-ttf-dev test -f /usr/include/SDL2/SDL_ttf.h
libsdl2-mixer-dev test -f /usr/include/SDL2/SDL_mixer.h
protobuf-compiler command -v protoc
libprotobuf-dev ls /usr/lib/*/libprotobuf-lite.a
libspeexdsp-dev test -f /usr/include/speex/speex_echo.h
libcurl4-openssl-dev ls /usr/include/*/curl/curl.h
libssl-dev test -f /usr/include/openssl/evp.h
libboost-dev test -f /usr/include/boost/beast.hpp
nlohmann-json3-dev test -f /usr/include/nlohmann/json.hpp
libgtest-dev test -f /usr/include/gtest/gtest.h
libbenchmark-dev test -f /usr/include/benchmark/benchmark.h
fonts-unifont test -f /usr/share/fonts/opentype/unifont/unifont.otf
nodejs command -v node
npm command -v npm
LIST
}

install_packages() {
    local packages
    packages=$(missing_packages | xargs)
    [ -n "$packages" ] || return 0
    say "Installing $packages"
    as_root "exec 2>&1
        apt-get update -qq
        DEBIAN_FRONTEND=noninteractive apt-get install -qq --no-install-recommends \
            -o DPkg::Lock::Timeout=600 -o APT::Status-Fd=1 $packages" | show_progress ||
        give_up "They could not be installed. That takes Debian 12, a network and the right to install: then start this again."
}

# Debian comes without sudo when root was given a password.
as_root() {
    if [ "$(id -u)" = 0 ]; then sh -c "$1"
    elif command -v sudo >/dev/null; then sudo sh -c "$1"
    else echo "Root's password is needed." >&2; su -lc "$1"
    fi
}

# Makes one changing line of apt's reports, such as "pmstatus:cmake:60.1:Unpacking cmake", and tells its first error.
show_progress() {
    trap 'echo " Stopping as soon as apt has ended what it began"' INT  # it must not lose its reader before
    local line fault=
    while read -r line; do
        if [[ $line =~ ^..status:.*:([0-9]+)\.[0-9]+:(.*) ]]; then
            [ ! -t 1 ] || printf '\r\033[K%3d %%  %s' "${BASH_REMATCH[1]}" "${BASH_REMATCH[2]}"
        elif [[ $line == E:* ]]; then
            fault=${fault:-$line}
        fi
    done
    [ ! -t 1 ] || printf '\r\033[K'
    [ -z "$fault" ] || echo "$fault" >&2
}
