#include "client/assets/patch/RebootHelper.h"
#include "client/gui/display/EXPGetEffect.h"
#include "client/hud/floating/CSGUIHUDTextCanvas.h"
#include "client/render/quality/SavePowerModeSet.h"
#include "client/script_api/game/GameNotices.h"
#include "client/script_api/ui/UIHelper.h"
#include "engine/core/MainThread.h"
#include "engine/core/World.h"
#include "engine/files/Files.h"
#include "engine/lua/ScriptState.h"
#include "engine/platform/DeviceInfo.h"
#include "engine/platform/Platform.h"

namespace client {

using My = UIHelperServices;

void My::SpawnSpriteText(int which, const std::string& text, int parentIndex, float x, float y, float z, float dirX,
                         float dirY, float dirZ) {
    if (auto* canvas = CSGUIHUDTextCanvas::Instance())
        canvas->SpawnSpriteText(which, {x, y, z}, text, {dirX, dirY, dirZ}, parentIndex);
}
void My::ChangeFlowCalculateCamera(int cameraIndex, bool activeState, float depth) {
    if (auto* canvas = CSGUIHUDTextCanvas::Instance()) canvas->ChangeCalculateCamera(cameraIndex, activeState, depth);
}
void My::ClearFlow() {
    if (auto* canvas = CSGUIHUDTextCanvas::Instance()) canvas->Clear();
}
void My::PlayExpGetEffect(float x, float y, float z, bool force) {
    EXPGetEffect::NewEffect({x, y, z}, force);
}
void My::DoLuaStr(const std::string& code) {
    ScriptState::current().Run(code);
}

// ---- files

bool My::CheckDirectionExists(const std::string& path) {
    std::error_code error;
    return fs::is_directory(path, error);
}
void My::CreateDirectory(const std::string& path) {
    fs::create_directories(path);
}

// ---- device and program

std::string My::GetPlatform() {
    if (Platform::kind == PlatformKind::WindowsPlayer) return "Windows";
    if (Platform::kind == PlatformKind::IPhonePlayer) return "iOS";
    return Platform::kind == PlatformKind::Android ? "Android" : "Else";
}
float My::GetBatteryLevel() {
    return DeviceInfo::batteryLevel;
}
void My::SaveModeChange(int changeValue, float resolutionScale) {
    if (changeValue < 1)
        SavePowerModeSet::RestoreResolution();
    else
        SavePowerModeSet::SetApplicationResolution(resolutionScale);
}
void My::Reboot() {
    RebootHelper::Reboot();
}
// The scripts that ask must outlive the call.
void My::Exit() {
    MainThread::Post([] { World::current().Quit(); });
}
void My::OpenGameWebForWinPC(SceneObject*, const std::string&) {
    if (Platform::kind != PlatformKind::WindowsPlayer) GameNotices::SendPlayerNotify("此接口只支持Windows PC");
}

}  // namespace client
