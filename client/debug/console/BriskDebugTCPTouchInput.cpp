#include "client/debug/console/BriskDebugTCPTouchInput.h"

#include "client/assets/bundles/AssetBundleCacheManager.h"
#include "client/assets/bundles/AssetRef.h"
#include "client/assets/loaders/AssetLoader.h"
#include "client/debug/console/CSGUIErrorBox.h"
#include "client/debug/console/DebugFiles.h"
#include "client/debug/console/DebugTexts.h"
#include "client/frame/ApplicationStateController.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/log/GameLogger.h"
#include "engine/content/Template.h"
#include "engine/core/Instantiate.h"
#include "engine/core/Time.h"
#include "engine/core/Transform.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

void BriskDebugTCPTouchInput::Awake() {
    SharedSingletonBehaviour::Awake();
    if (m_TLTouch) {
        if (Canvas* canvas = m_TLTouch->sceneObject().GetComponentInParent<Canvas>(true)) m_Camera = canvas->camera();
        m_TLTouch->SetLocalScale(Vec3::one * m_scaleFactor);
    }
    before_ = std::exchange(GameLogger::showErrorBoxAction,
                            [self = Ref<BriskDebugTCPTouchInput>(this)](const std::string& condition,
                                                                        const std::string& stack, LogType type) {
                                if (self) self->ShowErrorBox(condition, stack, type);
                            });
}
void BriskDebugTCPTouchInput::OnDestroy() {
    if (errorListener_) Log::RemoveListener(*errorListener_);
    if (Instance() == this) GameLogger::showErrorBoxAction = before_;
    SharedSingletonBehaviour::OnDestroy();
}

void BriskDebugTCPTouchInput::Start() {
    StartSequence(OpenAtStart());
}

Sequence BriskDebugTCPTouchInput::OpenAtStart() {
    co_await NextFrame();  // the cache path isn't set before the next frame
    if (!fs::exists(CacheFile("debug_forever.txt"))) co_return;
    while (ApplicationStateController::CurrentState <= eApplicationState::eUpdate || !AssetBundleCacheManager::ready())
        co_await NextFrame();
    StartDebugger();
}

// ---- the gesture that opens the console on a phone: a long press in the upper left corner, then a few taps

void BriskDebugTCPTouchInput::Update() {
    if (!IsTouched()) {
        m_WasTouchDown = false;
        if (m_StrictModeStage == 0) ResetStrict();
        return;
    }
    if (!IsInCorner()) return ResetStrict();
    m_StrictModeStage == 0 ? Hold() : Tap();
    m_WasTouchDown = true;
}

void BriskDebugTCPTouchInput::Hold() {
    m_StrictModePassTime += Time::delta();
    if (m_StrictModePassTime <= m_PressTime) return;
    m_StrictModeStage = 1;
    GameLogger::ShowToast(fmt::format("Enable DebugMode with {} more clicks", m_PressCount), LogType::Warning, 3);
}

void BriskDebugTCPTouchInput::Tap() {
    if (m_WasTouchDown || ++m_StrictModeTouch < m_PressCount) return;
    ResetStrict();
    StartDebugger();
}

void BriskDebugTCPTouchInput::ResetStrict() {
    m_StrictModeStage = m_StrictModeTouch = 0;
    m_StrictModePassTime = 0;
}

int BriskDebugTCPTouchInput::GetTouchCount() const {
    return Input::touches().empty() ? int(Input::IsMouseHeld(0)) : int(Input::touches().size());
}

bool BriskDebugTCPTouchInput::IsTouched() {
    if (GetTouchCount() == 0) return false;
    m_ScreenPosition = Input::touches().empty() ? Input::mousePosition() : Input::touches().front().position;
    return true;
}

bool BriskDebugTCPTouchInput::IsInCorner() const {
    return m_TLTouch && ScreenPlace::Contains(*m_TLTouch, m_ScreenPosition, m_Camera.get());
}

// ---- opening the console

// Turns on the log file. A configuration file on the device keeps it on at later starts.
void BriskDebugTCPTouchInput::KeepLogFile() {
    const std::string folder =
        AppDataModel::AppConfig_DIRECTORY.empty() ? GamePath::writablePath : AppDataModel::AppConfig_DIRECTORY;
    const std::string file = JoinPath(folder, AppDataModel::AppConfig_FILENAME);
    if (!fs::exists(file)) {
        PropertiesReader config;
        config.SetString("log.enableFileLog", "True");
        config.SetString("log.logFileLevel", "2");
        config.SetString("log.logFile", "log.txt");
        config.SetString("log.filterLogType", "2");
        config.Write(file);
    }
    Log::filter = LogType::Warning;
    // A log file that receives more already keeps doing so.
    GameLogger::Init(JoinPath(GamePath::logPath, "log.txt"),
                     std::min<int>(GameLogger::fileLevel(), LoggerLevel::WARNNING));
}

void BriskDebugTCPTouchInput::StartDebugger() {
    m_StrictMode = true;
    if (std::exchange(m_IsLoadingDebugger, true)) return;
    KeepLogFile();
    GameLogger::ShowToast("Loading Debugger", LogType::Warning, 3);
    AssetLoader::LoadAssetAsGameObject(
        m_DebuggerAssetBundleName, "",
        {[self = Ref<BriskDebugTCPTouchInput>(this)](Template* loaded, const AssetRefPtr& bundle) {
            if (!self || !loaded) return;
            self->m_Debugger = &Instantiate(loaded->root());
            self->m_Debugger->KeepAcrossScenes();
            self->m_Debugger->GetOrAddComponent<AssetRefHolderBrisk>().SetAssetRef(bundle);
            GameLogger::ShowToast(fmt::format("debug.errorlog : {}", TrueOrFalse(self->m_StrictMode)), LogType::Warning,
                                  3);
            self->m_StrictModePassTime = 0;
            self->RegisterShowErrorBox(self->m_StrictMode);
        }},
        {.priority = eABLoadPriority::eBelowNormal, .syncLoad = true});
}

// ---- passing errors to the error box

void BriskDebugTCPTouchInput::RegisterShowErrorBox(bool flag) {
    if (flag == errorListener_.has_value()) return;
    if (!flag) {
        Log::RemoveListener(*std::exchange(errorListener_, std::nullopt));
        return;
    }
    if (!m_CSGUIErrorBox && ErrorBoxCavnasPrefab) {
        SceneObject& box = Instantiate(*ErrorBoxCavnasPrefab, {.parent = ErrorBoxCavnasPrefab->transform().parent()});
        if (!box.transform().parent()) box.KeepAcrossScenes();
        box.SetActive(true);
        box.transform().SetAsLastSibling();
        m_CSGUIErrorBox = box.GetComponentInChildren<CSGUIErrorBox>(true);
    }
    errorListener_ = Log::AddListener([this](const std::string& condition, const std::string& stack, LogType type) {
        ShowErrorBox(condition, stack, type);
    });
}

// Shows an error in the error box. Errors that the box doesn't take are passed to the handler that was set before.
void BriskDebugTCPTouchInput::ShowErrorBox(const std::string& condition, const std::string& stackTrace, LogType type) {
    if (type == LogType::Warning || type == LogType::Log) return;
    if (errorListener_ && m_CSGUIErrorBox)
        m_CSGUIErrorBox->AddLog(
            fmt::format("[{}]:{}\r\n{}", TypeOf<LogType>().EnumName(int(type)), condition, stackTrace));
    else if (!errorListener_ && before_)
        before_(condition, stackTrace, type);
}

}  // namespace client
