// A copy of what one bundle holds, below a node of a stage. The last wish counts, and what stands there stays until the
// new one has come.
//
//     StagePiece table;
//     table.Load("stage/table.ab", tableRoot, layer, [this](SceneObject& placed) { ... });
//     table.Unload();
#pragma once

#include "client/assets/loaders/AssetRefLoader.h"
#include "engine/render/Material.h"  // one of the loaders holds it

namespace client {

class StagePiece {
public:
    using Placed = std::function<void(SceneObject& placed)>;

    // An empty name only ends what is on its way.
    void Load(const std::string& bundle, Transform& parent, int layer, Placed placed = nullptr);
    void Cancel();
    void Remove();  // what stands there, at once
    void Unload();  // both
    void Adopt(SceneObject& placed) { object_ = &placed; }

    SceneObject* object() const { return object_.get(); }
    bool isLoading() const { return isLoading_; }

private:
    AssetRefGameObjectLoader loader_;
    Ref<SceneObject> object_;
    bool isLoading_ = false;
};

}  // namespace client
