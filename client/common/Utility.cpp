/*
 * Settles on one platform name, either set by the caller or derived from the running platform, and
 * keeps it for later calls.
 */
#include "client/common/Utility.h"

namespace client {

void Utility::SetupPlatformName(const std::string& name) {
    PlatformName = name.empty() ? GetPlatformForAssetBundles(Platform::kind) : name;
}

const std::string& Utility::GetPlatformName() {
    // Resolves the name at first use, so SetupPlatformName needn't be called before; a name set
    // earlier is kept.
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

}  // namespace client
