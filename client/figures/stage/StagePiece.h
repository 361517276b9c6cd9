// Loads an exchangeable object of the stage on which UI windows show character previews, such as a table or the
// background. Only the latest request counts, and the previous object stays until the new one has loaded.
//
//     StagePiece table;
//     table.Load("stage/table.ab", tableRoot, layer, [this](SceneObject& placed) { ... });
//     table.Unload();
#pragma once

#include "client/assets/loaders/AssetRefLoader.h"
#include "engine/render/Material.h"  // a member of the loader needs the complete type

namespace client {

class StagePiece {
public:
    using Placed = std::function<void(SceneObject& placed)>;

    // Loads the main object of a bundle. An empty name only cancels the current request.
    void Load(const std::string& bundle, Transform& parent, int layer, Placed placed = nullptr);
    void Cancel();
    void Remove();  // destroys the current object immediately
    void Unload();  // removes the object and cancels the request
    void Adopt(SceneObject& placed) { object_ = &placed; }

    SceneObject* object() const { return object_.get(); }
    bool isLoading() const { return isLoading_; }
    bool hasFailed() const { return hasFailed_; }  // whether the latest request has failed

private:
    AssetRefGameObjectLoader loader_;
    Ref<SceneObject> object_;
    bool isLoading_ = false, hasFailed_ = false;
};

}  // namespace client
