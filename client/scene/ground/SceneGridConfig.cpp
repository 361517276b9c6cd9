#include "client/scene/ground/SceneGridConfig.h"

#include "client/files/DataLoader.h"
#include "client/frame/config/GamePath.h"
#include "client/scene/ground/GridMap.h"

namespace client {

Bytes SceneGridConfig::ReadGridData(const std::string& sceneName) {
    try {
        return DataLoader::ReadData(GamePath::writablePath, fmt::format("{}/{}_tile.bytes", cData, sceneName));
    } catch (const FileNotFound&) {
        return {};
    }
}

Bytes SceneGridConfig::GetGridData(const std::string& sceneName) {
    Bytes data = ReadGridData(sceneName);
    if (!data.empty()) initGrid(data, sceneName);
    return data;
}

void SceneGridConfig::initGrid(ByteView gridData, const std::string& sceneName) {
    if (cachedSceneGridDatas.contains(sceneName)) return;
    ASNodeInfoList list;
    list.Read(gridData, sceneName);
    initGrid(list, sceneName);
}

void SceneGridConfig::initGrid(const ASNodeInfoList& list, const std::string& sceneName) {
    if (cachedSceneGridDatas.contains(sceneName)) return;
    Cells cells{list.numCol, list.numRow, std::vector<bool>(size_t(list.numCol) * size_t(list.numRow))};
    for (const ASNodeInfo& node : list.nodeArray)
        if (node.x >= 0 && node.x < cells.columns && node.z >= 0 && node.z < cells.rows)
            cells.walkable[size_t(node.z) * size_t(cells.columns) + size_t(node.x)] = true;
    cachedSceneGridDatas.emplace(sceneName, std::move(cells));
}

bool SceneGridConfig::CanMove(const std::string& sceneName, int x, int z) {
    auto found = cachedSceneGridDatas.find(sceneName);
    if (found == cachedSceneGridDatas.end()) {
        GetGridData(sceneName);
        found = cachedSceneGridDatas.find(sceneName);
        if (found == cachedSceneGridDatas.end()) return false;
    }
    const Cells& cells = found->second;
    return x >= 0 && x < cells.columns && z >= 0 && z < cells.rows &&
           cells.walkable[size_t(z) * size_t(cells.columns) + size_t(x)];
}

bool SceneGridConfig::CanMove(const std::string& sceneName, const Vec3& position) {
    const auto [x, z] = GridMap::Instance().transVector3ToIndex(position);
    return CanMove(sceneName, x, z);
}

}  // namespace client
