// Notifies listeners of the application's state: start, entering the game, map changes, leaving and quitting.
//
//     IGameStateHub::Instance().RegisterControl(*this);          // at any time; missed notifications are delivered now
//     IGameStateHub::Instance().AddSceneMapListener(shadows);
//
// The listeners that exist from the start are notified in a fixed order, see `RegisterFixedListeners`. If one fails,
// the error is logged and the others are still notified. The hub lives on the object "[Runtime]GameModeManager" and
// follows `ApplicationStateController`. The scripts' table "LuaApplication" is notified of start, pause, resume and
// quit.
#pragma once

#include "client/entity/settings/BehaviorTreeProxy.h"
#include "client/frame/ApplicationStateController.h"
#include "client/frame/contracts/IGameStateHub.h"
#include "client/gamestate/modes/GameMode.h"
#include "client/script/LuaFunctionTable.h"
#include "engine/core/Attempt.h"
#include "engine/core/Claimed.h"
#include "engine/render/Light.h"
#include "engine/text/DateTime.h"

namespace client {

enum class LuaAppEvent { onQuitApplication = 0, onAppPause = 1, onAppResume = 2, onAppStart = 3, onEvent = 4, Max = 5 };
BOOST_DESCRIBE_ENUM(LuaAppEvent, onQuitApplication, onAppPause, onAppResume, onAppStart, onEvent, Max)

class GameModeManager : public Component, public IAppliactionStateEvent, public IGameStateHub {
public:
    bool EnableShadowLight = false;
    Ref<Light> ShadowLight;  // enabled while EnableRealTimeShadow is set

    static GameModeManager* Instance() { return instance_.get(); }
    GameMode* CurrentMode() const { return currentMode_.get(); }

    void RegisterControl(IGameStateListener& control) override;
    void AddSceneMapListener(ISceneMapListener& listener) override { mSceneMapListeners.Add(listener); }
    void RemoveSceneMapListener(ISceneMapListener& listener) override { mSceneMapListeners.Remove(listener); }

    void OnApplicationLoading();
    void StartLuaApplication() override;
    void OnApplicationStateChange(eApplicationState oldState, eApplicationState newState) override;
    void EnterGameState();
    void LeaveGameState();

    void ChangeMode(const std::string& newModeName) override;
    void LeaveCurrentMode(GameMode* newMode);

    void EnterSceneMap(bool param) override;
    void LeaveSceneMap(bool param) override;
    void OnSceneLoadStart() override;
    void OnSceneLoadFinish() override;
    static void OnSceneReadyToPlay() { Instance()->OnSceneLoadFinish(); }
    void OnLevelLoadStart();
    void OnLevelLoadFinish(int level);
    // Stop the camera and the overhead displays while a map loads, and let them move again. The calls can't be nested.
    void BeforeStartLoading();
    void BeforeDoneLoading();

    void QuitApp(bool leaveGameState);
    void DelayQuitApp(float time) { StartSequence(QuitLater(time)); }
    // Tell whether the local player's attribute record has arrived, and wait for it, because a map can't be loaded
    // without it. The sequence calls `cb` at its end.
    bool HasPlayerRecord() override;
    Sequence WaitUntilRecvPlayerAvatarInit(std::function<void()> cb);
    std::optional<std::string> CallScriptGameState(const std::string& name, const std::string& method,
                                                   const std::string& extra) override;

    // Configures the behaviour tree on this component's object with a row of the behaviour table, and returns the tree;
    // null if the object has none. EnableBehavior() starts it.
    BehaviorTreeProxy* SetupBehavior(int bid);
    void EnableBehavior();

    void EnableRealTimeShadow() override { SwitchShadowLight(true); }
    void DisableRealTimeShadow() override { SwitchShadowLight(false); }
    void GC_Collect();

    void Awake() override;
    void OnApplicationPause(bool pauseStatus) override;

    BOOST_DESCRIBE_CLASS(GameModeManager, (Component), (EnableShadowLight, ShadowLight), (), ())

private:
    template <class T>
    struct Listener {
        T* target = nullptr;  // null if the listener has left
        Ref<Object> object;   // also refers to the listener, if it is an engine object, to detect that it was destroyed
        Listener() = default;
        Listener(T& target) : target(&target), object(dynamic_cast<Object*>(&target)) {}
        bool isAlive() const { return target && (!object.everSet() || object); }
    };
    // Notifies listeners in the order of their registration. Listeners may join or leave during a notification; those
    // that join are notified, too.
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
            for (size_t i = 0; i < list_.size(); ++i) Call(i, call);
        }
        void ForEachReversed(auto call) {
            Pass pass(*this);
            for (size_t i = list_.size(); i-- > 0;) Call(i, call);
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
        void Call(size_t index, auto call) {
            if (!list_[index].isAlive()) return;
            T& target = *list_[index].target;
            Attempt(engine::NameOf(typeid(target)), [&] { call(target); });
        }
        void Tidy() {
            std::erase_if(list_, [](const Listener<T>& each) { return !each.isAlive(); });
        }
        std::vector<Listener<T>> list_;
        int passes_ = 0;
    };
    void RegisterFixedListeners();
    std::vector<GameMode*> Modes() const;
    void CallHook(LuaAppEvent hook);
    void SwitchShadowLight(bool on);
    Sequence QuitLater(float time);

    static inline Ref<GameModeManager> instance_;
    Ref<GameMode> currentMode_;
    std::optional<DateTime> PausedTime;
    Claim<bool> signsRest_, tipsRest_;  // pause the overhead displays and the message tips while a map loads
    Ref<BehaviorTreeProxy> m_GameModeTree;
    Listeners<IGameStateListener> GameStateListeners;
    Listeners<ISceneMapListener> mSceneMapListeners;
    std::map<std::string, Listener<IScriptGameState>> m_ScriptGameStates;
    bool m_OnApplicationLoadingFinished = false, m_HasEnterGameState = false;
    std::shared_ptr<LuaFunctionTable> mLuaFunctionTable;
};

}  // namespace client
