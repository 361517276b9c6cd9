// The intermediate scene between two maps. It loads the next map, reports the progress and sends an event at the end.
// Used by `MapManager::LoadLevel`.
//
//     UILOADING_PROGRESS(progress 0 to 1, text)      -1: finished
//     ARPG_MAPLOAD_FINISH(scene id, success, text)
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

namespace client {

class LoadScene : public Component {
public:
    // What to load: the bundles of the map's configuration and of the scene's data, and the scene's id.
    static inline std::string nextSceneName, nextSceneDataName;
    static inline int sceneID = 0;
    static bool IsSceneReady() { return mIsSceneReady; }

    void UpdateLoadInfo(int iState, int iMax, const std::string& info);
    void LoadFinish(bool ret, const std::string& info);

    void Start() override;

    BOOST_DESCRIBE_CLASS(LoadScene, (Component), (), (), ())

private:
    static inline bool mIsSceneReady = false;
    static inline Ref<LoadScene> mSingleton;
};

}  // namespace client
