/*
 * Reports the screen's measures to scripts and converts positions between cameras and canvases.
 * Conversions between canvases take two steps: a camera projects the world position to a screen
 * point, which is then expressed in the local coordinates of the receiving rectangle. If that
 * second step fails, the result is a zero vector, whereas a missing tagged camera or an incomplete
 * configuration entry throws.
 */
#include "client/frame/config/AppDataModel.h"
#include "client/gui/guide/GuideItem.h"
#include "client/gui/kit/CSGUIManager.h"
#include "client/script_api/ui/UIHelper.h"
#include "engine/core/Errors.h"
#include "engine/render/Render.h"
#include "engine/text/Text.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

// ---- the size of the screen

static std::vector<float> Configured(const char* key, std::vector<float> measured) {
    // A missing or blank entry leaves the measured values as they are.
    const std::string text(Trim(AppDataModel::AppConfig_GetString(key).value_or("")));
    if (text.empty()) return measured;
    const std::vector<std::string> parts = Split(text, ',');
    if (parts.size() < 4) throw FormatError(fmt::format("\"{}\" has to hold four numbers, not \"{}\"", key, text));
    // A part that is no number becomes 0 and does not fall back to the measured value: "0, 1920,
    // x, 1080" gives 0, 1920, 0, 1080. Parts after the fourth are ignored. The list passed in must
    // already hold four values, since they are overwritten in place.
    for (size_t i = 0; i < 4; ++i) measured[i] = ParseNumber<float>(Trim(parts[i])).value_or(0);
    return measured;
}
std::vector<float> UIHelperScreen::GetScreenSafeArea() {
    const Rect safe = Render::safeArea();
    return Configured("safearea", {safe.min().x, safe.max().x, safe.min().y, safe.max().y});
}
std::vector<float> UIHelperScreen::GetScreenInfo() {
    const Rect safe = Render::safeArea();
    return Configured("screeninfo",
                      {safe.width, safe.height, float(Render::screenWidth()), float(Render::screenHeight())});
}

// ---- converting positions between cameras

static const Camera& Tagged(const std::string& tag) {
    const SceneObject* object = SceneObject::FindWithTag(tag);
    // Only the object that FindWithTag returns is examined. If it has no Camera, the result is the
    // same exception as for an unknown tag.
    const Camera* camera = object ? object->GetComponent<Camera>() : nullptr;
    if (!camera) throw MissingObject(fmt::format("there is no camera tagged \"{}\"", tag));
    return *camera;
}
Vec3 UIHelperScreen::WorldToScreenPoint(const std::string& camTag, const SceneObject& object) {
    return Tagged(camTag).WorldToScreen(object.transform().position());
}
Vec3 UIHelperScreen::ScreenToWorldPoint(const std::string& camTag, const Vec3& point) {
    return Tagged(camTag).ScreenToWorld(point);
}
Vec3 UIHelperScreen::TransferWorldPosition(int sourceIndex, int targetIndex, const Vec3& point) {
    return CSGUIManager::UICameras().TransferWorldPosition(sourceIndex, targetIndex, point);
}

// ---- converting positions between canvases

Vec2 UIHelperScreen::WorldToAnchoredPoint(int sourceCamIndex, const Vec3& point, int targetCamIndex,
                                          RectTransform& target) {
    const CameraList& cameras = CSGUIManager::UICameras();
    const Vec3 screen = cameras.WorldToScreenPoint(sourceCamIndex, point);
    // The source camera's depth is dropped, as a canvas position needs only x and y. A failed
    // conversion returns (0, 0), which the caller cannot tell from a real result at the origin.
    return ScreenPlace::ToLocal(target, {screen.x, screen.y}, cameras.GetCamera(targetCamIndex)).value_or(Vec2());
}

Vec2 UIHelperScreen::TargetToLocalPoint(const Transform& transform, const SceneObject& target) {
    const Canvas* there = Canvas::Above(target.transform());
    // Without a canvas above the target there is no camera to project with, so this returns zero
    // without the log entry written below.
    if (!there) return {};
    const Vec2 screen = ScreenPlace::Of(target.transform().position(), there->camera());
    const Canvas* here = Canvas::Above(transform);
    const RectTransform* rect = RectTransform::From(const_cast<Transform*>(&transform));
    // Each side uses the camera of its own canvas, since the two may differ. The camera is null if
    // no canvas lies above the transform.
    const auto local = rect ? ScreenPlace::ToLocal(*rect, screen, here ? here->camera() : nullptr) : std::nullopt;
    if (!local) LogError("Target Screen Point To Local Point Failed");
    return local.value_or(Vec2());
}

Vec2 UIHelperScreen::GetGuideItemLocalPoint(const Transform& transform, const SceneObject& target) {
    const GuideItem* item = target.GetComponent<GuideItem>();
    return item ? item->GetLocalPosition(transform) : Vec2();
}

}  // namespace client
