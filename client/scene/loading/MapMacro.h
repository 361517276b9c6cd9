// Names by which map scenes and the client find each other's objects.
#pragma once

namespace client {

struct MapMacro {
    static constexpr const char *EffectRoot = "[AssetBundle]EffectRoot", *MapRoot = "[AssetBundle]MapRoot",
                                *Audio3DRoot = "[AssetBundle]Audio3DRoot";
    static constexpr const char* MapResInfoNode = "MapResInfoNode";  // a tag
};

}  // namespace client
