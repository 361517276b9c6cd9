// The platform's name as bundle folders bear it, and the way to a node as text.
#pragma once

#include "client/Common.h"
#include "engine/platform/Platform.h"

namespace engine {
class Transform;
}

namespace client {

class Utility {
public:
    static inline std::string PlatformName;

    // An empty name stands for the running platform's.
    static void SetupPlatformName(const std::string& name);
    static const std::string& GetPlatformName();
    static std::string GetPlatformForAssetBundles(PlatformKind platform);

    // "root/body/hand": from the top, or from `root` when it is above.
    static std::string GetNodePathTree(const Transform& trans, std::string_view split, const Transform* root = nullptr);
};

}  // namespace client
