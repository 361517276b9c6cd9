#include "client/script_api/GameInterface.h"

#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/world/EntityMoveExtend.h"
#include "client/net/ConnectionState.h"
#include "client/net/NetworkManager.h"
#include "client/scene/live/MapManager.h"
#include "client/script_api/EntityMessages.h"
#include "client/script_api/Facade.h"
#include "client/script_api/game/PetInterface.h"

namespace client {
namespace {

constexpr uint8_t map = 20, obstacleList = 10, obstacleChange = 11;

}  // namespace

void GameInterface::Bind() {
    BindFacade<GameInterface, AttributeListeners, ConnectionState, GameCameras, GameDevices, GameNotices, GameSounds,
               GameTargets>([](script::ClassBinding& binding) {
        script::AddMember<GameInterface>(binding, "CantWalkNotifyCD", &PlayerAvatarControl::CantWalkNotifyCD);
    });
}

void GameInterface::StartupApplication() {
    EntityMessages::Register();
    NetworkManager::Instance().Register(map, obstacleList, Recv_ObstacleList);
    NetworkManager::Instance().Register(map, obstacleChange, Recv_ObstacleChange);
    MsgDispatcher::AddEventListener(GlobalEventType::ARPG_MAPLOAD_FINISH, {OnMessageMapLoadFinish, {1, 0}});
    PetInterface::StartupApplication();
}
void GameInterface::EnterGameState() {
    ConnectionState::WaitingForResponse = false;
}
void GameInterface::LeaveGameState() {
    AttributeListeners::Clear();
    ConnectionState::WaitingForResponse = false;
}
void GameInterface::QuitApplication() {
    MsgDispatcher::RemoveEventListener(GlobalEventType::ARPG_MAPLOAD_FINISH, {OnMessageMapLoadFinish, {1, 0}});
}

void GameInterface::OnMessageMapLoadFinish(const MsgDispatcher::Parms& args) {
    NetworkManager& network = NetworkManager::Instance();
    if (network.SocketState() == eSocketHelperState::eCommunication)
        network.SendPacket(network.CreatePacket(map, obstacleList));
    MapManager::Instance().OnSceneLoadFinish(args.empty() ? 0 : args[0].As<int>());
}

// Who walks finds his way anew, in case one stands in it.
void GameInterface::Recv_ObstacleList(NetPacket& packet) {
    std::vector<int> standing(packet.ReadByte());
    for (int& id : standing) id = packet.ReadInt();
    MapManager::Instance().HideAllTriggeredEffects();
    if (MapManager::Instance().SetObstacleActive(standing)) EntityMoveExtend::StopWalkers();
}
void GameInterface::Recv_ObstacleChange(NetPacket& packet) {
    const int id = packet.ReadInt();
    MapManager::Instance().SetObstacleActive(id, packet.ReadSByte());
    EntityMoveExtend::StopWalkers();
}

}  // namespace client
