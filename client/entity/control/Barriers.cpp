#include "client/entity/control/Barriers.h"

#include "client/entity/world/EntityMoveExtend.h"
#include "client/net/Protocols.h"
#include "client/scene/live/MapManager.h"

namespace client {

using Protocols::Protocol_20;

void Barriers::StartupApplication() {
    NetworkManager::Instance().Register(20, 10, Recv_ObstacleList);
    NetworkManager::Instance().Register(20, 11, Recv_ObstacleChange);
    MsgDispatcher::AddEventListener(GlobalEventType::ARPG_MAPLOAD_FINISH, {OnMessageMapLoadFinish, {1, 0}});
}
void Barriers::QuitApplication() {
    MsgDispatcher::RemoveEventListener(GlobalEventType::ARPG_MAPLOAD_FINISH, {OnMessageMapLoadFinish, {1, 0}});
}

void Barriers::OnMessageMapLoadFinish(const MsgDispatcher::Parms& args) {
    if (NetworkManager::Instance().SocketState() == eSocketHelperState::eCommunication) Protocol_20::Protocol_10_send();
    MapManager::Instance().OnSceneLoadFinish(args.empty() ? 0 : args[0].As<int>());
}

// Opens and closes the map's barriers. If one has changed, walking creatures are stopped, because it may block their
// path.
void Barriers::Recv_ObstacleList(NetPacket& packet) {
    std::vector<int> standing;
    Protocol_20::Protocol_10_recv(packet, standing);
    MapManager::Instance().HideAllTriggeredEffects();
    if (MapManager::Instance().SetObstacleActive(standing)) EntityMoveExtend::StopWalkers();
}
void Barriers::Recv_ObstacleChange(NetPacket& packet) {
    int id;
    int8_t isActive;
    Protocol_20::Protocol_11_recv(packet, id, isActive);
    MapManager::Instance().SetObstacleActive(id, isActive);
    EntityMoveExtend::StopWalkers();
}

}  // namespace client
