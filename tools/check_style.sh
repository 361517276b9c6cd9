#!/usr/bin/env bash
# Says which files stray from .clang-format. To mend them: tools/check_style.sh -i
cd "$(dirname "$0")/.." || exit 1
strict=(--dry-run --Werror)
[ "${1:-}" = -i ] && strict=(-i)
git ls-files -co --exclude-standard '*.h' '*.cpp' '*.inl' | xargs -P "$(nproc)" -n 40 clang-format-19 "${strict[@]}"
