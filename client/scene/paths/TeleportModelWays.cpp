// Finds the teleports that lead from the local player to a place on this or another map.
#include "client/frame/contracts/LocalPlayer.h"
#include "client/scene/SceneModel.h"
#include "client/scene/ground/GridMap.h"
#include "client/scene/paths/TeleportModel.h"
#include "engine/core/Log.h"

namespace client {

const std::vector<int>* TeleportModel::FindTeleport_Impl(int currentSceneID, int targetSceneID, int srcAreaID,
                                                         int dstAreaID) const {
    if (!m_pathData) return nullptr;
    for (const AutoSearchPathData& route : *m_pathData)
        if (std::tie(route.srcSceneID, route.dstSceneID, route.srcAreaID, route.dstAreaID) ==
            std::tie(currentSceneID, targetSceneID, srcAreaID, dstAreaID))
            return &route.Paths;
    return nullptr;
}

namespace {

int AreaOf(const teleportconfig& teleport, size_t end) {
    return end < teleport.areaid.size() ? teleport.areaid[end] : 0;
}
int DepartureArea(const teleportconfig& teleport) {
    return AreaOf(teleport, 0);
}
int ArrivalArea(const teleportconfig& teleport) {
    return AreaOf(teleport, 1);
}

// Returns the teleport whose destination is nearest to a cell, by Manhattan distance.
const teleportconfig* NearestArrival(int scene, int x, int y) {
    const teleportconfig* nearest = nullptr;
    int64_t best = std::numeric_limits<int64_t>::max();
    for (const teleportconfig& each : SceneModel::Instance().Teleportconfig().GetData()) {
        if (each.toSceneid != scene) continue;
        const int64_t distance = std::abs(int64_t(each.toPosx) - x) + std::abs(int64_t(each.toPosy) - y);
        if (distance < best) {
            best = distance;
            nearest = &each;
        }
    }
    return nearest;
}

}  // namespace

std::vector<int> TeleportModel::FindTeleport(int currentSceneID, int targetSceneID, int targetX, int targetY) {
    IsAutoSearchPath = true;
    std::vector<int> way;
    auto walkInside = [&](int scene, int from, int to) {
        const std::vector<int>* inside = FindTeleport_Impl(scene, scene, from, to);
        if (inside) way.insert(way.end(), inside->begin(), inside->end());
    };
    const Transform* hero = LocalPlayer::transform();
    const Vec3 place = hero ? hero->position() : Vec3::zero;
    const int heroArea = GridMap::Instance().GetAStarGridArea(ToInt(place.x), ToInt(place.z));
    if (currentSceneID == targetSceneID) {
        walkInside(currentSceneID, heroArea, GridMap::Instance().GetAStarGridArea(targetX, targetY));
        return way;
    }

    const teleportconfig* nearest = NearestArrival(targetSceneID, targetX, targetY);
    const std::vector<int>* jumps =
        nearest ? FindTeleport_Impl(currentSceneID, targetSceneID, heroArea, ArrivalArea(*nearest)) : nullptr;
    if (!jumps) jumps = FindTeleport_Impl(currentSceneID, targetSceneID, heroArea, 0);
    if (!jumps) jumps = FindTeleport_Impl(currentSceneID, targetSceneID, 0, 0);
    m_currentBigMapPath = jumps ? *jumps : std::vector<int>();
    const teleportconfig* last = nullptr;
    for (int id : m_currentBigMapPath) {
        const teleportconfig* next = SceneModel::Instance().Teleportconfig().Get(id);
        if (!next) return {};
        if (last && last->toSceneid != next->fromSceneid) LogError("tmp1.toSceneid != tmp2.fromSceneid{}", last->id);
        const int area = last ? ArrivalArea(*last) : heroArea;
        if (area != DepartureArea(*next)) walkInside(next->fromSceneid, area, DepartureArea(*next));
        way.push_back(id);
        last = next;
    }
    if (!last || !nearest) return {};
    if (nearest != last) walkInside(targetSceneID, ArrivalArea(*last), ArrivalArea(*nearest));
    return way;
}

}  // namespace client
