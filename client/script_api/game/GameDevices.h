// Files, graphics settings and information about the device, for scripts.
//
//     local text = Lua.GameInterface.ReadEncodeFileInWritable("notes.txt")
#pragma once

#include "client/Common.h"

namespace client {

class GameDevices {
public:
    using Text = std::optional<std::string>;

    // ---- files whose names and contents are encoded, see IFileProcessor. If a file can't be read, the functions log
    // an error and return nil.
    static std::string TranslateFileName(const std::string& fileName);
    static Text ReadEncodeFileInStreamingAssets(const std::string& fileName);
    static Text ReadEncodeFileInWritable(const std::string& fileName);
    static std::string GenMD5(const std::string& val);

    // ---- voice chat
    static void InitGCloudVoice();
    static bool GetGCloudVoiceApplyState();

    // ---- graphics settings
    static void SetGlobalLOD(int lodLevel);
    static void SetGlobalLODDefaultValue(int lodLevel);
    static void SetSkinWeights(int val);  // bones per vertex: 1, 2 or 4
    static int GetScreenRefreshRate();
    static void SetScreenRefreshRate(int rate);
    static void AddScreenSaverModeSet(int time);
    static void SetBackgroundLoadingPriority(int level);

    // ---- for developers; there is no profiler, so these settings are only stored
    static inline bool isProfiling = false, EnableProfilerSample = false, EnableFormatStringOutput = false;
    static void Profiler_Enable(bool value) { isProfiling = value; }
    static void ProfilerSample_Init(bool enableSample, bool enableFormat) {
        EnableProfilerSample = enableSample;
        EnableFormatStringOutput = enableFormat;
    }

    // ---- the device
    static int GetCurrentInternetReachability();
    static int GetSystemMemorySize();
    static int GetProcessorFrequency();
    static std::string GetDeviceModel();
    static std::string GetDeviceUniqueIdentifier();
    static float GetBatteryInfo();
    static std::string GetOperatingSystem();

    BOOST_DESCRIBE_CLASS(GameDevices, (),
                         (TranslateFileName, ReadEncodeFileInStreamingAssets, ReadEncodeFileInWritable, GenMD5,
                          InitGCloudVoice, GetGCloudVoiceApplyState, SetGlobalLOD, SetGlobalLODDefaultValue,
                          SetSkinWeights, GetScreenRefreshRate, SetScreenRefreshRate, AddScreenSaverModeSet,
                          SetBackgroundLoadingPriority, Profiler_Enable, ProfilerSample_Init,
                          GetCurrentInternetReachability, GetSystemMemorySize, GetProcessorFrequency, GetDeviceModel,
                          GetDeviceUniqueIdentifier, GetBatteryInfo, GetOperatingSystem),
                         (), ())
};

}  // namespace client
