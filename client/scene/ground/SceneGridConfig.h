// Tells whether cells are walkable on any map, even if it isn't loaded.
//
//     if (SceneGridConfig::Instance().CanMove("village", position)) ...
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/scene/ground/ASNodeInfoList.h"
#include "engine/math/Vec.h"

namespace client {

class SceneGridConfig : public Singleton<SceneGridConfig> {
public:
    static constexpr const char* cData = "config/scenegrids";

    // Returns the data of a scene's tile grid, or nothing if it has none.
    static Bytes ReadGridData(const std::string& sceneName);
    // Does the same, and also remembers which cells are walkable, for CanMove.
    Bytes GetGridData(const std::string& sceneName);
    void initGrid(ByteView gridData, const std::string& sceneName);
    void initGrid(const ASNodeInfoList& list, const std::string& sceneName);
    bool CanMove(const std::string& sceneName, int x, int z);
    bool CanMove(const std::string& sceneName, const Vec3& position);
    void Clear() { cachedSceneGridDatas.clear(); }

private:
    struct Cells {
        int columns = 0, rows = 0;
        std::vector<bool> walkable;
    };
    std::unordered_map<std::string, Cells> cachedSceneGridDatas;
};

}  // namespace client
