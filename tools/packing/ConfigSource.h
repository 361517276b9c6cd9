// What people write as JSON below "config" and the client reads in forms of its own:
//
//     rawdata/NAME.json                   TableSource.h; so are the tables that lie elsewhere, "lookup/skilllookupV2"
//     setting/assetbundle_property.json   [{"abname": "ui/a.ab", "bootLoad": true, "isStatic": true}]
//     setting/objpath.json                {"12": {"name": "cart", "points": [{"position": [0, 0, 3], "weight": 1}]}}
//     setting/teleport_path.json          [{"srcSceneID": 1, "dstSceneID": 2, "Paths": [101, 102]}]
//     lookup/effectLifetime.json          {"effect/fire.ab": 3000, "effect/glow.ab": 0}; 0 for endless ones
//     lookup/idleEffectGroupData.json     [{"name": "FireSword", "effects": [{"assetbundleName": "effect/fire.ab",
//                                           "HPName": "HP_BLADE"}], "backgroundEffects": [...]}]
//     lookup/sprite_animations.json       {"001": {"richtext_fmt": "<quad ani={0}/>",
//                                           "assetbundlename": "ui/faces.ab"}}
//
// A path's length, and its id when that is its key, may be left out. The client asks for all of these: those without a
// source are written empty, except that ways between scenes are found in the table of teleports (TeleportRoutes.h).
// "lookup/spritealtas", which bundle holds which sprite, comes from the atlases.
#pragma once

#include "tools/packing/BundleFolder.h"

namespace packing {

// `name` is the path below "config" without extension, in lower case; a table's loses the part that names its rows.
// False for files that have no other form: they stay as they are.
bool ConvertConfig(std::string& name, engine::Bytes& bytes, const std::string& source);

// Adds to "config.ab", if there is one, what has no source.
void CompleteConfig(std::vector<BundleSource>& bundles);

}  // namespace packing
