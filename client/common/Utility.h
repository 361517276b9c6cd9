// The platform's name as bundle folders bear it.
#pragma once

#include "client/Common.h"
#include "engine/platform/Platform.h"

namespace client {

class Utility {
public:
    static inline std::string PlatformName;

    // An empty name stands for the running platform's.
    static void SetupPlatformName(const std::string& name);
    static const std::string& GetPlatformName();
    static std::string GetPlatformForAssetBundles(PlatformKind platform);
};

}  // namespace client
