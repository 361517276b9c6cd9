/*
 * Reads the server's cast messages and converts them to the data from which casts are shown. Each
 * receiver takes a data object, reads the message into it and a ReceivedCast, and calls Fill to
 * look up the tables, the world and the caster. Show then filters the cast and plays it with the
 * builder for that message. `casterHandle` must be set before Fill, and the data can't be used
 * after Show, which takes it over.
 */
#include "client/entity/casts/SkillControlActionProtocolParser.h"

#include "client/entity/casts/SkillControlActionParser.h"
#include "client/entity/models/SkillModel.h"
#include "client/entity/world/EntityManager.h"
#include "client/net/Protocols.h"
#include "engine/core/Errors.h"
#include "engine/math/Numbers.h"

namespace client {
namespace {

using Parser = SkillControlActionParser;
using Protocols::Protocol_5;

// The last receiver fills this by position, so the order of the fields matters.
struct ReceivedCast {
    int skill = 0, action = 0, x = 0, z = 0;  // x and z in centimetres
    uint16_t direction = 0;
};

SkillDataPtr TakeData() {
    return SkillDataPtr(ObjectRecyclablePool<SkillControllProtocolData>::Get().release());
}

void Fill(SkillControllProtocolData& data, const ReceivedCast& fields, EntityLookup& world) {
    data.skillConfig = SkillModel::GetSkill(fields.skill);
    data.skillAction = SkillModel::GetSkillAction(fields.action);
    // An unknown skill or action ends the message with an exception, so the code after Fill can
    // use both pointers unchecked.
    if (!data.skillConfig) throw KeyNotFound(fmt::format("unable to find skillconfig {}", fields.skill));
    if (!data.skillAction) throw KeyNotFound(fmt::format("unable to find skillaction {}", fields.action));
    // 250 centimetres become 2.5 metres. The z coordinate is stored in `posY`.
    data.posX = float(fields.x) * EntityDefines::CMETER_TO_METER;
    data.posY = float(fields.z) * EntityDefines::CMETER_TO_METER;
    data.casterDir = fields.direction;
    data.entityWorld = &world;
    const Creature* caster = world.FindEntity(data.casterHandle);
    // A missing caster becomes an empty pointer object rather than null, so that its validity can
    // still be asked.
    data.casterPtr = caster ? caster->creaturePtr() : CreaturePtr::emptyptr();
}

void Show(SkillDataPtr data, Parser::Builder build) {
    if (!Parser::FilterProtocol(*data)) Parser::Play(std::move(data), build);
}

}  // namespace

void SkillControlActionProtocolParser::Recv_PlayerCastSkillRet(NetPacket& packet) {
    const Creature* player = EntityManager::MainPlayer();
    if (!player || !EntityManager::Instance()) return;
    SkillDataPtr data = TakeData();
    ReceivedCast fields;
    Protocol_5::Protocol_8_recv(packet, fields.skill, fields.action, fields.x, fields.z, data->targets);
    // The message contains neither caster nor direction. Both are taken from the main player, with
    // the direction as it is on arrival.
    fields.direction = uint16_t(ToInt(player->Dir()));
    data->casterHandle = player->handle();
    Fill(*data, fields, *EntityManager::Instance());
    Show(std::move(data), Parser::Protocol_8_recv);
}

void SkillControlActionProtocolParser::Recv_EntityCastSkill_ActionResult(NetPacket& packet) {
    if (!EntityManager::Instance()) return;
    SkillDataPtr data = TakeData();
    ReceivedCast fields;
    Protocol_5::Protocol_9_recv(packet, fields.skill, fields.action, data->casterHandle, fields.direction, fields.x,
                                fields.z, data->targets);
    Fill(*data, fields, *EntityManager::Instance());
    Show(std::move(data), Parser::Protocol_9_recv);
}

void SkillControlActionProtocolParser::Recv_EntityCastSkill_ActionStart(NetPacket& packet) {
    if (!EntityManager::Instance()) return;
    SkillDataPtr data = TakeData();
    ReceivedCast fields;
    // This message carries no targets, so none are read into the data.
    Protocol_5::Protocol_14_recv(packet, data->casterHandle, fields.skill, fields.action, fields.x, fields.z,
                                 fields.direction);
    Fill(*data, fields, *EntityManager::Instance());
    // Must come before Show, which gives the data away. The area is thus drawn even if the filter
    // then drops the cast.
    Parser::DisplayAlarm(*data);
    Show(std::move(data), Parser::Protocol_14_recv);
}

void SkillControlActionProtocolParser::Recv_EntityCastSkill_ActionStart(int64_t casterHandle, int skillID, int actionID,
                                                                        int posX, int posY, int casterDir,
                                                                        std::vector<int64_t> targetList,
                                                                        EntityLookup& entityWorld) {
    // Unknown ids are ignored here, before Fill could throw. This overload also takes its world
    // from the caller instead of using the EntityManager.
    if (!SkillModel::GetSkill(skillID) || !SkillModel::GetSkillAction(actionID)) return;
    SkillDataPtr data = TakeData();
    data->casterHandle = casterHandle;
    data->targets = std::move(targetList);
    Fill(*data, {skillID, actionID, posX, posY, uint16_t(casterDir)}, entityWorld);
    Parser::DisplayAlarm(*data);
    Show(std::move(data), Parser::Protocol_14_recv);
}

}  // namespace client
