// The hub through which everybody learns where the application stands.
//
//     // at its fixed place
//     GameModeManager::ProvideListener("SkillControl", [] { return &SkillControl::Instance(); });
//     // at the end; it catches up on what it missed
//     GameModeManager::Instance()->RegisterControl(effects);
//     GameModeManager::Instance()->AddSceneMapListener(shadows);
//
// It lives on "[Runtime]GameModeManager" and follows `ApplicationStateController`. The scripts' table "LuaApplication"
// hears of start, pause, resume and quit.
#pragma once

#include "client/entity/settings/BehaviorTreeProxy.h"
#include "client/frame/ApplicationStateController.h"
#include "client/frame/contracts/IGameStateHub.h"
#include "client/gamestate/modes/GameMode.h"
#include "client/script/LuaFunctionTable.h"
#include "engine/render/Light.h"
#include "engine/text/DateTime.h"

namespace client {

enum class LuaAppEvent { onQuitApplication = 0, onAppPause = 1, onAppResume = 2, onAppStart = 3, onEvent = 4, Max = 5 };
BOOST_DESCRIBE_ENUM(LuaAppEvent, onQuitApplication, onAppPause, onAppResume, onAppStart, onEvent, Max)

class GameModeManager : public Component, public IAppliactionStateEvent, public IGameStateHub {
public:
    bool EnableShadowLight = false;
    Ref<Light> ShadowLight;  // on while EnableRealTimeShadow

    static GameModeManager* Instance() { return instance_.get(); }
    GameMode* CurrentMode() const { return currentMode_.get(); }

    // The listeners that start with the application have fixed places. What provides none is passed over.
    static void ProvideListener(const std::string& name, std::function<IGameStateListener*()> find);
    void RegisterControl(IGameStateListener& control);
    void AddSceneMapListener(ISceneMapListener& listener) { mSceneMapListeners.Add(listener); }
    void RemoveSceneMapListener(ISceneMapListener& listener) { mSceneMapListeners.Remove(listener); }

    void OnApplicationLoading();
    void StartLuaApplication();
    void OnApplicationStateChange(eApplicationState oldState, eApplicationState newState) override;
    void EnterGameState();
    void LeaveGameState();

    // By the mode's own name; an unknown one leaves the present mode.
    void ChangeMode(const std::string& newModeName) override;
    void LeaveCurrentMode(GameMode* newMode);

    void EnterSceneMap(bool param) override;
    void LeaveSceneMap(bool param) override;
    void OnSceneLoadStart() override;
    void OnSceneLoadFinish() override;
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

    // The behaviour tree on the hub's own object, if there is one: set up from a row of the behaviour table, and
    // started.
    BehaviorTreeProxy* SetupBehavior(int bid);
    void EnableBehavior();

    void EnableRealTimeShadow() { SwitchShadowLight(true); }
    void DisableRealTimeShadow() { SwitchShadowLight(false); }
    void GC_Collect();

    void Awake() override;
    void Update() override;
    void OnApplicationPause(bool pauseStatus) override;

    BOOST_DESCRIBE_CLASS(GameModeManager, (Component), (EnableShadowLight, ShadowLight), (), ())

private:
    template <class T>
    struct Listener {
        T* target = nullptr;  // none where one left
        Ref<Object> object;   // the same, when it is an engine object, which may have ended
        Listener() = default;
        Listener(T& target) : target(&target), object(dynamic_cast<Object*>(&target)) {}
        bool isAlive() const { return target && (!object.everSet() || object); }
    };
    // In the order in which they came. During a pass some may join, which are called too, and some may leave.
    template <class T>
    class Listeners {
    public:
        void Add(T& target) { list_.emplace_back(target); }
        void Remove(T& target) {
            auto found = std::find_if(list_.begin(), list_.end(),
                                      [&](auto& each) { return each.target == &target && each.isAlive(); });
            if (found != list_.end()) found->target = nullptr;
            if (passes_ == 0) Tidy();
        }
        void ForEach(auto call) {
            Pass pass(*this);
            for (size_t i = 0; i < list_.size(); ++i)
                if (list_[i].isAlive()) call(*list_[i].target);
        }
        void ForEachReversed(auto call) {
            Pass pass(*this);
            for (size_t i = list_.size(); i-- > 0;)
                if (list_[i].isAlive()) call(*list_[i].target);
        }

        bool isCalling() const { return passes_ > 0; }

    private:
        struct Pass {
            Listeners& all;
            explicit Pass(Listeners& all) : all(all) { ++all.passes_; }
            ~Pass() {
                if (--all.passes_ == 0) all.Tidy();
            }
        };
        void Tidy() {
            std::erase_if(list_, [](const Listener<T>& each) { return !each.isAlive(); });
        }
        std::vector<Listener<T>> list_;
        int passes_ = 0;
    };
    std::vector<GameMode*> Modes() const;
    void CallHook(LuaAppEvent hook);
    void SwitchShadowLight(bool on);
    Sequence QuitLater(float time);

    static inline Ref<GameModeManager> instance_;
    Ref<GameMode> currentMode_;
    std::optional<DateTime> PausedTime;
    Ref<BehaviorTreeProxy> m_GameModeTree;
    Listeners<IGameStateListener> GameStateListeners;
    Listeners<ISceneMapListener> mSceneMapListeners;
    std::map<std::string, Listener<IScriptGameState>> m_ScriptGameStates;
    bool m_OnApplicationLoadingFinished = false, m_HasEnterGameState = false;
    std::shared_ptr<LuaFunctionTable> mLuaFunctionTable;
};

}  // namespace client
