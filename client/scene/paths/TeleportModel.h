// Ways from scene to scene, and between parts of one scene that no walk connects, as lists of teleports.
//
//     TeleportModel::Instance().InitData();
//     for (int teleport : TeleportModel::Instance().FindTeleport(town, cave, x, y)) ...     // from the hero to there
#pragma once

#include "client/frame/base/Singleton.h"
#include "engine/files/Bytes.h"

namespace client {

struct AutoSearchPathData {
    int srcSceneID = 0, dstSceneID = 0;
    int srcAreaID = 0, dstAreaID = 0;  // 0 on ways between scenes
    std::vector<int> Paths;            // teleports in the order of their use
    BOOST_DESCRIBE_CLASS(AutoSearchPathData, (), (srcSceneID, dstSceneID, srcAreaID, dstAreaID, Paths), (), ())
};

class TeleportModel : public Singleton<TeleportModel> {
public:
    static constexpr const char* cData = "config/setting/teleport_path.bytes";
    using Routes = std::vector<AutoSearchPathData>;

    static Routes ReadAllPath(ByteView bytes);
    static Bytes WriteAllPath(const Routes& routes);

    // Once. Without a file there are no ways.
    void InitData();
    // From the local player to a cell of another scene, or to one of his scene that no walk leads to, as one chain.
    // Empty where no way is known.
    std::vector<int> FindTeleport(int currentSceneID, int targetSceneID, int targetX, int targetY);
    // The first that fits; none without any.
    const std::vector<int>* FindTeleport_Impl(int currentSceneID, int targetSceneID, int srcAreaID,
                                              int dstAreaID) const;

    // The jumps of the last way that led to another scene, as they are used up.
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
