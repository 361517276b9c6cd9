// Which things of a map have to be there before the loading screen goes, and how long it waits for slow ones.
#include "client/scene/SceneModel.h"
#include "client/scene/live/MapManager.h"
#include "client/scene/loading/MapLoader.h"
#include "engine/core/Time.h"

namespace client {

void MapLoader::InstanceObjects(eSceneLayer layer, const char* rootName) {
    Transform& root = SceneObject::Create(rootName, _sceneRoot.get()).transform();
    const std::shared_ptr<const SESceneData> data = SceneModel::Instance().SceneData();
    const std::vector<SceneObjConfig>& list = layer == eSceneLayer::eObject   ? data->SceneChunkList
                                              : layer == eSceneLayer::eEffect ? data->SceneEffectList
                                                                              : data->SceneAudioList;
    SceneObjectLayer::Objects objects;
    for (const SceneObjConfig& config : list) {
        auto object = std::make_shared<LiveSceneObj>(std::shared_ptr<const SceneObjConfig>(data, &config));
        object->SetParent(&root);
        const bool waitsForTrigger = layer != eSceneLayer::eObject && config.isTriggerReferenced;
        if (config.activeBoundRadius <= 0 && !waitsForTrigger && !config.assetBundleName.empty()) {
            object->OnEnterBound(eABLoadPriority::eVeryHigh);
            awaited_.push_back(object);
        }
        objects.push_back(std::move(object));
    }
    MapManager::Instance().AddSceneObjectLayer(layer, std::move(objects), layer != eSceneLayer::eAudio3D);
}

Sequence MapLoader::WaitForSceneObjectLoadFinish() {
    constexpr float longest = 1;  // seconds since the scene is there
    for (bool wait = true; wait;) {
        wait = Time::realTime() - mSceneLoadTimestamp < longest &&
               std::any_of(awaited_.begin(), awaited_.end(), [](const auto& object) { return object->isLoading(); });
        co_await EndOfFrame();
    }
    awaited_.clear();
}

}  // namespace client
