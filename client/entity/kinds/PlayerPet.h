// A pet of the local player. This client runs it: it thinks (gamestate/ai/pet) and casts by itself.
#pragma once

#include "client/entity/creature/Creature.h"

namespace client {

class PlayerPet : public Creature {
public:
    int AIConfigID = 0;  // its row of the pets' table

    PET_KIND petKind() const override { return PET_KIND(GetAttrInt(monster_def::P_PET_KIND)); }
    void InitAIProperty() override;
    void SetupAIParams();
    void SetCampValue(int) override;  // always its owner's; no skill hits it

    bool CommandIdle() override;
    bool CommandSkill(int skillID, int skillLevel, bool isChainSkill, int64_t targetHandle, float targetX,
                      float targetZ) override;
    // It doesn't think on the way.
    bool CommandTeleport(float x, float y, int extraid, int bid, float dir, float camYaw,
                         bool isTeleportPoint) override;
    void OnCommandTeleportComplete() override;

    BOOST_DESCRIBE_CLASS(PlayerPet, (Creature), (AIConfigID, SetupAIParams, InitAIProperty), (), ())
};

}  // namespace client
