// Names of objects that map scenes and the client share.
#pragma once

namespace client {

struct MapMacro {
    static constexpr const char *EffectRoot = "[AssetBundle]EffectRoot", *MapRoot = "[AssetBundle]MapRoot",
                                *Audio3DRoot = "[AssetBundle]Audio3DRoot";
    static constexpr const char* MapResInfoNode = "MapResInfoNode";  // tag of the object with the map's MapResInfo
};

}  // namespace client
