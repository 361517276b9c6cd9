// A beast to fight. Its row comes from the scripts, its type from a table; without them it is a plain one.
#pragma once

#include "client/entity/kinds/NPC.h"

namespace client {

struct monstertype;
struct DeathParams;

// What each life begins with.
struct MonsterLife {
    bool m_HasBodyLoaded = false, m_IsSpawnBehaviorCalled = false;
    int m_FootEffectHandle = 0;
    const monsterconfig* m_MonsterConfig = nullptr;
    const monstertype* m_MonsterTypeConfig = nullptr;
    Ref<Transform> m_HitMass;       // a node of its body
    double m_NextHitReactTime = 0;  // unscaled
    float m_DespawnTime = 0;        // seconds that a dead one stays
};

class Monster : public NPCBase, public MonsterLife {
public:
    // The scripts'; they go with it.
    Ref<engine::SceneObject> m_AddComponent;
    std::vector<int64_t> m_HitTestCreatureList;  // more bodies to hit

    // ---- what it is
    virtual const monsterconfig* config() const { return m_MonsterConfig; }
    virtual const monstertype* typeconfig() const { return m_MonsterTypeConfig; }
    const monsterconfig* monsterConfig() const override { return config(); }
    bool GetIsFriendMonster() const;
    bool IsMonsterSelectable() const;
    int GetSwitchPriority() const override;
    Vec3 GetHitMassCenter() const override;

    // ---- its camp, from where it and the player stand; the type's own when neither takes a side
    virtual int GetCampValueByMonsterType() const;
    void SetMonsterCampValue(int playerStandPoint);
    void SetMonsterCampValue();
    static int GetCampType(const Monster& monster);
    bool IntAttrChangeHandler(int key, int old_value) override;

    // ---- how it is set up and shown
    void InitProperty() override;
    void InitAIProperty() override { SetMonsterCampValue(); }
    void InitializeShadowType(int shadowType) override;
    void SetupHUDFlags() override;
    void SetHUDName(const std::string& name, bool fadeout) override;  // with its level, in its type's colour
    std::string WithLevel(const std::string& name) const;             // as its row asks for it
    void OnStateChange(int new_value, int old_value) override;
    void InvakeBodyPartsDirtyPlinthHandler() override;
    void ShowFootEffect(bool pooled);
    void StopFootEffect();

    // ---- its life
    void OnAfterBodyPartChanged(AttachmentSlot& slot, bool changeSkeleton) override;
    bool CommandBorn() override;  // once, as soon as it has a body
    void OnCommanBornComplete() override { ShowFootEffect(false); }
    void RunCommand(CommandPtr command) override;
    void OnRecvDamage(int damage) override;
    void DoNormalCommandDead(bool kick, int dispear, bool isBaiShi, float delayRemove, int64_t killer) override;
    void OnCommandDeadComplete() override {}  // it stays dead, and keeps its target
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
