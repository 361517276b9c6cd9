// Reports the walks of the local player and of other creatures controlled by this client to the server: at each corner
// of the path, at intervals between them, and where they stop.
#include "client/entity/commands/MoveCommands.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/world/EntityMoveExtend.h"
#include "engine/core/Time.h"

namespace client {

void WalkNavMeshCommand::SendToServer(const Vec3& start) {
    m_LastSyncTime = Time::exactTime();
    m_Creature->SendMoveToServer(start, m_NextPos, false);
}
void WalkNavMeshCommand::SendWhenDue() {
    const float interval = CommandDefines::walkCommandDistanceNetworkSyncInterval;
    if (interval > 0 && Time::exactTime() - m_LastSyncTime > interval) SendToServer(m_Creature->GetPosition3D());
}

void WalkNavMeshCommand::KeepStopToItself(const Creature& walker) {
    Command* walk = walker.RunningMoveCommand();
    if (ICommandSupportMove* move = walk ? walk->supportMove() : nullptr) move->syncPositionWhenStoped = false;
}

void WalkNavMeshCommand::CheckIfArrived() {
    if (syncPositionWhenStoped && !m_Creature->Position2DEquals(m_TargetPosition)) m_Creature->SendStopMoveToServer();
}

}  // namespace client
