// Services of the device, the application and its files, for scripts.
#include "client/assets/patch/RebootHelper.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/GamePath.h"
#include "client/gui/display/EXPGetEffect.h"
#include "client/hud/floating/CSGUIHUDTextCanvas.h"
#include "client/render/quality/SavePowerModeSet.h"
#include "client/script_api/game/GameNotices.h"
#include "client/script_api/ui/UIHelper.h"
#include "client/tables/Language.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/core/World.h"
#include "engine/files/Files.h"
#include "engine/lua/ScriptState.h"
#include "engine/platform/DeviceInfo.h"
#include "engine/platform/Platform.h"

namespace client {

// ---- texts and effects in the world

void UIHelperServices::SpawnSpriteText(int which, const std::string& text, int parentIndex, float x, float y, float z,
                                       float dirX, float dirY, float dirZ) {
    if (auto* canvas = CSGUIHUDTextCanvas::Instance())
        canvas->SpawnSpriteText(which, {x, y, z}, text, {dirX, dirY, dirZ}, parentIndex);
}
void UIHelperServices::ChangeFlowCalculateCamera(int cameraIndex, bool activeState, float depth) {
    if (auto* canvas = CSGUIHUDTextCanvas::Instance()) canvas->ChangeCalculateCamera(cameraIndex, activeState, depth);
}
void UIHelperServices::ClearFlow() {
    if (auto* canvas = CSGUIHUDTextCanvas::Instance()) canvas->Clear();
}
void UIHelperServices::PlayExpGetEffect(float x, float y, float z, bool force) {
    EXPGetEffect::NewEffect({x, y, z}, force);
}

// ---- device and program

std::string UIHelperServices::GetPlatform() {
    if (Platform::kind == PlatformKind::WindowsPlayer) return "Windows";
    if (Platform::kind == PlatformKind::IPhonePlayer) return "iOS";
    return Platform::kind == PlatformKind::Android ? "Android" : "Else";
}
float UIHelperServices::GetBatteryLevel() {
    return DeviceInfo::batteryLevel;
}
void UIHelperServices::SaveModeChange(int changeValue, float resolutionScale) {
    if (changeValue < 1)
        SavePowerModeSet::RestoreResolution();
    else
        SavePowerModeSet::SetApplicationResolution(resolutionScale);
}
void UIHelperServices::Reboot() {
    RebootHelper::Reboot();
}
void UIHelperServices::DoLuaStr(const std::string& code) {
    ScriptState::current().Run(code);
}
// Quits the application, but only after this call has returned to the script, since the Lua state must exist until
// then.
void UIHelperServices::Exit() {
    MainThread::Post([] { World::current().Quit(); });
}
void UIHelperServices::OpenGameWebForWinPC(SceneObject*, const std::string&) {
    if (Platform::kind != PlatformKind::WindowsPlayer)
        GameNotices::SendPlayerNotify(Language::Translate("此接口只支持Windows PC"));
}

// ---- files

bool UIHelperServices::CheckDirectionExists(const std::string& path) {
    std::error_code error;
    return fs::is_directory(path, error);
}
void UIHelperServices::CreateDirectory(const std::string& path) {
    fs::create_directories(path);
}

// ---- deleting files on the user's device, which is limited to the client's own folder

static fs::path OwnFolder() {
    const fs::path folder = fs::weakly_canonical(GamePath::writablePath);
    // The version file shows that the folder is the client's: a wrong setting must not delete the user's documents.
    if (GamePath::writablePath.empty() || !fs::exists(folder / AppDataModel::version_json))
        throw InvalidOperation(fmt::format("\"{}\" is no folder of the client's own", folder.string()));
    return folder;
}

void UIHelperServices::DeleteDirectory(const std::string& path, bool recursive) {
    const fs::path own = OwnFolder(),
                   target = fs::weakly_canonical(fs::path(path).parent_path()) / fs::path(path).filename();
    const fs::path inside = target.lexically_normal().lexically_relative(own);
    if (inside.empty() || inside == "." || *inside.begin() == "..")
        throw BadArgument(fmt::format("\"{}\" lies outside the client's own folder", path));
    if (fs::is_symlink(target)) throw BadArgument(fmt::format("\"{}\" is a link", path));
    recursive ? void(fs::remove_all(target)) : void(fs::remove(target));
}

void UIHelperServices::DeleteLocalFile() {
    for (const fs::directory_entry& each : fs::directory_iterator(OwnFolder())) {
        const bool isFolder = each.is_directory() && !each.is_symlink();
        std::error_code error;
        fs::remove_all(each.path(), error);  // for a link, removes only the link itself
        if (error)
            LogError("[DeleteLocalFile]{} {}", isFolder ? " Directory.Delete," : "File.Delete,", error.message());
    }
}

}  // namespace client
