// Converts the files below "config" that people write as JSON into the formats that the client reads:
//
//     rawdata/NAME.json                   a table (TableSource.h), as are some files elsewhere: "lookup/skilllookupV2"
//     setting/assetbundle_property.json   [{"abname": "ui/a.ab", "bootLoad": true, "isStatic": true}]
//     setting/objpath.json                {"12": {"name": "cart", "points": [{"position": [0, 0, 3], "weight": 1}]}}
//     setting/teleport_path.json          [{"srcSceneID": 1, "dstSceneID": 2, "Paths": [101, 102]}]
//     lookup/effectLifetime.json          {"effect/fire.ab": 3000, "effect/glow.ab": 0}; 0: infinite
//     lookup/idleEffectGroupData.json     [{"name": "FireSword", "effects": [{"assetbundleName": "effect/fire.ab",
//                                           "HPName": "HP_BLADE"}], "backgroundEffects": [...]}]
//     lookup/sprite_animations.json       {"001": {"richtext_fmt": "<quad ani={0}/>",
//                                           "assetbundlename": "ui/faces.ab"}}
//
// A path's length can be left out, and its id, too, if it equals the key. The client needs all of these files: those
// without a source are written empty, except for the routes between scenes, which are computed from the table of
// teleports (TeleportRoutes.h). "lookup/spritealtas", which tells the bundle of each sprite, is created from the
// atlases.
#pragma once

#include "tools/packing/BundleFolder.h"

namespace packing {

// Converts one file. Returns false, and changes nothing, if the file is packed as it is. `name` is the path below
// "config" in lower case, without the extension. A table's file may also name the class of its rows; that part of the
// name is removed.
bool ConvertConfig(std::string& name, engine::Bytes& bytes, const std::string& source);

// Adds to "config.ab", if that exists, all files that the client needs and that have no source.
void CompleteConfig(std::vector<BundleSource>& bundles);

}  // namespace packing
