// Game modes: parts of the game with rules of their own, such as ARPGMode, in which the player moves through the maps.
// At most one mode is current; only its component is enabled.
#pragma once

#include "client/common/Scheduler.h"
#include "client/frame/contracts/IGameStateListener.h"

namespace client {

class GameMode : public Scheduler, public IGameMode {
public:
    std::string GameModeName;

    const std::string& name() const override { return Component::name(); }
    // a plain Scheduler disables itself when it has no callbacks; a mode stays enabled
    void Update() override { Update_Impl(); }
    void AddGameModeListener(IGameModeListener& listener) { m_GameModeListeners.push_back(&listener); }

    virtual void Init() {}
    virtual void Fini() {}
    virtual void EnterMode(IGameMode* oldMode) {
        for (size_t i = 0; i < m_GameModeListeners.size(); ++i) m_GameModeListeners[i]->EnterMode(oldMode);
    }
    virtual void LeaveMode(IGameMode* newMode) {
        for (size_t i = 0; i < m_GameModeListeners.size(); ++i) m_GameModeListeners[i]->LeaveMode(newMode);
    }
    virtual void OnLevelLoadStart() {}
    virtual void OnLevelLoadFinish() {}

    BOOST_DESCRIBE_CLASS(GameMode, (Scheduler), (GameModeName), (), ())

private:
    // notified when the mode begins and ends; must outlive the mode
    std::vector<IGameModeListener*> m_GameModeListeners;
};

// The regular mode, in which the player moves through the maps.
class ARPGMode : public GameMode {
public:
    void Init() override;
    void EnterMode(IGameMode* oldMode) override;
    void LeaveMode(IGameMode* newMode) override;
    BOOST_DESCRIBE_CLASS(ARPGMode, (GameMode), (), (), ())
};

}  // namespace client
