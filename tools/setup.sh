# Brings what the game is built with and runs on. Sourced by ./play and ./test; quick when all is there.

cd "$(dirname "${BASH_SOURCE[0]}")/.."

say() { printf '\033[1m%s\033[0m\n' "$*"; }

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

install_missing() {
    local packages
    packages=$(missing_packages | tr '\n' ' ')
    if [ -n "${packages// /}" ]; then
        say "Installing: $packages"
        local root=""
        [ "$(id -u)" = 0 ] || root=sudo
        $root apt-get update -qq
        DEBIAN_FRONTEND=noninteractive $root apt-get install -y -qq $packages >/dev/null
    fi
    if [ ! -d node_modules/@colyseus/core ] || [ package-lock.json -nt node_modules/.package-lock.json ]; then
        say "Fetching the room server and the fonts"
        npm ci --silent --ignore-scripts
    fi
}

copy_fonts() {
    mkdir -p build/fonts
    cp -u node_modules/galmuri/dist/Galmuri{7,9}.ttf /usr/share/fonts/opentype/unifont/unifont.otf build/fonts/
    cp -u node_modules/galmuri/ofl.md build/fonts/Galmuri-OFL.md
    cp -u /usr/share/doc/fonts-unifont/copyright build/fonts/Unifont-copyright.txt
}

# build PRESET [TARGET …]
build() {
    local preset=$1
    shift
    [ -f "build/$preset/build.ninja" ] || say "Preparing the $preset build"
    cmake --preset "$preset" ${CI:+-DGAME_WERROR=ON} >"build/$preset.log" 2>&1 || { cat "build/$preset.log"; return 1; }
    say "Building ($preset)"
    cmake --build "build/$preset" ${1:+--target "$@"} >"build/$preset.log" 2>&1 || { tail -n 60 "build/$preset.log"; return 1; }
}

install_missing
copy_fonts
