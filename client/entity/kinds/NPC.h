// Creatures controlled by the server that aren't players: NPCs, monsters, pets and collectables.
#pragma once

#include "client/entity/kinds/LivingCreature.h"

namespace client {

class AnyCommand;

class NPCBase : public LivingCreature {
public:
    static inline bool supportMount = false;  // whether NPCs can ride, from the entity configuration
    int64_t m_MonsterID = 0;

    bool IsNetworkStateKickable() const override { return HasServerState(eEntityState::esBeKickOut); }
    bool IsNetworkStateHitReact() const override { return HasServerState(eEntityState::esBeYingzhi); }
    bool IsNetworkStateDead() const override {
        return HasServerState(eEntityState::esStateDeath) || m_IsDeadCommandRunning;
    }
    void ChangeDir(int dir, bool now) override;  // also ends a turn animation that is still playing
    void InitProperty() override;
    void OnInitVisible() override;
    void InvakeBodyPartsDirtyPlinthHandler() override;
    bool CommandIdle() override { return ServerIdle(); }
    bool CommandRelive() override;
    bool ServerIdle();

    void BeginLife() override {
        LivingCreature::BeginLife();
        m_MonsterID = 0;
    }

    BOOST_DESCRIBE_CLASS(NPCBase, (LivingCreature), (supportMount, m_MonsterID), (), ())

protected:
    // Returns how many seconds a creature remains after its death, or, if `disappears` is set, how many it takes to
    // disappear.
    static float DespawnTime(const monsterconfig& row, bool disappears);
    void EndBuffs();
    void Rise(std::function<void()> then = nullptr);  // plays the common revival, then calls `then`
};

class NPC : public NPCBase {
public:
    void InitAIProperty() override;
    void RunCommand(CommandPtr command) override;  // does nothing while the NPC is dying

    BOOST_DESCRIBE_CLASS(NPC, (NPCBase), (), (), ())
};

}  // namespace client
