// Other positions and sizes for parts of windows on certain devices, from one file of the content:
//
//     {"ui/bag.ab": {"resolutions": {"2340x1080": {"resolutionInfo": {"anchorMin": {"x": 0, "y": 0}, ...},
//                                                  "childsResolution": {"Frame/Title": {...}}}}}}
//
//     CSGUIDeviceAutoFit::SetCurrentResolution("2340x1080");
//     CSGUIDeviceAutoFit::LoadConfig("config/setting/devices.ab", "layouts");
//     CSGUIDeviceAutoFit::ApplyResolution("ui/bag.ab", window.sceneObject());
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/platform/DeviceInfo.h"

namespace engine {
class TextAsset;
}

namespace client {

struct CSGUIDeviceLayoutResolutionInfo {
    bool isDislodgeAction = false;  // switches off the window's transitions
    Vec2 anchorMin, anchorMax, anchoredPosition, sizeDelta, pivot;
    Vec3 localScale;
    int direction = 0;   // side of the cutout for which the offset applies: 1 left, -1 right, 0 never
    Vec2 offsetForBang;  // moves the element away from the cutout
    BOOST_DESCRIBE_CLASS(CSGUIDeviceLayoutResolutionInfo, (),
                         (isDislodgeAction, anchorMin, anchorMax, anchoredPosition, sizeDelta, pivot, localScale,
                          direction, offsetForBang),
                         (), ())
};

// The layout of a window on one kind of device.
class CSGUIDeviceLayoutResolution {
public:
    CSGUIDeviceLayoutResolutionInfo resolutionInfo;
    // layouts of the window's parts, by their paths
    std::map<std::string, CSGUIDeviceLayoutResolutionInfo> childsResolution;

    void Apply(SceneObject& window) const;
    void RemoveChildResolutionInfo(const std::string& path) { childsResolution.erase(path); }
    Vec3 GetChildResolutionAnchoredPosition(const std::string& childPath) const;
    Vec2 GetChildResolutionSizeDelta(const std::string& childPath) const;

    BOOST_DESCRIBE_CLASS(CSGUIDeviceLayoutResolution, (), (resolutionInfo, childsResolution), (), ())
};

// The layouts of a window on all kinds of devices.
class CSGUIDeviceLayout {
public:
    std::map<std::string, CSGUIDeviceLayoutResolution> resolutions;

    void SetDeviceLayoutResolution(const std::string& resolutionId, CSGUIDeviceLayoutResolution layoutResolution) {
        resolutions[resolutionId] = std::move(layoutResolution);
    }
    void RemoveDeviceLayoutResolution(const std::string& resolutionId) { resolutions.erase(resolutionId); }
    bool IsEmpty() const { return resolutions.empty(); }
    const CSGUIDeviceLayoutResolution* GetDeviceLayoutResolution(const std::string& resolutionId) const;

    BOOST_DESCRIBE_CLASS(CSGUIDeviceLayout, (), (resolutions), (), ())
};

// Applies the layouts for this device. Windows are identified by the names of their bundles. A window without a layout
// in the file stays unchanged, and queries about it return zero.
class CSGUIDeviceAutoFit {
public:
    static void LoadConfig(const std::string& assetBundleName, const std::string& configName);
    static void OnAssetLoadFinish(std::string_view json);
    // Keeps only the layouts of this device. To select another one, the file has to be loaded again.
    static void SetCurrentResolution(const std::string& resolutionId);
    static void SetLandscapeFactor(float leftFactor, float rightFactor);
    static void SetLandscape(ScreenOrientation orientation);
    static float landscapeFactor() { return s_currentLandscapeFactor; }

    static void ApplyResolution(const std::string& assetbundleName, SceneObject* window);
    static Vec3 GetWindowResolutionAnchoredPosition(const std::string& assetBundleName);
    static Vec3 GetWindowChildResolutionAnchoredPosition(const std::string& assetBundleName,
                                                         const std::string& childPath);
    static Vec2 GetWindowResolutionSizeDelta(const std::string& assetBundleName);
    static Vec2 GetWindowChildResolutionSizeDelta(const std::string& assetBundleName, const std::string& childPath);

    BOOST_DESCRIBE_CLASS(CSGUIDeviceAutoFit, (),
                         (LoadConfig, SetCurrentResolution, SetLandscapeFactor, SetLandscape, ApplyResolution,
                          GetWindowResolutionAnchoredPosition, GetWindowChildResolutionAnchoredPosition,
                          GetWindowResolutionSizeDelta, GetWindowChildResolutionSizeDelta),
                         (), ())

private:
    static const CSGUIDeviceLayoutResolution& LayoutOf(const std::string& assetBundleName);

    static inline std::map<std::string, CSGUIDeviceLayout> s_AllLayout;
    static inline std::map<std::string, CSGUIDeviceLayoutResolution> s_CurrentDeviceLayout;
    static inline std::string s_CurrentDeviceLayoutName;
    static inline float s_landscapeLeftFactor = 1, s_landscapeRightFactor = -1, s_currentLandscapeFactor = 1;
};

}  // namespace client
