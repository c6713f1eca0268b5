# What ./play and ./check share: packages, builds and finding what was built. Sourced, from the project's folder.

install_packages() {
    if ! command -v dpkg-query >/dev/null; then
        echo "No Debian here: see to the packages of packages.txt yourself."
        return
    fi
    local missing
    missing=$(comm -13 <(dpkg-query -W -f='${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p' | sort -u) \
        <(grep -v '^#' packages.txt | sort -u))
    [ -n "$missing" ] || return 0
    if [ "$(id -u)" != 0 ]; then
        echo "Missing packages. Install them and start again:"
        echo "  sudo apt-get install" $missing
        exit 1
    fi
    echo "Installing" $missing
    export DEBIAN_FRONTEND=noninteractive
    apt-get update -qq && apt-get install -qq -y --no-install-recommends $missing </dev/null >/dev/null
}

# build FOLDER [CMAKE OPTION...]
build() {
    local folder=$1 log
    shift
    # What was compiled once serves every copy of the project on this machine.
    export CCACHE_BASEDIR=$PWD CCACHE_NOHASHDIR=1
    echo "Building in $folder"
    if [ ! -f "$folder/build.ninja" ]; then
        mkdir -p "$folder"
        log=$folder/configure.log
        cmake -S . -B "$folder" -G Ninja -DCMAKE_CXX_COMPILER_LAUNCHER=ccache "$@" >"$log" 2>&1 || { cat "$log"; exit 1; }
    fi
    cmake --build "$folder"
}

# program FOLDER NAME: the path of a program built there
program() {
    find "$1" -type f -name "$2" -perm -u+x -print -quit | grep . || { echo "$2 was not built in $1" >&2; return 1; }
}
