// Shows an animated object on one of the interface's layers for a while. It replaces an object of the same name.
//
//     ShowOspreyObjectManager::Instance().CreateUI("Stamp", {.animationID = 2, .lifeTime = 1.5f, .canvasIndex = 5});
#pragma once

#include "client/assets/loaders/AssetRefLoader.h"
#include "client/frame/base/Singleton.h"
#include "engine/content/Template.h"
#include "engine/core/SceneObject.h"

namespace client {

class ShowOspreyObjectManager : public Singleton<ShowOspreyObjectManager> {
public:
    struct Showing {
        int animationID = 0;
        float speed = 0;     // 0: the template's speed
        float lifeTime = 0;  // seconds; 0: a single frame
        int canvasIndex = 0;
    };
    void CreateUI(const std::string& name, const Showing& showing);
    void DestoryUI(const std::string& name);

private:
    void OnLoadedUI(const std::string& name, const Showing& showing, Template& prefab, const AssetRefPtr& bundle);
    void RemoveShown(const std::string& name);

    std::map<std::string, AssetRefGameObjectLoader> loads_;  // objects that are still loading
    std::map<std::string, Ref<SceneObject>> m_uiCacheDic;
};

}  // namespace client
