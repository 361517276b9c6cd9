// Turns a folder of content sources into the files that a content server offers: bundles, their manifest and the file
// list.
//
//     content/
//       config/ data/ lua/ base/     the bundles config.ab, data.ab, binary.ab, base.ab; files are found by path
//       ui/common.ab/                each folder whose name ends in ".ab" is a bundle, here "ui/common.ab"
//         Window.template.json       NAME.KIND.json: the asset "Window" of the kind "template"; data assets: "data"
//         star.png  hit.ogg  Tree.gltf  Fade.glsl  note.txt
//         icons.atlas/               becomes an atlas (Atlas.h)
//         bundle.json                {"main": "Window", "group": 2}, both optional
//
// Working files of authors, such as "Window.psd", may be beside the assets; they aren't packed.
//
// The main asset is the first one in a bundle. If bundle.json names none, it is the asset with the bundle's name,
// otherwise a template, atlas or data asset. "*.protocol" files are described in ProtocolFile.h, the JSON files below
// "config" in ConfigSource.h, and the values that are computed for templates and scenes in fields/ComputedFields.h.
//
// The client opens the bundles of tables, action graphs, behaviour trees and flights at every start, so a game that
// doesn't use them gets them empty.
//
// Scenes with colliders on the layer "NavMeshLayer" get a navigation mesh and a tile grid (MapGround.h).
//
// Equal sources result in equal bytes. A bundle that differs from the earlier file list gets a version above all
// versions in that list. The highest version is the release's number, by which clients recognise a newer release.
// Bundles that haven't changed since the earlier release aren't compressed again, but kept or copied.
#pragma once

#include "engine/files/Files.h"

namespace packing {

struct Order {
    engine::fs::path source, target;
    // file list of the previous release, in the folder with its files; it must exist. If empty, the list in `target` is
    // used, if there is one
    engine::fs::path earlierList;
    // Also the name of the manifest's bundle. "Android" and "iOS" get compressed pictures (PhonePictures.h).
    std::string platform = "Windows";
    // Component classes that only the game's own program registers; templates may use them.
    std::set<std::string> ownComponents = {};
};

struct Result {
    int number = 0;  // the release's number: the highest version in its file list
    size_t bundles = 0, changed = 0;
    uint64_t bytes = 0;
    std::string listMd5;
    // where the previous release's file list was expected in `target`, if there is none; the new release then has the
    // number 1
    engine::fs::path missingList = {};
};

// Packs the sources into a release. If a source file has an error, throws an exception that names the file. Throws,
// too, if the source folder contains no bundles, or lacks the folder "base" although the last release had it: clients
// couldn't start with such a release.
Result Pack(const Order& order);

// Copies the given bundles of a packed release to `target`, to be installed with the program, and writes a file list of
// them.
void Ship(const engine::fs::path& release, const engine::fs::path& target, const std::vector<std::string>& bundles);

}  // namespace packing
