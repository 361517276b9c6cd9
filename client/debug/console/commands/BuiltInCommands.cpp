// The console's own commands: its panels, the error box, the server's address, and remote control of player and camera.
#include "client/common/components/SwitchComponents.h"
#include "client/debug/console/CSGUIErrorBox.h"
#include "client/debug/console/DebugFiles.h"
#include "client/debug/console/Receivers.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/frame/Looper.h"
#include "client/frame/contracts/IMapCamera.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "engine/ui/CanvasGroup.h"

namespace client {
namespace {

using Console = BriskDebugTCP;
using Args = DebugArguments;

void TogglePanel(const Ref<SceneObject>& panel) {
    if (panel) panel->SetActive(!panel->activeSelf());
}
void SetAlpha(const Ref<SceneObject>& panel, float alpha) {
    if (CanvasGroup* group = panel ? panel->GetComponent<CanvasGroup>() : nullptr) group->SetAlpha(alpha);
}

void ShowErrorBox(Console&, const Args& args) {
    CSGUIErrorBox* box = CSGUIErrorBox::Instance();
    if (!args.Has(1) && !box) return;
    if (!box) throw InvalidOperation("there is no error box yet");
    box->sceneObject().SetActive(args.Has(1) ? args.Text(1) == "1" : !box->sceneObject().activeSelf());
}

void TogglePlayMode(Console& console, const Args&) {
    Looper* looper = nullptr;
    if (ManagerRoot::GetRoot()) looper = ManagerRoot::GetRoot()->sceneObject().GetComponentInChildren<Looper>(true);
    if (!looper) throw InvalidOperation("there is no Looper that could be paused");
    const bool runs = looper->enabled();
    runs ? Time::SetScale(0, console.gamePace) : console.gamePace.End();
    looper->SetEnabled(!runs);
}

void OpenAtEveryStart(Console&, const Args& args) {
    if (args.Text(1) == "1")
        WriteAtomically(CacheFile("debug_forever.txt"), std::string_view());
    else
        fs::remove(CacheFile("debug_forever.txt"));
}

void RememberServer(Console&, const Args& args) {
    if (args.count() == 0) fs::remove(CacheFile("debug_server.txt"));
    if (args.count() >= 2)
        WriteAtomically(CacheFile("debug_server.txt"), std::string_view(args.Text(1) + ":" + args.Text(2)));
}

void DeepMode(Console& console, const Args&) {
    for (EnableGameObject* each : console.sceneObject().GetComponentsInChildren<EnableGameObject>())
        each->SetEnabled(true);
}

void MouseWheel(Console&, const Args& args) {
    const int wheel = args.Number<int>(1);
    const auto speed = args.TryNumber<float>(2);
    if (IMapCamera* camera = MapCameraLocator::mapCamera(); camera && speed)
        camera->OnRemoteControlMouseWheel(float(wheel), *speed);
}

void JoystickMove(Console&, const Args& args) {
    if (args.Text(1) == "0") return PlayerAvatarControl::OnJoystickMoveStart();
    if (args.Text(1) != "1") return PlayerAvatarControl::OnJoystickMoveEnd();
    const auto x = args.TryNumber<float>(2), y = args.TryNumber<float>(3);
    if (!x || !y) return;
    const Vec2 stick{*x, *y};
    const float length = stick.length();
    PlayerAvatarControl::OnJoystickMove(length > 1e-5f ? stick / length : Vec2());
}

void CameraMove(Console&, const Args& args) {
    std::array<float, 4> values;
    for (size_t i = 0; i < values.size(); ++i) {
        const auto number = args.TryNumber<float>(i + 2);
        if (!number) return;
        values[i] = *number;
    }
    if (IMapCamera* camera = MapCameraLocator::mapCamera())
        camera->OnRemoteControlAngleChange(values[0], values[1], values[2], values[3]);
}

void ShowSystemInfo(Console& console, const Args&) {
    LogWarning("{}", console.GetSystemInfo());
    console.SetViewTab(Console::InfoType::SystemInfoView);
}

void CameraPanel(Console& console, const Args& args) {
    const int percent = args.Number<int>(1);
    if (!console.m_CamCtrl) return;
    console.m_CamCtrl->SetActive(args.Text(1) != "0");
    if (percent != 0) SetAlpha(console.m_CamCtrl, float(percent) * 0.01f);
}

}  // namespace

BuiltInCommandReceiver::BuiltInCommandReceiver()
    : CommandReceiver({
          {"editor.active",
           [](Console& console, const Args&) {
               TogglePanel(console.m_RuntimeInspector);
               TogglePanel(console.m_RuntimeHierarchy);
           }},
          {"editor.alpha",
           [](Console& console, const Args& args) {
               const auto alpha = args.TryNumber<float>(2);
               if (!alpha) return;
               SetAlpha(console.m_RuntimeInspector, *alpha);
               SetAlpha(console.m_RuntimeHierarchy, *alpha);
           }},
          {"editor.hierarchy.active", [](Console& console, const Args&) { TogglePanel(console.m_RuntimeHierarchy); }},
          {"editor.hierarchy.alpha",
           [](Console& console, const Args& args) {
               if (const auto alpha = args.TryNumber<float>(2)) SetAlpha(console.m_RuntimeHierarchy, *alpha);
           }},
          {"editor.inspector.active", [](Console& console, const Args&) { TogglePanel(console.m_RuntimeInspector); }},
          {"editor.inspector.alpha",
           [](Console& console, const Args& args) {
               if (const auto alpha = args.TryNumber<float>(2)) SetAlpha(console.m_RuntimeInspector, *alpha);
           }},
          {"debug.errorBox", ShowErrorBox},
          {"debug.togglePlayMode", TogglePlayMode},
          {"debugfile.host", [](Console& console, const Args& args) { console.debugHostURL = args.Text(1); }},
          {"debugfile.get",
           [](Console& console, const Args& args) {
               const std::string& name = args.Text(1);
               console.HttpGet(name.starts_with('/') ? name : JoinPath(console.debugHostURL, name), args.Text(2));
           }},
          {"debug.forever", OpenAtEveryStart},
          {"debug.server", RememberServer},
          {"debug.deepMode", DeepMode},
          {"remoteControl.onMouseWheel", MouseWheel},
          {"remoteControl.onJoystickMove", JoystickMove},
          {"remoteControl.onCameraMove", CameraMove},
          {"kiln.memView", [](Console& console, const Args&) { console.SetViewTab(Console::InfoType::MemoryView); }},
          {"quality",
           [](Console& console, const Args&) {
               if (console.m_QualityCtrl) console.m_QualityCtrl->SetActive(true);
           }},
          {"kiln.qualitySettings",
           [](Console& console, const Args&) { console.SetViewTab(Console::InfoType::QualityView); }},
          {"systemInfo", ShowSystemInfo},
          {"console.showOrHide",
           [](Console& console, const Args&) { console.ShowOperateBtns(!console.m_ShowOperateBtns); }},
          {"StatsMonitor", [](Console& console, const Args&) { console.ToggleMonitor(); }},
          {"camui.alpha", CameraPanel},
      }) {}

}  // namespace client
