// Who is run by the server and no player: people who talk, monsters, pets, what can be gathered.
#pragma once

#include "client/entity/kinds/LivingCreature.h"

namespace client {

class NPCBase : public LivingCreature {
public:
    static inline bool supportMount = false;  // the entities' configuration sets it
    int64_t m_MonsterID = 0;

    bool IsNetworkStateKickable() const override { return HasServerState(eEntityState::esBeKickOut); }
    bool IsNetworkStateHitReact() const override { return HasServerState(eEntityState::esBeYingzhi); }
    bool IsNetworkStateDead() const override {
        return HasServerState(eEntityState::esStateDeath) || m_IsDeadCommandRunning;
    }
    void ChangeDir(int dir, bool now) override;  // in place of a turn that it plays
    void InitProperty() override;
    void OnInitVisible() override;
    void InvakeBodyPartsDirtyPlinthHandler() override;
    bool CommandIdle() override { return ServerIdle(); }
    bool ServerIdle();

    void BeginLife() override {
        LivingCreature::BeginLife();
        m_MonsterID = 0;
    }

    BOOST_DESCRIBE_CLASS(NPCBase, (LivingCreature), (supportMount, m_MonsterID), (), ())

protected:
    static float DespawnTime(const monsterconfig& row, bool disappears);  // seconds that a dead one stays
    void EndBuffs();
};

class NPC : public NPCBase {
public:
    void InitAIProperty() override;
    void RunCommand(CommandPtr command) override;  // nothing while it dies

    BOOST_DESCRIBE_CLASS(NPC, (NPCBase), (), (), ())
};

}  // namespace client
