#include "client/entity/control/EntityMessages.h"

#include "client/common/PlayerText.h"
#include "client/entity/commands/AnyCommand.h"
#include "client/entity/commands/CommandPool.h"
#include "client/entity/control/AttributeListeners.h"
#include "client/entity/control/FindCreature.h"
#include "client/entity/creature/CreatureMoments.h"
#include "client/entity/creature/EntityRecord.h"
#include "client/entity/models/PlayerAvatarModel.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/world/EntityManager.h"
#include "client/net/EntityOwner.h"
#include "client/net/Protocols.h"

namespace client {

using namespace Protocols;

void EntityMessages::Register() {
    NetworkManager& network = NetworkManager::Instance();
    network.Register(0, 5, Recv_RemoveEntity);
    network.Register(0, 6, Recv_NPCAttributeChanged);
    network.Register(0, 7, Recv_PlayerAttributeChanged);
    network.Register(0, 15, [](NetPacket&) {});  // obsolete message, ignored
    network.Register(0, 35, Recv_EntityDead);
    network.Register(0, 40, Recv_ChangeName);
    network.Register(26, 12, Recv_EnterFlowableState);
}

// Removes the entity from the world, after clearing it as the target of other creatures.
void EntityMessages::Recv_RemoveEntity(NetPacket& packet) {
    int64_t handle;
    Protocol_0::Protocol_5_recv(packet, handle);
    EntityManager* world = EntityManager::Instance();
    if (!world) return;
    world->ClearCurrentTarget(handle);
    world->RemoveEntity(handle, 0, false);
}

void EntityMessages::Recv_NPCAttributeChanged(NetPacket& packet) {
    int64_t handle;
    std::span<const attributeStruct> changes;
    Protocol_0::Protocol_6_recv(packet, handle, changes);
    if (const CountedPtr<entity_attr> record = EntityManager::GetAttr(handle)) record->OnAttributeChanged(changes);
    AttributeListeners::OnAttributeChanged(handle, changes);
}

void EntityMessages::Recv_PlayerAttributeChanged(NetPacket& packet) {
    std::span<const attributeStruct> changes;
    Protocol_0::Protocol_7_recv(packet, changes);
    // The local player's attribute record exists before its creature does.
    if (const CountedPtr<actor_attr> record = PlayerAvatarModel::Instance().Attributes)
        record->OnAttributeChanged(changes);
}

void EntityMessages::Recv_EntityDead(NetPacket& packet) {
    int64_t handle, killer;
    int kick;
    Protocol_0::Protocol_35_recv(packet, handle, killer, kick);
    if (Creature* creature = FindCreature(handle)) CreatureMoments::OnDead(*creature, kick != 0, killer);
}

void EntityMessages::Recv_ChangeName(NetPacket& packet) {
    int64_t handle;
    std::string name;
    Protocol_0::Protocol_40_recv(packet, handle, name);
    ChangeName(handle, name);
}
void EntityMessages::ChangeName(int64_t handle, const std::string& name) {
    Creature* creature = FindCreature(handle);
    if (!creature) return;
    const bool isFree = EntityOwner::IsNamedByPlayers(creature->entityType());
    RecordOf(*creature).set_name(isFree ? PlayerText::Plain(name) : name);
    creature->RefreshEntityName();
    creature->SetHUDName(creature->entityName(), false);
}

void EntityMessages::Recv_EnterFlowableState(NetPacket& packet) {
    packet.ReadInt64();
    const int64_t handle = packet.ReadInt64();
    const int skillID = packet.ReadInt();
    // The last number of the message is neither used nor required.
    Creature* creature = FindCreature(handle);
    if (!creature) return;
    auto command = CommandPool::Spawn<FlowReactCommand>();
    command->Init(*creature, -1, CommandDefines::commandPrioritySetting.None, skillID);
    creature->RunCommand(std::move(command));
}

}  // namespace client
