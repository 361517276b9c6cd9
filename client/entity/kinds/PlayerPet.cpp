#include "client/entity/kinds/PlayerPet.h"

#include "client/entity/ai/AIStateManagerGroup.h"
#include "client/entity/commands/AnyCommand.h"
#include "client/entity/culling/CullModule.h"
#include "client/entity/looks/LoadModule.h"
#include "client/entity/models/PetModel.h"
#include "client/entity/skills/CreatureSkills.h"

namespace client {

// Sets the AI team before EntityFactory registers the pet in it.
void PlayerPetBase::BeginLife() {
    Pet::BeginLife();
    onTheWay_.End();
    m_AIGroupID = EntityDefines::AIGroupPlayer;
}
void PlayerPetBase::InitAIProperty() {
    m_AIGroupID = EntityDefines::AIGroupPlayer;
    m_CampValue = EntityDefines::MainPlayerAndPetCampValue;
    SetupAIParams();
    InitAIState();
}
void PlayerPetBase::SetupAIParams() {
    AIConfigID = GetPetType();
    SetupAIConfig(PetModel::Instance().GetAIConfig(AIConfigID, 0));
}
void PlayerPetBase::SetCampValue(int) {
    Pet::SetCampValue(EntityDefines::MainPlayerAndPetCampValue | EntityDefines::PlayerOwnFlagValue);
    SetCollider2DFlag(0);
}

LoadModule* PlayerPetBase::loadModule() {
    LoadModule* loads = Pet::loadModule();
    if (loads) loads->isEveryFrame = true;
    return loads;
}

bool PlayerPetBase::CommandIdle() {
    StartAI("idle", -1);
    return true;
}
bool PlayerPetBase::CommandRelive() {
    EndDeath();
    Rise([this] { StartAI("idle", -1); });
    return true;
}
std::unique_ptr<IEntityModule> PlayerPetBase::NewModule(EntityModuleType kind) {
    return kind == EntityModuleType::CreatureSkills ? std::make_unique<OwnSkills>(*this) : Pet::NewModule(kind);
}

bool PlayerPetBase::CommandTeleport(float x, float y, int extraid, int bid, float dir, float, bool isTeleportPoint) {
    const bool isDone = Pet::CommandTeleport(x, y, extraid, bid, dir, -1, isTeleportPoint);
    if (IsTeleporting() && AIState()) onTheWay_.Set(AIState()->enabled, false);
    return isDone;
}
void PlayerPetBase::OnCommandTeleportComplete() {
    Pet::OnCommandTeleportComplete();
    onTheWay_.End();
}

void PlayerPet::InitProperty() {
    PlayerPetBase::InitProperty();
    cullModule()->DontCullPlayer();
}

}  // namespace client
