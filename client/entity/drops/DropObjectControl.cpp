#include "client/entity/drops/DropObjectControl.h"

#include "client/entity/control/FindCreature.h"
#include "client/entity/creature/EntityRecord.h"
#include "client/entity/drops/ClientEntityManager.h"
#include "client/entity/drops/DropObject.h"
#include "client/entity/drops/DropObjectInterface.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "client/net/Protocols.h"
#include "engine/render/Camera.h"

namespace client {

using Protocols::Protocol_15;

void DropObjectControl::ReqPickupDropObject(int64_t handle) {
    Protocol_15::Protocol_1_send(handle);
}

void DropObjectControl::StartupApplication() {
    NetworkManager& network = NetworkManager::Instance();
    network.Register(15, 1, RecvPickupDropObject);
    network.Register(15, 3, RecvRemoveDropObject);
    network.Register(15, 4, RecvUpdateDropTimeOut);
    network.Register(15, 5, RecvCreateClientDropObject);
    network.Register(15, 6, RecvCreateClientDropObjectFly);
}

static void Remove(int64_t handle) {
    EntityManager* world = EntityManager::Instance();
    if (!world) return;
    world->ClearCurrentTarget(handle);
    world->RemoveEntity(handle, 0, false);
}
static DropObject* FindDrop(int64_t handle) {
    return dynamic_cast<DropObject*>(FindCreature(handle));
}

void DropObjectControl::RecvPickupDropObject(NetPacket& packet) {
    using Drops = DropObjectInterface;
    uint8_t result;
    int64_t handle;
    Protocol_15::Protocol_1_recv(packet, result, handle);
    if (result != 0) {
        if (Drops::onDropObjectPickupError) Drops::onDropObjectPickupError(result, handle);
        return;
    }
    if (DropObject* drop = FindDrop(handle)) {
        const entity_attr& record = *drop->EntityAttr();
        ClientEntityManager::Of(*EntityManager::Instance())
            .SendDropNotifyToLua(record.drop_award_type(), record.drop_award_id(), record.drop_count());
        drop->Project(Drops::dropObjectBallisticMovement, Drops::dropObjectBallisticMovementSpeed);
    }
    Remove(handle);
    if (Drops::onDropObjectPickupSuccess) Drops::onDropObjectPickupSuccess(result, handle);
}

void DropObjectControl::RecvRemoveDropObject(NetPacket& packet) {
    int64_t handle;
    Protocol_15::Protocol_3_recv(packet, handle);
    Remove(handle);
}

void DropObjectControl::RecvUpdateDropTimeOut(NetPacket& packet) {
    int64_t handle;
    int seconds;
    Protocol_15::Protocol_4_recv(packet, handle, seconds);
    const Creature* creature = FindCreature(handle);
    if (creature && creature->EntityAttr()) creature->EntityAttr()->set_drop_timeout(seconds);
}

void DropObjectControl::RecvCreateClientDropObject(NetPacket& packet) {
    int64_t source;
    std::vector<awardStruct> awards;
    Protocol_15::Protocol_5_recv(packet, source, awards);
    if (!EntityManager::MainPlayer()) return;
    ClientEntityManager& drops = ClientEntityManager::Of(*EntityManager::Instance());
    for (size_t i = 0; i < awards.size(); ++i)
        drops.SpawnClientDropObject(source, int(i), awards[i].type, awards[i].id, awards[i].count);
}

void DropObjectControl::RecvCreateClientDropObjectFly(NetPacket& packet) {
    constexpr float seen = 20;
    int64_t handle;
    Protocol_15::Protocol_6_recv(packet, handle);
    const DropObject* drop = FindDrop(handle);
    const Creature* player = EntityManager::MainPlayer();
    const Camera* eye = MapCameraLocator::mainMapCamera();
    if (!drop || !player || !eye || !DropObjectInterface::onClientDropToBagBtnCallback) return;
    const Vec2 place = Vec2(float(RecordOf(*drop).x()), float(RecordOf(*drop).y())) * EntityDefines::CMETER_TO_METER;
    if (player->Distance2D(place.x, place.y) >= seen) return;
    const Vec3 point = eye->WorldToScreen(drop->GetPosition3D());
    DropObjectInterface::onClientDropToBagBtnCallback(point.x, point.y, point.z);
}

}  // namespace client
