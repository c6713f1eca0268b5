# What ./play and ./check share: packages and builds. Sourced, from the project's folder.

# install_packages LIST...
install_packages() {
    if ! command -v dpkg-query >/dev/null; then
        echo "No Debian here: see to the packages of $* yourself."
        return
    fi
    local missing
    missing=$(comm -13 <(dpkg-query -W -f='${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p' | sort -u) \
        <(grep -hv '^#' "$@" | sort -u))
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

# What was compiled once serves every copy of the project on this machine.
export CCACHE_BASEDIR=$PWD CCACHE_NOHASHDIR=1

# configure FOLDER [CMAKE OPTION...]
configure() {
    local folder=$1 log=$1/configure.log
    shift
    [ -f "$folder/build.ninja" ] || echo "The first build takes a few minutes; later ones only what has changed."
    mkdir -p "$folder"
    cmake -S . -B "$folder" -G Ninja -DCMAKE_CXX_COMPILER_LAUNCHER=ccache \
        -DCMAKE_COMPILE_WARNING_AS_ERROR="${WARNINGS_ARE_ERRORS-OFF}" "$@" >"$log" 2>&1 || { cat "$log"; exit 1; }
}

# build FOLDER TARGET...
build() {
    echo "Building in $1"
    cmake --build "$1" --parallel "$(nproc)" --target "${@:2}"
}
