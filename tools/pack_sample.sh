#!/usr/bin/env bash
# pack_sample.sh BIN WORLD: packs the sample content as players receive it, with the tools in BIN. WORLD/release is what
# the content server offers, WORLD/shipped what is installed with the program.
set -euo pipefail
cd "$(dirname "$0")/.."
bin=$1 world=$2
rm -rf "$world/content" "$world/shipped"
mkdir -p "$world/release"
cp -r sample/content "$world/content"
"$bin/sample_models" "$world/content"
"$bin/packer" "$world/content" "$world/release"
"$bin/packer" --ship "$world/release" "$world/shipped/Windows" \
    Windows base.ab binary.ab config.ab data.ab preload/shaderloader_pak.ab actions.ab behavior.ab
mkdir -p "$world/shipped/films"
cp sample/films/*.mp4 "$world/shipped/films"
