// Notifies the server of casts decided by this client.

#include "client/entity/casts/SkillControl.h"
#include "client/entity/casts/SkillEvents.h"
#include "client/entity/control/FindCreature.h"
#include "client/entity/settings/EntityConfig.h"
#include "client/net/Protocols.h"
#include "client/net/eEntityType.h"
#include "engine/core/Errors.h"
#include "engine/math/Numbers.h"

namespace client {
namespace {

struct Centimetres {
    int x = 0, z = 0;
    explicit Centimetres(Vec2 metres) {
        if (metres.x < 0) return;
        x = ToInt(std::floor(metres.x * EntityDefines::METER_TO_CMETER));
        z = ToInt(std::floor(metres.y * EntityDefines::METER_TO_CMETER));
    }
};

// Returns the handle that the server knows. Hit areas that scripts add to a large monster only exist in this client.
int64_t HandleForServer(int64_t handle) {
    const Creature* target = FindCreature(handle);
    return target ? target->networkHandle() : handle;
}

// The message stores the number of targets in one byte. The hits are sorted, so that the nearest targets are kept.
std::span<const int64_t> HandlesOf(std::span<const CollideInfo> hits) {
    static auto& handles = *new std::vector<int64_t>;
    handles.clear();
    for (const CollideInfo& hit : hits)
        if (handles.size() < 255) handles.push_back(hit.entity->networkHandle());
    return handles;
}

struct Fields {
    int64_t target;
    Centimetres at, move;
    uint16_t direction;
    std::span<const int64_t> targets;
};

// Sends the cast of a creature other than the local player. Message 5/255 begins with the caster's handle; the message
// for pets is configured and doesn't contain it.
void SendOther(uint8_t system, uint8_t message, std::optional<int64_t> caster, const SkillControl::Cast& cast,
               const Fields& fields) {
    PacketHolder packet = NetworkManager::Instance().CreatePacket(system, message);
    if (caster) Protocols::Write(*packet, *caster);
    Protocols::Write(*packet, uint16_t(cast.skillID));
    Protocols::Write(*packet, fields.target);
    for (int value : {fields.at.x, fields.at.z, fields.move.x, fields.move.z}) Protocols::Write(*packet, value);
    Protocols::Write(*packet, fields.direction);
    Protocols::Write(*packet, fields.targets);
    NetworkManager::Instance().SendPacket(std::move(packet));
}

void Send(Creature& caster, const SkillControl::Cast& cast, const Fields& fields) {
    switch (caster.entityType()) {
        case TYPE_MAIN_PLAYER:
            Protocols::Protocol_5::Protocol_2_send(uint16_t(cast.skillID), fields.target, fields.at.x, fields.at.z,
                                                   fields.move.x, fields.move.z, fields.direction,
                                                   uint8_t(cast.moveType), fields.targets);
            SkillEvents::Tell(SkillEvents::PlayerUserSkillRequestCallback, cast.skillID);
            return;
        case TYPE_PLAYER_PET: {
            const EntityConfig* config = EntityDefines::entityConfig();
            if (!config) return;
            const std::vector<uint8_t>& id = config->GetPetJsonConfig(int(caster.petKind())).skillUseProtocol;
            if (id.size() >= 2) SendOther(id[0], id[1], std::nullopt, cast, fields);
            return;
        }
        case TYPE_OTHER_PLAYER:
        case TYPE_PET:
            if (!caster.isRobot()) throw InvalidOperation("Other Player Must Be Robot !");
            return;
        default:
            if (caster.isClientControl) SendOther(5, 255, caster.handle(), cast, fields);
    }
}

}  // namespace

void SkillControl::SendUseSkillServer(Creature& caster, const Cast& cast) {
    const Fields fields{.target = HandleForServer(cast.targetHandle),
                        .at = Centimetres(cast.target),
                        .move = Centimetres(cast.move.value_or(Vec2{-1, -1})),
                        .direction = uint16_t(ToInt(caster.Dir())),
                        .targets = HandlesOf(cast.hits)};
    const int64_t handle = caster.handle();  // a script may despawn the caster
    Send(caster, cast, fields);
    SkillEvents::Tell(SkillEvents::EntityUserSkillRequestCallback, handle, cast.skillID);
}

}  // namespace client
