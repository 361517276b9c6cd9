// A world for fights: skills come from tables, effects really play, and the player records the requests to cast skills:
//
//     SkillWorld world;
//     world.Skill(7, {.rangeType = skillaction::circle, .RangeParam = {500}});
//     world.hero->skills().CommandClientSkill(7, 1, true, wolf.handle(), -1, -1);
#pragma once

#include "client/action/BehaviorActionConfig.h"
#include "client/entity/casts/SkillControl.h"
#include "client/entity/skills/CreatureSkills.h"
#include "client/net/NetworkManager.h"
#include "tests/action/GraphWorld.h"
#include "tests/effects/EffectWorld.h"
#include "tests/entity/ManagedWorld.h"

namespace client {

struct Fighter : Creature {
    std::vector<std::string> done;
    std::shared_ptr<SkillUsage> usable = std::make_shared<SkillUsage>();
    bool canDash = false, canChase = true;
    std::vector<std::string> TakeDone() { return std::exchange(done, {}); }

    bool StartAI(const std::string& name, int) override {
        if (canChase || name == "dart") done.push_back(name);
        return canChase;
    }

    struct Skills : CreatureSkills {
        Fighter& fighter;
        explicit Skills(Fighter& owner) : CreatureSkills(owner), fighter(owner) {}
        Usage FindUsableSkill(int) override { return fighter.usable; }
        Usage FindUsableAttack() override { return fighter.usable; }
        bool IsSkillUsable(const SkillUsage& usage, bool) override { return usage.IsUsable(); }
        bool RunUsableSkill(float x, float) override {
            fighter.done.push_back(x < 0 ? "casts" : "casts at a place");
            return true;
        }
        bool UseDartSkill() override { return fighter.canDash; }
        bool CommandSkill(int skillID, int level, bool isChain, int64_t target, float x, float z) override {
            fighter.done.push_back(fmt::format("next {}", skillID));
            return CommandClientSkill(skillID, level, isChain, target, x, z);
        }
        bool CheckCommonCD(int) const override { return false; }
        void OnRecvSkillUseSuccess(int) override { fighter.done.push_back("accepted"); }
        void OnRecvSkillUseError(int) override { fighter.done.push_back("refused"); }
    };
    std::unique_ptr<IEntityModule> NewModule(EntityModuleType kind) override {
        return kind == EntityModuleType::CreatureSkills ? std::make_unique<Skills>(*this) : Creature::NewModule(kind);
    }
    BOOST_DESCRIBE_CLASS(Fighter, (Creature), (), (), ())
};

struct SkillWorld : WithGraphs<WithManagedEntities<EffectWorld>> {
    NetWorkService service;
    Fighter* fighter = nullptr;

    SkillWorld() {
        NetworkManager::Instance().SetNetWorkService(&service);
        SkillControl::Instance().StartupApplication();
        TableOf<skillconfig>().CreateData(0);
        TableOf<skillaction>().CreateData(0);
        BehaviorActionConfig::Instance().skillBehaviorConfig->CreateData(0);
        Quality();
        Register<Fighter>("Fighter");
        fighter = &Create<Fighter>(TYPE_MAIN_PLAYER, 77);
        fighter->SetEntityWorld(entities.get());
        entities->AddEntity(77, *fighter);
        fighter->SetLocationXZ(32, 32);
        fighter->SetCampValue(EntityDefines::MainPlayerAndPetCampValue);
        Show(*fighter);
        PlayerAvatarControl::SetPlayerAvatar(fighter);
    }
    ~SkillWorld() {
        BehaviorActionConfig::Release();
        service.Disconnect();
        NetworkManager::Release();
    }

    Creature& Wolf(const Vec3& place) {
        Creature& wolf = Spawn(TYPE_MONSTER, place);
        wolf.SetCampValue(EntityDefines::EnemyNPCValue);
        Show(wolf);
        return wolf;
    }
    static void Show(Creature& creature) {
        creature.InitEntityPropertyForDisplayLogic();
        creature.SetChangeDirOptions(true, true);
    }

    // Adds a skill and its action, both with this id. The action reaches five metres around the target. During the
    // cast, the caster runs the action graph `graph`.
    skillconfig& Skill(int id, const std::function<void(skillconfig&, skillaction&)>& more = {},
                       std::string_view graph = R"({"Wait": {"waitTime": 1}})") {
        skillaction action;
        action.id = id;
        action.distance = 500;
        action.rangeType = skillaction::circle;
        action.RangeParam = {500};
        action.relation = 1;
        skillconfig skill;
        skill.id = skill.mActionId = skill.behaviorid = id;
        skill.needTarget = 1;
        skill.maxLv = 3;
        skill.cooldownTime = {2000};
        skill.AITags = {1};
        if (more) more(skill, action);
        action.DoneRead("");
        TableOf<skillaction>().Add(std::move(action));
        skill.DoneRead("");
        Add(fmt::format("skill {}", id), graph);
        skill_behavior_config behaviour;
        behaviour.id = id;
        behaviour.behavior = fmt::format("skill {}", id);
        BehaviorActionConfig::Instance().skillBehaviorConfig->Add(behaviour);
        return *TableOf<skillconfig>().Add(std::move(skill));
    }

    // Handles a message as if it came from the server.
    void Tell(uint8_t message, const std::function<void(NetPacket&)>& write) {
        PacketHolder packet = service.CreatePacket(5, message);
        write(*packet);
        packet = packet->Copy();
        packet->Seek(SEEK_SET, 6);
        bool isExpensive = false;
        NetWorkService::OnRecvPacketHandler(service, 5, message, *packet, isExpensive);
    }

private:
    void Quality() {
        auto* best = new EntityEffectQualityData;
        best->m_EntityGlobalQuality[0].m_EnableCasterHitEffect = true;
        best->m_EntityGlobalQuality[0].m_CollideEffectThurshold = 100;
        EntityQualityConfigAsset& quality = *config->entityQualityConfigAsset;
        for (auto* level : {quality.m_MainPlayerLODSettingData.get(), quality.m_BestLODData.get()})
            level->m_EntityGlobalQualitySettingData = best;
    }
};

}  // namespace client
