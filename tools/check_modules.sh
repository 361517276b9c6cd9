#!/usr/bin/env bash
# Lists includes between the modules of client/ that violate the order given in client/README.md.
cd "$(dirname "$0")/.." || exit 1
modules=$(sed -n '/^    app |/,/^$/p' client/README.md)
[ -n "$modules" ] || { echo "client/README.md doesn't list the order of the modules"; exit 1; }
grep -rnoE '^#include "client/\w+/' --include='*.h' --include='*.cpp' --include='*.inl' client/*/ |
    awk -F'[/:"]' -v modules="$modules" '
        BEGIN {
            count = split(modules, floors, "|")
            for (i = 1; i <= count; ++i) for (n = split(floors[i], names, /[ \n]+/); n > 0; --n) floor[names[n]] = i
        }
        {
            from = $2
            match($0, /#include "client\/[a-zA-Z0-9_]+/)
            to = substr($0, RSTART + 17, RLENGTH - 17)
            file = substr($0, 1, index($0, ":#include") - 1)
            if (!(from in floor)) { print file ": client/README.md does not list the module " from; bad = 1 }
            else if (floor[to] < floor[from]) { print file ": " from " includes " to ", which lies above it"; bad = 1 }
        }
        END { exit bad }'
