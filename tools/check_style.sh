#!/usr/bin/env bash
# Lists files whose format differs from .clang-format. To reformat them: tools/check_style.sh -i
cd "$(dirname "$0")/.." || exit 1
strict=(--dry-run --Werror)
[ "${1:-}" = -i ] && strict=(-i)
find . \( -path './build*' -o -path ./out -o -path ./.git \) -prune -o \( -name '*.h' -o -name '*.cpp' -o -name '*.inl' \) -print0 | xargs -0 -P "$(nproc)" -n 40 clang-format-19 "${strict[@]}"
