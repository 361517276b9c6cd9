#include "client/frame/base/Utility.h"

#include "engine/core/Transform.h"

namespace client {

void Utility::SetupPlatformName(const std::string& name) {
    PlatformName = name.empty() ? GetPlatformForAssetBundles(Platform::kind) : name;
}

const std::string& Utility::GetPlatformName() {
    if (PlatformName.empty()) SetupPlatformName("");
    return PlatformName;
}

std::string Utility::GetPlatformForAssetBundles(PlatformKind platform) {
    switch (platform) {
        case PlatformKind::OSXPlayer:
            return "OSX";
        case PlatformKind::WindowsPlayer:
            return "Windows";
        case PlatformKind::IPhonePlayer:
            return "iOS";
        case PlatformKind::Android:
            return "Android";
        case PlatformKind::WebGLPlayer:
            return "WebGL";
    }
    return "";
}

std::string Utility::GetNodePathTree(const Transform& trans, std::string_view split, const Transform* root) {
    std::string path = trans.name();
    for (const Transform* at = &trans; at != root && at->parent(); at = at->parent())
        path = at->parent()->name() + std::string(split) + path;
    return path;
}

}  // namespace client
