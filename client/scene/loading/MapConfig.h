// The configuration record of a map: the name of its scene and the bundle that contains it. Stored as the text asset
// "config" in the bundle "scenemap/NAME/config.ab". Little-endian: int32 version 0, the five strings, four int32 zeros,
// two empty strings.
//
//     MapConfig config = MapConfig::Read(*text);        // throws FormatError if damaged or of another version
#pragma once

#include "client/Common.h"
#include "engine/files/Bytes.h"

namespace client {

struct MapConfig {
    static constexpr int FileVersion = 0;

    std::string id, name, assetBundleName, navConfig, navConfigAssetBundleName;
    BOOST_DESCRIBE_CLASS(MapConfig, (), (id, name, assetBundleName, navConfig, navConfigAssetBundleName), (), ())

    static MapConfig Read(Bytes bytes, const std::string& fileName);
    Bytes Write() const;
};

}  // namespace client
