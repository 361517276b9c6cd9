#include "client/entity/control/BufferControl.h"

#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/control/FindCreature.h"
#include "client/entity/models/BufferModel.h"
#include "client/net/Protocols.h"

namespace client {

using namespace Protocols;

namespace {

auto Find(std::vector<Buff>& buffs, int64_t handle) {
    return std::find_if(buffs.begin(), buffs.end(), [&](const Buff& each) { return each->buff_handle == handle; });
}

}  // namespace

void BufferControl::StartupApplication() {
    BufferModel::Instance().StartupApplication();
    NetworkManager& network = NetworkManager::Instance();
    network.Register(4, 1, Recv_AddBuffer);
    network.Register(4, 2, Recv_DelOneBuffer);
    network.Register(4, 3, Recv_DelOneTypeBuffer);
    network.Register(4, 4, Recv_InitData);
}

void BufferControl::Recv_AddBuffer(NetPacket& packet) {
    int64_t handle;
    Buff buff;
    Protocol_4::Protocol_1_recv(packet, handle, buff);
    if (Creature* creature = FindCreature(handle)) return void(creature->buffs().AddBuffer(buff));
    auto record = EntityManager::GetAttr(handle);
    if (!record) return;
    if (auto known = Find(record->buffs, buff->buff_handle); known != record->buffs.end())
        *known = buff;
    else
        record->buffs.push_back(buff);
}

void BufferControl::Recv_DelOneBuffer(NetPacket& packet) {
    int64_t handle, buff;
    Protocol_4::Protocol_2_recv(packet, handle, buff);
    if (Creature* creature = FindCreature(handle)) {
        creature->buffs().RemoveBuffer(buff, true);
    } else if (auto record = EntityManager::GetAttr(handle)) {
        if (auto known = Find(record->buffs, buff); known != record->buffs.end()) record->buffs.erase(known);
    }
}

void BufferControl::Recv_DelOneTypeBuffer(NetPacket& packet) {
    int64_t handle;
    uint8_t type;
    Protocol_4::Protocol_3_recv(packet, handle, type);
    if (Creature* creature = FindCreature(handle)) {
        creature->buffs().RemoveOneTypeBuffer(type);
    } else if (auto record = EntityManager::GetAttr(handle)) {
        std::erase_if(record->buffs, [&](const Buff& each) {
            const buffconfig* row = BufferModel::Instance().GetBuffer(each->id);
            return row && row->buffType == type;
        });
    }
}

// Adds the local player's buffs, which the server sends when the player enters the game.
void BufferControl::Recv_InitData(NetPacket& packet) {
    std::vector<Buff> buffs;
    Protocol_4::Protocol_4_recv(packet, buffs);
    for (const Buff& each : buffs)
        if (Creature* player = EntityManager::MainPlayer()) player->buffs().AddBuffer(each);
}

}  // namespace client
