#include "client/scene/paths/TeleportModel.h"

#include "client/files/DataLoader.h"
#include "client/frame/config/GamePath.h"
#include "engine/core/Log.h"
#include "engine/files/BinaryReader.h"
#include "engine/files/BinaryWriter.h"

namespace client {

TeleportModel::Routes TeleportModel::ReadAllPath(ByteView bytes) {
    BinaryReader in(bytes, cData);
    auto read = [&] { return in.Read<int32_t>(); };
    Routes routes(in.ReadCount(5 * sizeof(int32_t)));
    for (AutoSearchPathData& route : routes) {
        for (int* key : {&route.srcSceneID, &route.dstSceneID, &route.srcAreaID, &route.dstAreaID}) *key = read();
        route.Paths.resize(in.ReadCount(sizeof(int32_t)));
        for (int& teleport : route.Paths) teleport = read();
    }
    return routes;
}

Bytes TeleportModel::WriteAllPath(const Routes& routes) {
    BinaryWriter out;
    out.Write<int32_t>(int32_t(routes.size()));
    for (const AutoSearchPathData& route : routes) {
        for (int key : {route.srcSceneID, route.dstSceneID, route.srcAreaID, route.dstAreaID}) out.Write<int32_t>(key);
        out.Write<int32_t>(int32_t(route.Paths.size()));
        for (int teleport : route.Paths) out.Write<int32_t>(teleport);
    }
    return out.Take();
}

void TeleportModel::InitData() {
    if (m_pathData) return;
    m_pathData.emplace();
    try {
        m_pathData = ReadAllPath(DataLoader::ReadData(GamePath::writablePath, cData));
    } catch (const FileNotFound&) {  // a game with a single scene doesn't need the file
    } catch (const Failure& e) {
        LogError("No routes between scenes: {}", e.what());
    }
}

}  // namespace client
