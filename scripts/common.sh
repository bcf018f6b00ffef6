# What ./play and ./check share. Sourced, with $root set to the top of the checkout.

harmless='[^][";#\|<>]'
if ! [[ $root =~ ^($harmless|\[$harmless*\])*$ ]] || [[ $root = *'$('* || $root = *'${'* ]]; then
    echo "CMake can't build where a folder's name has \" ; # \\ | < > \$( \${ or half a pair of [ ]: $root" >&2
    exit 1
fi

# As after a `sudo ./play`.
owner=$(find "$root/build" -maxdepth 2 ! -type l ! -writable -printf '%u\n' -quit 2>/dev/null || true)
if [ -n "$owner" ]; then
    printf 'The folder build/ belongs to %s, at least in part. This makes it yours:\n\n    sudo chown -R %s %q\n\n' \
        "$owner" "$(id -un)" "$root/build" >&2
    exit 1
fi

# Qt wants UTF-8, which a bare system doesn't set.
[ "$(locale charmap 2>/dev/null)" = UTF-8 ] || export LC_ALL=C.UTF-8

# Qt warns at each start where a session has no folder of its own, as in a container.
if [ -z "${XDG_RUNTIME_DIR:-}" ]; then
    export XDG_RUNTIME_DIR=$root/build/runtime
    mkdir -p -m 700 "$XDG_RUNTIME_DIR"
fi

# install_missing_packages LIST...: the lists are files in scripts/.
install_missing_packages() {
    command -v dpkg-query >/dev/null || return 0 # not Debian: scripts/packages.txt says what to bring
    local wanted missing
    wanted=$(cd "$root/scripts" && grep -hv '^#' "$@" | sort)
    missing=$(comm -23 <(echo "$wanted") \
        <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' $wanted 2>/dev/null | sed -n 's/^installed //p' | sort -u) | xargs)
    [ -n "$missing" ] || return 0
    if [ "$(id -u)" != 0 ]; then
        printf 'Some packages are missing. Run this, then try again:\n\n    sudo apt-get install %s\n\n' "$missing" >&2
        exit 1
    fi
    apt-get update -qq >&2
    DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $missing >&2
}

# configure PRESET [OPTION...]: the presets are those of CMakePresets.json.
configure() {
    cmake -S "$root" --preset "$@" --log-level=WARNING >&2 && touch "$root/build/$1/configured"
}

# build PRESET TARGET...
build() {
    local preset=$1
    shift
    # Newer presets, too: what an older checkout has set up may lack a target.
    [ "$root/build/$preset/configured" -nt "$root/CMakePresets.json" ] || configure "$preset"
    # Where editors look for it. Not every disk has links.
    ln -sfn "$preset/compile_commands.json" "$root/build/compile_commands.json" 2>/dev/null || true
    cmake --build "$root/build/$preset" --target "$@" >&2
}
