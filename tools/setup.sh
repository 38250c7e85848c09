# What ./play and ./test share: installing what is missing, building, running with a local server.
# They source this file from the root of the repo.

packages=(
    # tools
    ca-certificates ccache clang-19 clang-format-19 cmake libclang-rt-19-dev lld-19 llvm-19 ninja-build pkg-config
    # engine
    libbullet-dev libcurl4-openssl-dev libegl-dev libfreetype-dev libfribidi-dev libgles-dev libglm-dev
    libharfbuzz-dev libopenal-dev libpng-dev libpugixml-dev libsdl2-dev libsodium-dev nlohmann-json3-dev
    # drawing with or without a graphics card, and the fonts
    fonts-noto-core fonts-wqy-microhei libegl-mesa0 libgl1-mesa-dri
    # server
    libcpp-httplib-dev libsqlite3-dev libssl-dev zlib1g-dev
    # tests
    libbenchmark-dev libgtest-dev
)

install_missing() {
    local installed missing=() package
    installed=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n' "${packages[@]}" 2>/dev/null || true)
    for package in "${packages[@]}"; do
        grep -qx "installed $package" <<< "$installed" || missing+=("$package")
    done
    if [ ${#missing[@]} = 0 ]; then return; fi

    echo "Installing ${missing[*]}"
    local as_root=()
    if [ "$(id -u)" != 0 ]; then
        command -v sudo > /dev/null || { echo "Please install these packages as root, then start again." >&2; exit 1; }
        as_root=(sudo)
    fi
    "${as_root[@]}" apt-get -q update
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get -qy -o DPkg::Lock::Timeout=600 \
        install --no-install-recommends "${missing[@]}"
}

# build KIND [TARGET...]: KIND is test, play or draft and names the folder below build/.
build() {
    local kind=$1
    shift
    if ! grep -qsFx "CMAKE_HOME_DIRECTORY:INTERNAL=$PWD" "build/$kind/CMakeCache.txt"; then
        rm -rf "build/$kind"  # made elsewhere, before this folder was moved or copied
    fi
    if [ ! -f "build/$kind/build.ninja" ]; then
        local options=(-DCMAKE_BUILD_TYPE="${kind^}")
        if [ "$kind" != play ]; then options+=(-DCMAKE_COMPILE_WARNING_AS_ERROR=ON); fi
        cmake -S . -B "build/$kind" -G Ninja "${options[@]}" > /dev/null
    fi
    ln -sfn "$kind/compile_commands.json" build/compile_commands.json  # where editors look
    # With the sanitizers a file takes up to 2 GB to compile. Where memory is short they come one after the other, or the
    # system would end the compiler.
    local jobs=()
    if [ "$kind" = test ] && [ "$(awk '/^MemTotal/ {print int($2 / 1e6)}' /proc/meminfo)" -lt 6 ]; then
        jobs=(--parallel "${CMAKE_BUILD_PARALLEL_LEVEL:-1}")
    fi
    cmake --build "build/$kind" "${jobs[@]}" ${1:+--target "$@"}
}

# play_game [ARGS]: builds the game and runs it, with a local server unless ARGS name one with --server.
play_game() {
    local own_server=yes for_server=() for_game=()
    while [ $# -gt 0 ]; do
        case $1 in
            --holiday) for_server+=("$1" "${2:-}"); shift ;;
            --server) own_server=no; for_game+=("$1") ;;
            *) for_game+=("$1") ;;
        esac
        shift || true
    done
    build play game-client game-server
    server='' game=''
    trap '{ kill $game $server; wait $game $server; } 2> /dev/null || true' EXIT  # they end with this script
    if [ $own_server = yes ]; then
        # Its first line says that it is ready.
        exec {ready}< <(exec build/play/game-server "${for_server[@]}")
        server=$!
        if ! read -r -u $ready; then
            if (: < /dev/tcp/127.0.0.1/8443) 2> /dev/null; then
                echo "If the game or its server is already running on this machine, close it, or join it as a second player:"
                echo "    ./play --server 127.0.0.1:8443 --data /tmp/second-player"
                echo "If it has no window any more, \"pkill game-server\" ends it."
            fi >&2
            return 1
        fi
    fi
    # In the background, or a signal to this script would wait until the game ends; Ctrl+C still reaches both.
    (trap - INT; exec build/play/game-client "${for_game[@]}") &
    game=$!
    wait $game
}
