# Sourced by `run` and `test`: installs missing packages and configures the compiler cache. Writes its logs to build/,
# since several users may share /tmp.
mkdir -p build

# Installs the packages of tools/packages.txt that are missing. `a|b` there means that either package is sufficient;
# apt-get installs the first one that is available.
install_missing() {
    local missing=() installed
    local wanted=$(cat tools/packages.txt)
    if ! command -v apt-get >/dev/null; then
        echo "This system has no apt-get to install packages with. README.md shows how to play in a container."
        echo "The build needs these packages, here by their names in Debian:"
        echo "$wanted"
        exit 1
    fi
    # One query for all packages; it fails when one is unknown, but still prints the others.
    installed=$(dpkg-query -W -f='${Package} ${Status}\n' ${wanted//|/ } 2>/dev/null | sed -n 's/ install ok installed$//p' || true)
    for package in $wanted; do
        grep -qxE "${package//+/\\+}" <<< "$installed" || missing+=("${package//|/ | }")
    done
    [ ${#missing[@]} -eq 0 ] && return
    local list=$(printf ', %s' "${missing[@]}")
    list=${list:2}
    echo "Installing ${#missing[@]} packages: $list"
    local as_root=""
    if [ "$(id -u)" != 0 ]; then
        if ! command -v sudo >/dev/null; then
            echo "Installing packages needs root rights, and sudo is not installed. As root, run:"
            echo "  apt-get satisfy --no-install-recommends \"$list\""
            exit 1
        fi
        as_root=sudo
    fi
    $as_root apt-get update -qq || echo "The package lists could not be updated; trying with the old ones."
    # Nothing is removed without the user's consent. Different versions of a library's headers can't be installed together.
    $as_root env DEBIAN_FRONTEND=noninteractive apt-get satisfy -y -q --no-remove --no-install-recommends "$list" > build/packages.log 2>&1 && return
    local removed=$(apt-get satisfy -s --no-install-recommends "$list" 2>/dev/null | sed -n 's/^Remv \([^ ]*\).*/\1/p' | sort -u)
    if [ -n "$removed" ]; then
        echo "They can't be installed together with these packages of this system:" $removed
        echo "If those may be removed, run:"
        echo "  ${as_root:+$as_root }apt-get satisfy --no-install-recommends \"$list\""
        echo "README.md shows how to play in a container instead."
    else
        tail -n 8 build/packages.log
        echo "Installing packages failed. Full log: build/packages.log"
    fi
    exit 1
}

# Shows the progress of ninja: on a terminal as one line that is updated, otherwise as a line every 30 seconds.
show_progress() {
    local line counter told=$SECONDS
    while IFS= read -r line; do
        [[ $line == \[*/*\]* ]] || continue
        counter="${line%%]*}]"
        if [ -t 1 ]; then
            printf '\r  %s' "$counter"
        elif ((SECONDS - told >= 30)); then
            told=$SECONDS
            echo "  $counter"
        fi
    done
    [ ! -t 1 ] || printf '\r\033[K'
}

# Runs CMake for a preset if its options or the project's path have changed. CMake would keep the old ones, so its cache
# is deleted first.
configure() {
    local folder=build/$1 asked
    asked=$(pwd; cat CMakePresets.json CMakeLists.txt cmake/*.cmake)
    # An interrupted build can leave the folder without build.ninja.
    [ "$asked" != "$(cat "$folder/configured" 2>/dev/null)" ] || [ ! -f "$folder/build.ninja" ] || return 0
    rm -f "$folder/CMakeCache.txt"
    cmake --preset "$1" > build/cmake.log 2>&1 || { tail -n 20 build/cmake.log; exit 1; }
    echo "$asked" > "$folder/configured"
}

# Returns the number of compilers to run at once: one per processor, unless memory is short. Some files need 800 MB.
count_jobs() {
    local processors=$(nproc) by_memory=$(awk '/^MemTotal/ { print int($2 / 800000) }' /proc/meminfo)
    echo $((by_memory < 1 ? 1 : by_memory < processors ? by_memory : processors))
}

# Builds targets with a preset: build PRESET TARGET... Waits while another ./run or ./test builds in the same folder.
build() {
    local preset=$1 building
    shift
    mkdir -p "build/$preset"
    exec {building}< "build/$preset"
    flock -n $building || { echo "Waiting for another build in build/$preset"; flock $building; }
    # ccache only caches precompiled headers with these settings; see cmake/House.cmake.
    export CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime CCACHE_PCH_EXTSUM=1 CCACHE_NOHASHDIR=1 CCACHE_BASEDIR=$PWD
    configure "$preset"
    if ! (set -o pipefail; ninja -C "build/$preset" -j "$(count_jobs)" "$@" 2>&1 | tee "build/$preset/build.log" | show_progress); then
        grep -E 'error|undefined|FAILED' -A 3 "build/$preset/build.log" | head -n 40
        echo "The build failed. Full log: build/$preset/build.log"
        exit 1
    fi
    exec {building}<&-
}
