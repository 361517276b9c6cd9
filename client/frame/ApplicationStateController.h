// The state of the application, from the first install to quitting. Its scene object survives scene changes.
//
//     ApplicationStateController::ChangeState(eApplicationState::eLoading);     // loads the scene "Loading"
//     ApplicationStateController::m_Events.push_back(this);                     // an IAppliactionStateEvent
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

namespace client {

enum class eApplicationState : int32_t {
    eNone = 0,
    eInstall = 1,
    eUpdate = 2,
    eLoading = 3,
    eLogin = 4,
    eGame = 5,
    eQuiting = 6
};
BOOST_DESCRIBE_ENUM(eApplicationState, eNone, eInstall, eUpdate, eLoading, eLogin, eGame, eQuiting)

class IAppliactionStateEvent {
public:
    virtual void OnApplicationStateChange(eApplicationState oldState, eApplicationState newState) = 0;

protected:
    ~IAppliactionStateEvent() = default;
};

class ApplicationStateController : public Component {
public:
    static inline eApplicationState CurrentState = eApplicationState::eNone;
    // Listeners. They are components; destroyed ones are skipped.
    static inline std::vector<Ref<IAppliactionStateEvent>> m_Events;

    // Calls the listeners at once, before the new scene is loaded.
    static void ChangeState(eApplicationState state);
    static void ChangeState(int state) { ChangeState(eApplicationState(state)); }  // for scripts
    static eApplicationState GetCurrentState() { return CurrentState; }

    void Awake() override;
    void Update() override;
    void OnApplicationQuit() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(ApplicationStateController, (Component), ((void(int))ChangeState, GetCurrentState), (), ())

private:
    void OnLowMemory();
};

}  // namespace client
