// Power saving when nobody has touched the screen for a long time.
#include "client/render/quality/SavePowerModeSet.h"

#include "client/frame/MsgDispatcher.h"
#include "client/frame/device/PhoneNativeHelper.h"
#include "engine/core/SceneObject.h"
#include "engine/input/Input.h"
#include "engine/math/Numbers.h"
#include "engine/platform/Application.h"
#include "engine/render/Render.h"

namespace client {
namespace {

constexpr const char* countdown = "CoolTimeStart";

// Returns whether a touch with a single finger has begun in this frame.
bool OneTouchBegan() {
    return Input::touches().size() == 1 && Input::touches()[0].phase == TouchPhase::Began;
}

}  // namespace

void SavePowerModeSet::SetApplicationResolution(float scale) {
    RestoreResolution();
    Render::SetResolution(ToInt(float(Render::screenWidth()) * scale), ToInt(float(Render::screenHeight()) * scale));
}
void SavePowerModeSet::RestoreResolution() {
    Render::SetResolution(0, 0);
}
void SavePowerModeSet::ControlFps(int needFps) {
    Application::targetFrameRate = needFps;
}
void SavePowerModeSet::ClosScreenSleep() {
    Application::neverSleep = true;
}
void SavePowerModeSet::ShowMask(bool show) {
    if (maskImg) maskImg->sceneObject().SetActive(show);
}

// Dims the screen. If it is already dimmed, the original brightness is kept as the value to restore.
void SavePowerModeSet::EnterSaveMode() {
    IPhoneNative& phone = PhoneNativeHelperManager::Instance();
    if (!std::exchange(dimmed_, true)) currentBrightness = phone.GetBrightness();
    phone.SetBrightness(0.1f);
}
void SavePowerModeSet::ExitSaveMode() {
    dimmed_ = false;
    PhoneNativeHelperManager::Instance().SetBrightness(currentBrightness);
}
void SavePowerModeSet::AppStateChangeAndRecover() {
    if (isSaveMode) ExitSaveMode();
}

void SavePowerModeSet::Start() {
    mySetValue = 1;
    ShowMask(false);
    ClosScreenSleep();
}

void SavePowerModeSet::Update() {
    const bool isOn = mySetValue >= 1, wakes = OneTouchBegan();
    if (!isOn || wakes) CancelInvoke(countdown);
    if (!wakes) return;
    coolTime = myTime;
    if (isOn) InvokeRepeating(countdown, 1, 1);
    if (!std::exchange(isSaveMode, false)) return;
    ShowMask(false);
    ExitSaveMode();
}

void SavePowerModeSet::CoolTimeStart() {
    if (--coolTime > 0) return;
    EnterSaveMode();
    isSaveMode = true;
    ShowMask(true);
    CancelInvoke(countdown);
}

void SavePowerModeSet::OnApplicationPause(bool paused) {
    if (paused) AppStateChangeAndRecover();
}
void SavePowerModeSet::OnApplicationFocus(bool focused) {
    if (focused && isSaveMode) EnterSaveMode();
}

void ScreenSaverModeSet::Start() {
    coolTime = myTime;
    mySetValue = 1;
}
void ScreenSaverModeSet::Update() {
    if (mySetValue < 1) return CancelInvoke(countdown);
    if (Input::IsMouseDown(0) || OneTouchBegan()) Refresh();
}
void ScreenSaverModeSet::Refresh() {
    CancelInvoke(countdown);
    coolTime = myTime;
    InvokeRepeating(countdown, 1, 1);
}
void ScreenSaverModeSet::CoolTimeStart() {
    if (--coolTime > 0) return;
    EnterScreenSaverMode();
    CancelInvoke(countdown);
}
void ScreenSaverModeSet::EnterScreenSaverMode() {
    MsgDispatcher::SendMessage(GlobalEventType::EVT_ENTER_SCREEN_SAVER);
}

}  // namespace client
