// A monster. Its configuration is a row provided by the scripts, and the table row of its type. Default values are used
// for missing rows.
#pragma once

#include "client/entity/kinds/NPC.h"

namespace client {

struct monstertype;
struct DeathParams;

// State that is reset whenever the monster is taken from the pool.
struct MonsterLife {
    bool m_HasBodyLoaded = false, m_IsSpawnBehaviorCalled = false;
    int m_FootEffectHandle = 0;
    const monsterconfig* m_MonsterConfig = nullptr;
    const monstertype* m_MonsterTypeConfig = nullptr;
    Ref<Transform> m_HitMass;       // node of its model that attacks aim at
    double m_NextHitReactTime = 0;  // unscaled time until which hits play no further hit animation
    float m_DespawnTime = 0;        // seconds that it remains after death
};

class Monster : public NPCBase, public MonsterLife {
public:
    // An object that scripts add to the monster. It is removed together with the monster.
    Ref<engine::SceneObject> m_AddComponent;
    std::vector<int64_t> m_HitTestCreatureList;  // additional hit areas (MonsterHitTestCreature)

    // ---- identity
    virtual const monsterconfig* config() const { return m_MonsterConfig; }
    virtual const monstertype* typeconfig() const { return m_MonsterTypeConfig; }
    const monsterconfig* monsterConfig() const override { return config(); }
    bool GetIsFriendMonster() const;
    bool IsMonsterSelectable() const;
    int GetSwitchPriority() const override;
    Vec3 GetHitMassCenter() const override;

    // ---- camp. It depends on the stand points (the numbers of their sides) of the monster and of the local player; if
    // both are 0, the monster's type decides.
    virtual int GetCampValueByMonsterType() const;
    void SetMonsterCampValue(int playerStandPoint);
    void SetMonsterCampValue();
    static int GetCampType(const Monster& monster);
    bool IntAttrChangeHandler(int key, int old_value) override;

    // ---- initialization and appearance
    void InitProperty() override;
    void InitAIProperty() override { SetMonsterCampValue(); }
    void InitializeShadowType(int shadowType) override;
    void SetupHUDFlags() override;
    // Shows the name with the monster's level, in the colour of its monster type.
    void SetHUDName(const std::string& name, bool fadeout) override;
    // adds the level only if the monster's row wants it shown
    std::string WithLevel(const std::string& name) const;
    void OnStateChange(int new_value, int old_value) override;
    void InvakeBodyPartsDirtyPlinthHandler() override;
    void ShowFootEffect(bool pooled);
    void StopFootEffect();

    // ---- birth, hits and death
    void OnAfterBodyPartChanged(AttachmentSlot& slot, bool changeSkeleton) override;
    // starts the birth behaviour of the monster's row, once and only when the model is loaded
    bool CommandBorn() override;
    void OnCommanBornComplete() override { ShowFootEffect(false); }
    void RunCommand(CommandPtr command) override;
    void OnRecvDamage(int damage) override;
    void DoNormalCommandDead(bool kick, int dispear, bool isBaiShi, float delayRemove, int64_t killer) override;
    void EndDeath() override;
    void OnCommandDeadComplete() override {}  // does nothing: the monster stays dead and keeps its target
    void DespawnSelf_Impl(float delay) override;
    void OnDespawn() override;
    void BeginLife() override {
        NPCBase::BeginLife();
        Renew<MonsterLife>(*this);
    }

    BOOST_DESCRIBE_CLASS(Monster, (NPCBase),
                         (m_AddComponent, m_HitTestCreatureList, GetIsFriendMonster, IsMonsterSelectable,
                          ShowFootEffect, StopFootEffect, (void(int))SetMonsterCampValue),
                         (), ())

private:
    int CampAgainst(int playerStandPoint) const;
    bool DiesByBlow(bool kick, DeathParams& death) const;
};

}  // namespace client
