// Settings and names that belong to the application as a whole.
#pragma once

#include "client/Common.h"

namespace client {

class IDebugOption {
public:
    virtual ~IDebugOption() = default;
    virtual bool loadDataFromLocalFilePath() const = 0;
    virtual bool loadAppConfigFromStreamingAssetsPath() const = 0;
};

class ReleaseBuildDebugOption : public IDebugOption {
public:
    bool loadDataFromLocalFilePath() const override { return false; }
    bool loadAppConfigFromStreamingAssetsPath() const override { return true; }
};

struct WebGLState {
    bool debugLocalHostMode = false;
};

class ApplicationDefines {
public:
    static inline bool enableAndroidPlinthProxy = true;
    static inline bool autoAntiAliasingFromGPU = false;
    static inline int autoAntiAliasingFromGPUValue = 0;
    static inline WebGLState webGLState;
    static inline int apiLevel = 0;
    static inline std::unique_ptr<IDebugOption> debugOption = std::make_unique<ReleaseBuildDebugOption>();

    static constexpr const char* tag_UITextBestFit = "UITextBestFit";
    static inline const std::string androidGameJarPackageName = "com.lumora.qz";
    static inline const std::string androidPlinthProxy = androidGameJarPackageName + ".PlinthProxy";
    static inline const std::string androidTencentBugly = androidGameJarPackageName + ".TecentBugly";
    static inline const std::string androidAPI = androidGameJarPackageName + ".AndroidAPI";

    // Applies `autoAntiAliasingFromGPUValue` if `autoAntiAliasingFromGPU` is set. Has to be called after each change of
    // the quality level, which sets its own anti-aliasing.
    static void ApplyAutoAntiAliasingFromGPU();
};

}  // namespace client
