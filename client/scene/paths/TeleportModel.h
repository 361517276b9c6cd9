// Routes between scenes, and between areas of a scene that aren't connected on foot, as lists of teleports.
//
//     TeleportModel::Instance().InitData();
//     for (int teleport : TeleportModel::Instance().FindTeleport(town, cave, x, y)) ...     // from the local player
#pragma once

#include "client/frame/base/Singleton.h"
#include "engine/files/Bytes.h"

namespace client {

struct AutoSearchPathData {
    int srcSceneID = 0, dstSceneID = 0;
    // Both are 0 for the usual route between two scenes. Areas that need another one have a route of their own.
    int srcAreaID = 0, dstAreaID = 0;
    std::vector<int> Paths;  // teleport ids in the order of their use
    BOOST_DESCRIBE_CLASS(AutoSearchPathData, (), (srcSceneID, dstSceneID, srcAreaID, dstAreaID, Paths), (), ())
};

class TeleportModel : public Singleton<TeleportModel> {
public:
    static constexpr const char* cData = "config/setting/teleport_path.bytes";
    using Routes = std::vector<AutoSearchPathData>;

    static Routes ReadAllPath(ByteView bytes);
    static Bytes WriteAllPath(const Routes& routes);

    // Loads the routes on the first call. If the file is missing, there are none.
    void InitData();
    // Returns the teleports that lead from the local player to a cell, in another scene or in a separate area of the
    // current one. Empty if no route is known.
    std::vector<int> FindTeleport(int currentSceneID, int targetSceneID, int targetX, int targetY);
    // Returns the first matching route, or null.
    const std::vector<int>* FindTeleport_Impl(int currentSceneID, int targetSceneID, int srcAreaID,
                                              int dstAreaID) const;

    // The latest route to another scene: whether it is being followed, and whether all its teleports have been used.
    bool IsAutoSearchPath = false;
    bool IsEnd() const { return m_currentBigMapPath.empty(); }
    void RemoveCurrent() {
        if (IsEnd())
            IsAutoSearchPath = false;
        else
            m_currentBigMapPath.erase(m_currentBigMapPath.begin());
    }

private:
    std::optional<Routes> m_pathData;
    std::vector<int> m_currentBigMapPath;
};

}  // namespace client
