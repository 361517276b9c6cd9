#include "client/entity/kinds/PlayerPet.h"

#include "client/entity/models/PetModel.h"

namespace client {

void PlayerPet::InitAIProperty() {
    m_AIGroupID = EntityDefines::AIGroupPlayer;
    m_CampValue = EntityDefines::MainPlayerAndPetCampValue;
    SetupAIParams();
    InitAIState();
}
void PlayerPet::SetupAIParams() {
    AIConfigID = int(petKind());
    SetupAIConfig(PetModel::Instance().GetAIConfig(AIConfigID, 0));
}
void PlayerPet::SetCampValue(int) {
    Creature::SetCampValue(EntityDefines::MainPlayerAndPetCampValue | EntityDefines::PlayerOwnFlagValue);
    SetCollider2DFlag(0);
}

bool PlayerPet::CommandIdle() {
    StartAI("idle", -1);
    return true;
}
bool PlayerPet::CommandSkill(int skillID, int skillLevel, bool isChainSkill, int64_t targetHandle, float targetX,
                             float targetZ) {
    return CommandClientSkill(skillID, skillLevel, isChainSkill, targetHandle, targetX, targetZ);
}

bool PlayerPet::CommandTeleport(float x, float y, int extraid, int bid, float dir, float, bool isTeleportPoint) {
    PauseAI();
    return Creature::CommandTeleport(x, y, extraid, bid, dir, -1, isTeleportPoint);
}
void PlayerPet::OnCommandTeleportComplete() {
    Creature::OnCommandTeleportComplete();
    ResumeAI();
}

}  // namespace client
