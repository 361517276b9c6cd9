// Ways from scene to scene, and between parts of one scene that no walk connects, as lists of teleports.
//
//     TeleportModel::Instance().InitData();
//     if (const std::vector<int>* ids = TeleportModel::Instance().FindTeleport_Impl(town, cave, 0, 0)) ...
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
    // The first that fits; none without any.
    const std::vector<int>* FindTeleport_Impl(int currentSceneID, int targetSceneID, int srcAreaID,
                                              int dstAreaID) const;

private:
    std::optional<Routes> m_pathData;
};

}  // namespace client
