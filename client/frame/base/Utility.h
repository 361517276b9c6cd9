// The platform's name as used for bundle folders, and the path of a node as text.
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

    // Sets the platform's name. An empty name selects that of the running platform.
    static void SetupPlatformName(const std::string& name);
    static const std::string& GetPlatformName();
    static std::string GetPlatformForAssetBundles(PlatformKind platform);

    // Returns "root/body/hand" for `split` "/": the path from the top of the hierarchy, or from `root` if that is an
    // ancestor.
    static std::string GetNodePathTree(const Transform& trans, std::string_view split, const Transform* root = nullptr);
};

}  // namespace client
