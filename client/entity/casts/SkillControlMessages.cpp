// Messages of the server about skills: replies to the player's casts, casts of other creatures, and their results.
#include "client/entity/casts/SkillControl.h"
#include "client/entity/casts/SkillControlActionProtocolParser.h"
#include "client/entity/casts/SkillEffectActionPlayer.h"
#include "client/entity/casts/SkillEvents.h"
#include "client/entity/casts/skillJsonConfig.h"
#include "client/entity/commands/PlayerSkillCommand.h"
#include "client/entity/control/FindCreature.h"
#include "client/entity/culling/EntityCullManager.h"
#include "client/entity/skills/CreatureSkills.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/config/CSTRING.h"
#include "client/hud/IHUDTextCanvas.h"
#include "client/net/Protocols.h"
#include "client/net/eEntityType.h"
#include "engine/core/Log.h"
#include "engine/text/Format.h"

namespace client {
namespace {

using Protocols::Protocol_5;

void SkipRest(NetPacket& packet) {
    packet.AdvanceReadOffset(int(packet.rest().size()));
}

// ---- the player's own casts

void ShowPassiveText(int skillID) {
    IHUDTextCanvas* canvas = IHUDTextCanvas::Instance();
    if (!canvas) return;
    const skillJsonConfig::PassiveSkillDamage& style = skillJsonConfig::GetPassiveSkillDamage(skillID);
    canvas->SpawnSpriteText(style.prefabIndex, style.offset, FormatText(style.stringFMT, skillID), Vec3::zero, 0);
}

void Recv_IsPlayerCastSkillOK(NetPacket& packet) {
    uint16_t skillID, code;
    Protocol_5::Protocol_2_recv(packet, skillID, code);
    SkillEvents::Tell(SkillEvents::PlayerUserSkillResponseCallback, skillID, code);
    Creature* player = EntityManager::MainPlayer();
    if (!SkillControl::IsAccepted(code)) {
        if (!player) return LogError("{}", CSTRING::GET_CN(BuiltInText::NoPlayer));
        player->skills().OnRecvSkillUseError(skillID);
        return SkillControl::StopCreatureSkill(*player);
    }
    const skillconfig* skill = SkillModel::GetSkill(skillID);
    if (!player || !skill) return;
    if (skill->triggeredSkillBehavior < 1)
        player->skills().OnRecvSkillUseSuccess(skillID);
    else
        player->skills().CommandServerSkill(skillID, 0, 0, -1, -1, 0, 0);
    if (code == SkillControl::usErrSucc && skill->textFlow >= 1) ShowPassiveText(skillID);
}

// ---- casts of other creatures

void Recv_EntityStartSing(NetPacket& packet) {
    int64_t handle;
    uint16_t skillID;
    uint8_t level;
    int castTime;
    Protocol_5::Protocol_11_recv(packet, handle, skillID, level, castTime);
    Creature* creature = FindCreature(handle);
    if (!creature || EntityCullManager::IsSkillCulled(*creature) || creature->IsEntityOf(TYPE_MAIN_PLAYER) ||
        creature->IsEntityOf(TYPE_PLAYER_PET))
        return;
    creature->skills().CommandServerSkill(skillID, level, 0, -1, -1, float(castTime) * EntityDefines::MSEC_TO_SEC, 0);
}

// Handled even while skill messages are ignored, because the end of a cast is reported only once.
void Recv_EntityStopSing(NetPacket& packet) {
    int64_t handle;
    uint16_t skillID;
    uint8_t parameter;
    Protocol_5::Protocol_12_recv(packet, handle, skillID, parameter);
    if (Creature* creature = FindCreature(handle))
        creature->SendCommandMessage(eCommandType::eCastSkillWithTimeCommand, eCommandMessage::eStopCast, skillID,
                                     parameter);
}

void Recv_EntityCastSkill(NetPacket& packet) {
    int64_t handle;
    uint16_t skillID, direction;
    uint8_t level, moveType;
    int x, z;
    Protocol_5::Protocol_13_recv(packet, handle, skillID, level, direction, moveType, x, z);
    Creature* creature = FindCreature(handle);
    if (!creature) return;
    if (creature->SupportChangeDir) creature->SetTargetDir_Impl(direction);
    const bool endsCharge = PlayerSkillCharged::HeldBy(*creature), isMove = x != 0 || z != 0;
    const Vec2 to = isMove ? Vec2(float(x), float(z)) * EntityDefines::CMETER_TO_METER : Vec2(-1, -1);
    if (endsCharge || !EntityCullManager::IsSkillCulled(*creature))
        creature->skills().CommandServerSkill(skillID, level, 0, to.x, to.y, 0, isMove ? moveType : 0);
    else if (isMove)
        creature->ResetLocationFromServer(to.x, to.y);
}

void Recv_LightenChain(NetPacket& packet) {
    int64_t from, to;
    int actionID;
    Protocol_5::Protocol_27_recv(packet, from, to, actionID);
    Creature *source = FindCreature(from), *target = FindCreature(to);
    const skillaction* action = SkillModel::GetSkillAction(actionID);
    if (!source || !target) return;
    if (!action) return LogWarning("unable to find skill action {}", actionID);
    SkillEffectActionPlayer::PlaySkillActionEffect_NonMovement({.caster = source->creaturePtr(),
                                                                .target = target->creaturePtr(),
                                                                .action = action,
                                                                .world = EntityManager::Instance(),
                                                                .point = {-1, -1},
                                                                .mayFaceAhead = false});
}

// ---- damage and texts that skills cause

template <class Value>
void Recv_Damage(NetPacket& packet, const auto& read) {
    int64_t attacker, defender;
    Value value;
    uint16_t flags;
    read(packet, attacker, defender, value, flags);
    if (!SkillControl::Recv_SkillDamage(attacker, defender, value, flags, 0)) SkipRest(packet);
}
void Recv_SkillDamageWithAction(NetPacket& packet) {
    int64_t attacker, defender;
    int value, actionID;
    uint16_t flags;
    Protocol_5::Protocol_29_recv(packet, attacker, defender, value, flags, actionID);
    if (!SkillControl::Recv_SkillDamage(attacker, defender, value, flags, actionID)) SkipRest(packet);
}

void Recv_Text(NetPacket& packet) {
    int64_t handle;
    uint8_t text;
    Protocol_5::Protocol_6_recv(packet, handle, text);
    SkillControl::Recv_SkillText(handle, text, 0, 0);
}
void Recv_TextWithAction(NetPacket& packet) {
    int64_t source, handle;
    uint8_t text;
    int actionID;
    Protocol_5::Protocol_30_recv(packet, source, handle, text, actionID);
    SkillControl::Recv_SkillText(handle, text, actionID, source);
}

// Calls `handler`, or skips the message while a UI scene covers the map (m_IgnoreSkillNetPacket).
template <void (*handler)(NetPacket&)>
void Skippable(NetPacket& packet) {
    if (EntityCullManager::m_IgnoreSkillNetPacket)
        SkipRest(packet);
    else
        handler(packet);
}

struct Entry {
    uint8_t message;
    void (*handler)(NetPacket&);
};
constexpr Entry messages[] = {
    {2, Recv_IsPlayerCastSkillOK},
    {6, Skippable<Recv_Text>},
    {7, [](NetPacket& packet) { Recv_Damage<int>(packet, Protocol_5::Protocol_7_recv); }},
    {35, [](NetPacket& packet) { Recv_Damage<int64_t>(packet, Protocol_5::Protocol_35_recv); }},
    {8, SkillControlActionProtocolParser::Recv_PlayerCastSkillRet},
    {9, Skippable<SkillControlActionProtocolParser::Recv_EntityCastSkill_ActionResult>},
    {11, Skippable<Recv_EntityStartSing>},
    {12, Recv_EntityStopSing},
    {13, Recv_EntityCastSkill},
    {14, SkillControlActionProtocolParser::Recv_EntityCastSkill_ActionStart},
    {27, Recv_LightenChain},
    {29, Recv_SkillDamageWithAction},
    {30, Skippable<Recv_TextWithAction>},
};

}  // namespace

void SkillControl::StartupApplication() {
    for (const Entry& entry : messages) NetworkManager::Instance().Register(5, entry.message, entry.handler);
}

}  // namespace client
