// A flat field where minds act: the local player, his pets, and wolves.
//
//     MindWorld world;
//     Creature& pet = world.Pet({36, 0, 32});
//     pet.StartAI("idle", 0);
//     world.Live(3);                              // seconds
#pragma once

#include "client/entity/kinds/PlayerAvatar.h"
#include "client/gamestate/ai/AIMachines.h"
#include "engine/navigation/Navigation.h"
#include "tests/action/SkillWorld.h"

namespace client {

struct MindWorld : SkillWorld {
    PlayerAvatar& player;

    MindWorld() : player(dynamic_cast<PlayerAvatar&>(*hero)) {
        Navigation::Install(*this);
        Navigation::Add(NavMeshData::Build({{{0, 0, 0}, {64, 0, 0}, {64, 0, 64}, {0, 0, 64}}, {0, 2, 1, 0, 3, 2}}));
        ProvideAIMachines();
        Remove(*fighter);
        PlayerAvatarControl::SetPlayerAvatar(&player);
        player.InitEntityPropertyForDisplayLogic();
        TableOf<pet_common_config>().CreateData(0);
    }
    ~MindWorld() {
        Navigation::Clear();
        Time::SetRealTime(std::nullopt);
    }

    Creature& Pet(const Vec3& place) {
        Creature& pet = Spawn(TYPE_PLAYER_PET, place);
        pet.InitEntityPropertyForDisplayLogic();
        pet.SetCampValue(EntityDefines::MainPlayerAndPetCampValue);
        pet.m_AIGroupID = EntityDefines::AIGroupPlayer;
        pet.InitAIState();
        return pet;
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
