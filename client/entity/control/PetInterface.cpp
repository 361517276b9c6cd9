#include "client/entity/control/PetInterface.h"

#include "client/entity/casts/SkillEvents.h"
#include "client/entity/control/FindCreature.h"
#include "client/entity/skills/CreatureSkills.h"
#include "client/hud/IHUDTextCanvas.h"
#include "client/net/Protocols.h"
#include "client/tables/SharedTable.h"
#include "client/tables/SkillTables.h"

namespace client {

void PetInterface::StartupApplication() {
    NetworkManager::Instance().Register(34, 15, Recv_PetUseSkill);
    NetworkManager::Instance().Register(102, 15, Recv_HunShiUseSkill);
}

void PetInterface::Recv_PetUseSkill(NetPacket& packet) {
    uint8_t result;
    uint16_t skillID;
    int cd;
    int64_t handle;
    Protocols::Protocol_34::Protocol_15_recv(packet, result, skillID, cd, handle);
    Handle_PetUseSkill(result, skillID, cd, handle);
}
void PetInterface::Recv_HunShiUseSkill(NetPacket& packet) {
    uint8_t result;
    uint16_t skillID;
    int cd;
    int64_t handle;
    Protocols::Protocol_102::Protocol_15_recv(packet, result, skillID, cd, handle);
    Handle_PetUseSkill(result, skillID, cd, handle);
}

void PetInterface::Handle_PetUseSkill(int result, int skillID, int cd, int64_t handle) {
    SkillEvents::Tell(SkillEvents::EntityUserSkillResponseCallback, handle, skillID, result);
    Creature* pet = FindCreature(handle);
    if (result != 0) {  // the server refused the cast
        if (!pet) return;
        pet->skills().OnRecvSkillUseError(skillID, cd);
        if (!pet->RunningSkillCommand()) return;
        pet->StopMainCommand();
        pet->CommandIdle();
        return;
    }
    const skillconfig* skill = FindRow<skillconfig>(skillID);
    if (!skill) throw BadArgument(fmt::format("there is no skill {}", skillID));
    if (pet && skill->triggeredSkillBehavior > 0) pet->skills().CommandServerSkill(skillID, 0, 0, 0, 0, 0, 0);
    constexpr int skillName = 200;
    if (IHUDTextCanvas* canvas = skill->textFlow > 0 ? IHUDTextCanvas::Instance() : nullptr)
        canvas->SpawnSpriteText(skillName, Vec3::zero, std::to_string(skillID), Vec3::zero, 0);
}

}  // namespace client
