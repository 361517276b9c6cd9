// The scene between two maps. It loads the one that was written down, shows how far it is, and tells everybody at the
// end. `MapManager::LoadLevel` goes through it:
//
//     UILOADING_PROGRESS(share 0 to 1, text)         -1: done
//     ARPG_MAPLOAD_FINISH(scene, worked, text)
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

namespace client {

class LoadScene : public Component {
public:
    // What to load: the bundle of the map's configuration, and of the scene's data; and its number.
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
