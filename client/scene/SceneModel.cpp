/*
 * Answers questions about a scene from its table row. An unknown scene gives false or null, except
 * for bundle names, where an exception stops the caller from loading a wrong path.
 */
#include "client/scene/SceneModel.h"

namespace client {

// The rows are discarded; looking one up is what loads its table, so id 0 needn't exist.
void SceneModel::InitConfig() {
    FindRow<sceneconfig>(0);
    FindRow<teleportconfig>(0);
    FindRow<camera_config>(0);
}

bool SceneModel::IsSceneInPlane(int sceneID) {
    const sceneconfig* scene = GetSceneConfig(sceneID);
    return scene && scene->isPlane;
}

SharedList<float> SceneModel::GetSceneLODDistances(int sceneID) {
    const sceneconfig* scene = GetSceneConfig(sceneID);
    return scene ? scene->LODDistances : nullptr;
}

bool SceneModel::GetCurSceneEffectSwitch() {
    const sceneconfig* scene = GetCurrentSceneConfig();
    return scene && scene->effect_switch;
}

std::string SceneModel::DataBundle(int sceneID, const char* what) {
    const sceneconfig* scene = GetSceneConfig(sceneID);
    if (!scene) throw KeyNotFound(fmt::format("unable to find scene_data of {}", sceneID));
    return fmt::format("scenemap/{}/{}.ab", scene->scenedataname, what);
}

}  // namespace client
