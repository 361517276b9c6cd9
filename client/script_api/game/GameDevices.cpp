#include "client/script_api/game/GameDevices.h"

#include "client/common/components/RendererLOD.h"
#include "client/files/FileHelper.h"
#include "client/frame/Looper.h"
#include "client/frame/config/GamePath.h"
#include "client/frame/config/IFileProcessor.h"
#include "client/frame/contracts/VoiceService.h"
#include "client/render/quality/SavePowerModeSet.h"
#include "engine/core/Log.h"
#include "engine/files/Checksum.h"
#include "engine/platform/Application.h"
#include "engine/platform/DesktopWindow.h"
#include "engine/platform/DeviceInfo.h"
#include "engine/render/Quality.h"

namespace client {

// ---- files

std::string GameDevices::TranslateFileName(const std::string& fileName) {
    return GamePath::fileProcessor->ProcessFileName(fileName);
}
GameDevices::Text GameDevices::ReadEncodeFileInStreamingAssets(const std::string& fileName) {
    return FileHelper::ReadEncodeFileInStreamingAssets(fileName);
}
GameDevices::Text GameDevices::ReadEncodeFileInWritable(const std::string& fileName) {
    return FileHelper::ReadEncodeFileInWritable(fileName);
}
std::string GameDevices::GenMD5(const std::string& val) {
    return Md5(val);
}

// ---- voice chat

void GameDevices::InitGCloudVoice() {
    VoiceService::Init();
}
bool GameDevices::GetGCloudVoiceApplyState() {
    return VoiceService::IsReady();
}

// ---- graphics settings

void GameDevices::SetGlobalLOD(int lodLevel) {
    RendererLODManager::Instance().SetGlobalLOD(lodLevel);
}
void GameDevices::SetGlobalLODDefaultValue(int lodLevel) {
    RendererLODManager::Instance().SetGlobalLODDefaultValue(lodLevel);
}
void GameDevices::SetSkinWeights(int val) {
    Quality::current().skinWeights = SkinQuality(val);
}
int GameDevices::GetScreenRefreshRate() {
    return DesktopWindow::refreshRate();
}
void GameDevices::SetScreenRefreshRate(int rate) {
    DesktopWindow::setMode(DesktopWindow::size(), DesktopWindow::isFullScreen(), rate);
}
void GameDevices::AddScreenSaverModeSet(int time) {
    Transform* root = ManagerRoot::GetRoot();
    if (!root) return;
    auto& saver = root->sceneObject().GetOrAddComponent<ScreenSaverModeSet>();
    saver.myTime = time;
    saver.Start();  // sets the remaining time and switches the screen saver on again if scripts have switched it off
}
void GameDevices::SetBackgroundLoadingPriority(int level) {
    Application::backgroundLoadingPriority = LoadingPriority(level);
}

// ---- the device

int GameDevices::GetCurrentInternetReachability() {
    return int(DeviceInfo::reachability);
}
int GameDevices::GetSystemMemorySize() {
    return DeviceInfo::systemMemorySize;
}
int GameDevices::GetProcessorFrequency() {
    return DeviceInfo::processorFrequency;
}
std::string GameDevices::GetDeviceModel() {
    return DeviceInfo::model;
}
std::string GameDevices::GetDeviceUniqueIdentifier() {
    LogWarning("a script reads the device's unique identifier");
    return DeviceInfo::uniqueIdentifier;
}
float GameDevices::GetBatteryInfo() {
    return DeviceInfo::batteryLevel;
}
std::string GameDevices::GetOperatingSystem() {
    return DeviceInfo::operatingSystem;
}

}  // namespace client
