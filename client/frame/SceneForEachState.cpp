// Which scene is opened for which state of the application, and who hears of the change.
#include "client/frame/ApplicationStateController.h"
#include "client/frame/config/CSTRING.h"
#include "client/frame/log/GameLogger.h"
#include "engine/core/Scene.h"
#include "engine/text/Format.h"

namespace client {

void ApplicationStateController::ChangeState(eApplicationState state) {
    if (state == CurrentState) return;
    const eApplicationState old = std::exchange(CurrentState, state);
    auto announce = [](const char* name) {
        GameLogger::ToastLog(FormatText(CSTRING::GET_CN(BuiltInText::Entering), name), 10);
    };
    auto enter = [&](const char* scene) {
        Scenes::Load(scene);
        announce(scene);
    };
    if (state == eApplicationState::eLoading) enter("Loading");
    if (state == eApplicationState::eInstall) enter("FirstInstall");
    if (state == eApplicationState::eUpdate) announce("eUpdate");
    for (size_t i = 0; i < m_Events.size(); ++i) {
        if (!m_Events[i]) continue;
        try {
            m_Events[i]->OnApplicationStateChange(old, state);
        } catch (const std::exception& e) {
            LogException(e, "application state");  // the others must hear of it, above all of the end
        }
    }
}

}  // namespace client
