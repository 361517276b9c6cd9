// Turns a folder of content sources into what a content server offers: bundles, their manifest and the file list.
//
//     content/
//       config/ data/ lua/ base/     data bundles config.ab, data.ab, binary.ab, base.ab: every file by its path
//       ui/common.ab/                a folder that ends in ".ab" is a bundle, here "ui/common.ab"
//         Window.template.json       NAME.KIND.json: asset "Window" of that kind; a data asset is "data"
//         star.png  hit.ogg  Tree.gltf  Fade.glsl  note.txt
//         icons.atlas/               Atlas.h
//         bundle.json                {"main": "Window", "group": 2}, both optional
//
// The main asset comes first; without a named one it is the one called like the bundle, else a template, atlas or data
// asset. "*.protocol" is ProtocolFile.h's text; ConfigSource.h tells which files below "config" are written as JSON.
// What an editor would work out and store in templates and scenes is fields/ComputedFields.h's.
//
// A game without tables, action graphs, behaviour trees or flights gets their bundles, empty: each start opens them.
//
// Scenes that hold colliders on the layer "NavMeshLayer" get their navigation mesh and tile grid (MapGround.h).
//
// The same sources give the same bytes. A bundle that differs from the earlier list gets a version above all of that
// list: so each release has a number of its own, its highest version, by which clients tell which is newer.
#pragma once

#include "engine/files/Files.h"

namespace packing {

struct Order {
    engine::fs::path source, target;
    engine::fs::path earlierList;      // none: the list that lies in `target`, if any
    std::string platform = "Windows";  // the manifest's bundle is named after it
    // Of the game's program, which the client doesn't know: templates may name them.
    std::set<std::string> ownComponents = {};
};

struct Result {
    size_t bundles = 0, changed = 0;
    uint64_t bytes = 0;
    std::string listMd5;
    engine::fs::path missingList = {};  // path of the earlier list if it doesn't exist; the release is then number 1
};

// Throws with the source file's name.
Result Pack(const Order& order);

// What comes with the program: some bundles of a packed release, and a file list of just these.
void Ship(const engine::fs::path& release, const engine::fs::path& target, const std::vector<std::string>& bundles);

}  // namespace packing
