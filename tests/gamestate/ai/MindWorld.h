// A flat field with creatures that run their AI: the local player, pets and wolves:
//
//     MindWorld world;
//     Creature& pet = world.Pet({36, 0, 32});
//     pet.StartAI("idle", 0);
//     world.Live(3);                              // seconds
#pragma once

#include "client/entity/ai/AIStateManagerGroup.h"
#include "client/entity/ai/AITeam.h"
#include "client/entity/commands/CastSkillCommand.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/skills/CreatureSkills.h"
#include "client/gamestate/ai/AIMachines.h"
#include "engine/navigation/Navigation.h"
#include "tests/entity/SkillWorld.h"

namespace client {

struct MindWorld : SkillWorld {
    PlayerAvatar& player;

    MindWorld() : player(dynamic_cast<PlayerAvatar&>(*hero)) {
        TableOf<petaiconfig>().CreateData(0);
        Navigation::Install(*this);
        Navigation::Add(NavMeshData::Build({{{0, 0, 0}, {64, 0, 0}, {64, 0, 64}, {0, 0, 64}}, {0, 2, 1, 0, 3, 2}}));
        ProvideAIMachines();
        Remove(*fighter);
        PlayerAvatarControl::SetPlayerAvatar(&player);
        player.InitEntityPropertyForDisplayLogic();
        player.InitAIProperty();
        TableOf<pet_common_config>().CreateData(0);
        TableOf<skill_common_config>().CreateData(0);
        player.SetMoveSpeed(6);
    }
    ~MindWorld() {
        Navigation::Clear();
        Time::SetRealTime(std::nullopt);
    }

    // Creates a pet of the player. With `isPooled`, creates a robot without an owner instead, which comes from a pool
    // and runs the same AI.
    Creature& Pet(const Vec3& place, bool isPooled = false) {
        Options(TYPE_PLAYER_PET);
        auto record = Record(TYPE_PLAYER_PET, place);
        record->set_owner(isPooled ? 0 : player.handle());
        record->set_is_robot(isPooled);
        Creature& pet = *EntityManager::CreateEntity(record);
        pet.SetLocationXZ(place.x, place.z);
        pet.InitEntityPropertyForDisplayLogic();
        pet.SetMoveSpeed(6);
        pet.m_AIGroupID = EntityDefines::AIGroupPlayer;
        pet.InitAIProperty();
        pet.SetCampValue(EntityDefines::MainPlayerAndPetCampValue);
        if (isPooled) pet.InitAIState();
        return pet;
    }
    // Makes the player fight the enemy, or ends the fight if `enemy` is null.
    void Battle(const Creature* enemy) {
        player.lastAttackedTargetHandle = enemy ? enemy->handle() : 0;
        player.EntityAttr()->SetInt(creature_def::P_STATE, enemy ? 32 : 0);
    }
    // Gives the creature the skills 7 and 9, which last one second, and the normal attack 8.
    void Teach(Creature& creature) {
        std::vector<std::vector<int>> rows;
        for (int id : {7, 8, 9}) {
            if (!SkillModel::GetSkill(id)) Skill(id);
            const int slot = int(id == 8 ? SkillSlotType::eAttack : SkillSlotType::eSkill);
            rows.push_back({slot, id, 1, 0, 0, 1, int(SkillType::eHarmful), 0, id == 9 ? 2 : 1, id == 8 ? 100 : 2000});
        }
        creature.skills().InitWithNetSkillList(rows, 0);
    }
    // Returns the skills that the creature casts within that time.
    std::vector<int> Casts(Creature& creature, float seconds) {
        std::vector<int> casts;
        int last = 0;
        Live(seconds, [&] {
            const CastSkillCommand* cast = creature.RunningSkillCommand();
            if (cast && std::exchange(last, cast->guid) != cast->guid) casts.push_back(cast->SkillID());
        });
        return casts;
    }
    void Live(float seconds, const std::function<void()>& eachFrame = {}) {
        for (float end = Time::time() + seconds; Time::time() < end;) {
            Time::SetRealTime(Time::realTime() + 0.05);
            Frame(0.05f);
            if (eachFrame) eachFrame();
        }
    }
};

}  // namespace client
