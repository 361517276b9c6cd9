#include "client/frame/log/GameLogger.h"

#include "client/frame/log/WebRequestLogger.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"

namespace client {

void GameLogger::LogWithType(LogType type, const std::string& message) {
    if (type == LogType::Assert) return;
    Log::Write(type == LogType::Exception ? LogType::Error : type, message);
}

void GameLogger::ShowToast(const std::string& message, LogType logType, float delay) {
    if (showToastAction) LogWithType(logType, message);
    ShowToastOnly(message, delay);
}

void GameLogger::ShowToastOnly(const std::string& message, float delay) {
    if (showToastAction)
        showToastAction(message, delay);
    else
        engine::LogInfo("ShowToast:{}", message);
}

void GameLogger::ToastLog(const std::string& msg, float delay) {
    if (supportToastLog) ShowToast(msg, LogType::Warning, delay);
}

void GameLogger::ShowNotify(const std::string& msg, LogType logType) {
    if (!showNotifyAction) return;
    LogWithType(logType, msg);
    showNotifyAction(msg);
}

void GameLogger::ShowErrorBox(const std::string& condition, const std::string& stackTrace, LogType type) {
    if (showErrorBoxAction) showErrorBoxAction(condition, stackTrace, type);
}

void GameLogger::RegisterLogCallBack(Log::Listener callback) {
    Log::AddListener(std::move(callback));
    static Ref<SceneObject> counter;
    if (counter) return;
    counter = &SceneObject::Create("[Runtime]LoggerBriskBehaviour");
    counter->KeepAcrossScenes();
    counter->AddComponent<LoggerBriskBehaviour>();
}

void GameLogger::InitPHPLog() {
    SceneObject& object = SceneObject::Create("[Runtime]WebRequestLogger");
    object.KeepAcrossScenes();
    object.AddComponent<WebRequestLogger>();
}

void LoggerBriskBehaviour::Update() {
    GameLogger::frameCount = Time::frameCount();
}

}  // namespace client
