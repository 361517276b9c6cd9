/*
 * Replaces the positions and sizes of windows by those configured for one device. LoadConfig fills
 * s_AllLayout when the file arrives, and SetCurrentResolution copies the chosen device's layouts
 * to s_CurrentDeviceLayout, from which ApplyResolution and the queries read. The device can be
 * selected before or after loading, since its name is remembered and a finished load selects it
 * again. ApplyResolution has to follow both steps, because a window is not revisited when its
 * layout arrives later.
 */
#include "client/gui/screen/CSGUIDeviceAutoFit.h"

#include "client/assets/loaders/AssetLoader.h"
#include "client/ui/transitions/UITransition.h"
#include "engine/content/TextAsset.h"
#include "engine/json/Records.h"
#include "engine/ui/RectTransform.h"

namespace client {

namespace {
void Place(Transform& transform, const CSGUIDeviceLayoutResolutionInfo& info) {
    RectTransform* rect = RectTransform::From(&transform);
    if (!rect) return;
    rect->SetAnchors(info.anchorMin, info.anchorMax);
    rect->SetPivot(info.pivot);
    rect->SetSizeDelta(info.sizeDelta);
    // The offset counts only if factor and direction have the same sign. With the default factor 1
    // for landscape left, direction 1 yields max(1, 0) = 1 and the full offset, while direction -1
    // yields max(-1, 0) = 0 and none.
    const float offset = std::max(CSGUIDeviceAutoFit::landscapeFactor() * float(info.direction), 0.0f);
    rect->SetAnchoredPosition(info.anchoredPosition + info.offsetForBang * offset);
    rect->SetLocalScale(info.localScale);
}
// Gives the configured position without the offset that Place adds for the cutout.
Vec3 At(const CSGUIDeviceLayoutResolutionInfo& info) {
    return {info.anchoredPosition.x, info.anchoredPosition.y, 0};
}
}  // namespace

// ---- one window

void CSGUIDeviceLayoutResolution::Apply(SceneObject& window) const {
    // The transitions are stopped before anything is placed, so that they do not work against the
    // new layout. The window's flag covers the transitions of its parts as well; the flag in a
    // part's own layout is not read.
    if (resolutionInfo.isDislodgeAction) {
        for (UITransition* transition : window.GetComponentsInChildren<UITransition>()) {
            transition->SetEnabled(false);
            transition->CallEntryWhenEnanbled = false;
            transition->StopTransition();
        }
    }
    Place(window.transform(), resolutionInfo);
    for (const auto& [path, info] : childsResolution)
        if (Transform* child = window.transform().Find(path)) Place(*child, info);
}

Vec3 CSGUIDeviceLayoutResolution::GetChildResolutionAnchoredPosition(const std::string& childPath) const {
    const auto found = childsResolution.find(childPath);
    return found == childsResolution.end() ? Vec3{} : At(found->second);
}
Vec2 CSGUIDeviceLayoutResolution::GetChildResolutionSizeDelta(const std::string& childPath) const {
    const auto found = childsResolution.find(childPath);
    return found == childsResolution.end() ? Vec2{} : found->second.sizeDelta;
}

const CSGUIDeviceLayoutResolution* CSGUIDeviceLayout::GetDeviceLayoutResolution(const std::string& resolutionId) const {
    const auto found = resolutions.find(resolutionId);
    return found == resolutions.end() ? nullptr : &found->second;
}

// ---- all windows

void CSGUIDeviceAutoFit::LoadConfig(const std::string& assetBundleName, const std::string& configName) {
    AssetLoader::LoadAsset<TextAsset>(assetBundleName, configName,
                                      [](TextAsset* file, const AssetRefPtr&) {
                                          if (file) OnAssetLoadFinish(file->text());
                                      },
                                      {eABLoadPriority::eBelowNormal});
}
void CSGUIDeviceAutoFit::OnAssetLoadFinish(std::string_view json) {
    // While no device is selected, the call below returns at once and the layouts wait in
    // s_AllLayout for a later SetCurrentResolution.
    s_AllLayout = ReadJson<decltype(s_AllLayout)>(json, "device layouts");
    SetCurrentResolution(s_CurrentDeviceLayoutName);
}

void CSGUIDeviceAutoFit::SetCurrentResolution(const std::string& resolutionId) {
    if (resolutionId.empty()) return;
    s_CurrentDeviceLayoutName = resolutionId;
    // A further call without a new load finds s_AllLayout empty and so ends with no layouts at
    // all, even for the same id.
    s_CurrentDeviceLayout.clear();
    for (auto& [window, layouts] : s_AllLayout)
        if (const auto* layout = layouts.GetDeviceLayoutResolution(resolutionId))
            s_CurrentDeviceLayout.emplace(window, *layout);
    s_AllLayout.clear();
}

void CSGUIDeviceAutoFit::SetLandscapeFactor(float leftFactor, float rightFactor) {
    s_landscapeLeftFactor = leftFactor;
    s_landscapeRightFactor = rightFactor;
    // Puts the new factors into effect now if the screen is in landscape, instead of at the next
    // rotation.
    SetLandscape(DeviceInfo::orientation);
}
void CSGUIDeviceAutoFit::SetLandscape(ScreenOrientation orientation) {
    // Other orientations keep the last factor. A change affects later placements; windows already
    // placed do not move.
    if (orientation == ScreenOrientation::LandscapeRight) s_currentLandscapeFactor = s_landscapeRightFactor;
    if (orientation == ScreenOrientation::LandscapeLeft) s_currentLandscapeFactor = s_landscapeLeftFactor;
}

void CSGUIDeviceAutoFit::ApplyResolution(const std::string& assetbundleName, SceneObject* window) {
    const auto found = s_CurrentDeviceLayout.find(assetbundleName);
    if (window && found != s_CurrentDeviceLayout.end()) found->second.Apply(*window);
}

const CSGUIDeviceLayoutResolution& CSGUIDeviceAutoFit::LayoutOf(const std::string& assetBundleName) {
    // Static, so that the returned reference stays valid; its default values are the answer for an
    // unknown window.
    static const CSGUIDeviceLayoutResolution none;
    const auto found = s_CurrentDeviceLayout.find(assetBundleName);
    return found == s_CurrentDeviceLayout.end() ? none : found->second;
}
Vec3 CSGUIDeviceAutoFit::GetWindowResolutionAnchoredPosition(const std::string& assetBundleName) {
    return At(LayoutOf(assetBundleName).resolutionInfo);
}
Vec3 CSGUIDeviceAutoFit::GetWindowChildResolutionAnchoredPosition(const std::string& assetBundleName,
                                                                  const std::string& childPath) {
    return LayoutOf(assetBundleName).GetChildResolutionAnchoredPosition(childPath);
}
Vec2 CSGUIDeviceAutoFit::GetWindowResolutionSizeDelta(const std::string& assetBundleName) {
    return LayoutOf(assetBundleName).resolutionInfo.sizeDelta;
}
Vec2 CSGUIDeviceAutoFit::GetWindowChildResolutionSizeDelta(const std::string& assetBundleName,
                                                           const std::string& childPath) {
    return LayoutOf(assetBundleName).GetChildResolutionSizeDelta(childPath);
}

}  // namespace client
