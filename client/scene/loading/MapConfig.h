// A map's configuration record, the text "config" of its bundle "scenemap/NAME/config.ab": which scene it is, and where
// that lies. Little-endian: int32 version 0, the five texts, four zeros, two empty texts.
//
//     MapConfig config = MapConfig::Read(*text);        // throws FormatError when it is damaged or too new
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
