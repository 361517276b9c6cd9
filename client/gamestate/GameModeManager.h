// The hub through which everybody learns where the application stands.
//
//     GameModeManager::ProvideListener("SkillControl", [] { return &SkillControl::Instance(); });   // at its fixed
//     place GameModeManager::Instance()->RegisterControl(effects);      // at the end; it catches up on what it missed
//     GameModeManager::Instance()->AddSceneMapListener(shadows);
//
// It lives on "[Runtime]GameModeManager" and follows `ApplicationStateController`. The scripts' table "LuaApplication"
// hears of start, pause, resume and quit.
#pragma once

#include "client/app/ApplicationStateController.h"
#include "client/gamestate/GameMode.h"
#include "client/script/LuaFunctionTable.h"
#include "engine/render/Light.h"
#include "engine/text/DateTime.h"

namespace client {

enum class LuaAppEvent { onQuitApplication = 0, onAppPause = 1, onAppResume = 2, onAppStart = 3, onEvent = 4, Max = 5 };
BOOST_DESCRIBE_ENUM(LuaAppEvent, onQuitApplication, onAppPause, onAppResume, onAppStart, onEvent, Max)

class GameModeManager : public Component, public IAppliactionStateEvent {
public:
    bool EnableShadowLight = false;
    Ref<Light> ShadowLight;  // on while EnableRealTimeShadow

    static GameModeManager* Instance() { return instance_.get(); }
    GameMode* CurrentMode() const { return currentMode_.get(); }

    // The listeners that start with the application have fixed places. What provides none is passed over.
    static void ProvideListener(const std::string& name, std::function<IGameStateListener*()> find);
    void RegisterControl(IGameStateListener& control);
    void AddSceneMapListener(ISceneMapListener& listener);
    void RemoveSceneMapListener(ISceneMapListener& listener);

    void OnApplicationLoading();
    void StartLuaApplication();
    void OnApplicationStateChange(eApplicationState oldState, eApplicationState newState) override;
    void EnterGameState();
    void LeaveGameState();

    // By the mode's own name; an unknown one leaves the present mode.
    void ChangeMode(const std::string& newModeName);
    void LeaveCurrentMode(GameMode* newMode);

    void EnterSceneMap(bool param);
    void LeaveSceneMap(bool param);
    void OnSceneLoadStart();
    void OnSceneLoadFinish();
    static void OnSceneReadyToPlay() { Instance()->OnSceneLoadFinish(); }
    void OnLevelLoadStart();
    void OnLevelLoadFinish(int level);
    // Camera and signs over heads stand still in between. Doesn't nest.
    void BeforeStartLoading();
    void BeforeDoneLoading();

    void QuitApp(bool leaveGameState);
    void DelayQuitApp(float time) { StartSequence(QuitLater(time)); }
    // Calls back once the local player's record has arrived.
    static inline std::function<bool()> hasPlayerRecord;
    Sequence WaitUntilRecvPlayerAvatarInit(std::function<void()> cb);
    // None for an unknown listener or method.
    std::optional<std::string> CallScriptGameState(const std::string& name, const std::string& method,
                                                   const std::string& extra);

    void EnableRealTimeShadow() { SwitchShadowLight(true); }
    void DisableRealTimeShadow() { SwitchShadowLight(false); }
    void GC_Collect();

    void Awake() override;
    void Update() override;
    void OnApplicationPause(bool pauseStatus) override;

    BOOST_DESCRIBE_CLASS(GameModeManager, (Component), (EnableShadowLight, ShadowLight), (), ())

private:
    // A listener and, if it is an engine object, whether it still lives.
    template <class T>
    struct Listener {
        T* target;
        Ref<Object> object;
        explicit Listener(T& target) : target(&target), object(dynamic_cast<Object*>(&target)) {}
        bool isAlive() const { return !object.everSet() || object; }
    };
    template <class T>
    static void ForEach(std::vector<Listener<T>>& listeners, auto call) {
        for (size_t i = 0; i < listeners.size(); ++i)
            if (listeners[i].isAlive()) call(*listeners[i].target);
    }
    std::vector<GameMode*> Modes() const;
    void CallHook(LuaAppEvent hook);
    void SwitchShadowLight(bool on);
    Sequence QuitLater(float time);

    static inline Ref<GameModeManager> instance_;
    Ref<GameMode> currentMode_;
    std::optional<DateTime> PausedTime;
    std::vector<Listener<IGameStateListener>> GameStateListeners;
    std::vector<Listener<ISceneMapListener>> mSceneMapListeners;
    std::map<std::string, IScriptGameState*> m_ScriptGameStates;
    bool m_OnApplicationLoadingFinished = false, m_HasEnterGameState = false;
    std::shared_ptr<LuaFunctionTable> mLuaFunctionTable;
};

}  // namespace client
