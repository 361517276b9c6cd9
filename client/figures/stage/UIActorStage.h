// The surroundings of the character previews: a stage, an additional effect object on it, and background effects.
//
//     stage.onNodeReady = [](int kind, int key, SceneObject* placed) { ... };
//     stage.LoadStage("stage/pond.ab", 1);
//     stage.LoadStageEffect("stage/fireflies.ab", 1);       // cancelled if another stage is loaded
//     const int mist = stage.PlayEffect(12, {0, 0, 3});
#pragma once

#include "client/figures/stage/StagePiece.h"

namespace client {

class UIActorStage : public Component {
public:
    enum LoadFlag { stage = 1, effect = 2 };
    // `kind` is a LoadFlag. `placed` is null for effect objects.
    using OnNodeReady = std::function<void(int kind, int key, SceneObject* placed)>;

    Ref<Transform> stageRoot, stageEffectRoot, effectRoot;
    Ref<Transform> fLookAnimatorLookAtNode;  // the node that heads look at; null if the stage doesn't define one
    std::string rendererLayerName = "3DGUI";
    OnNodeReady onNodeReady;

    void ShowStage(bool show) { sceneObject().SetActive(show); }
    void ShowStageEffect(bool show) { stageEffectRoot->sceneObject().SetActive(show); }
    void LoadStage(const std::string& assetbundleName, int key);
    void LoadStageEffect(const std::string& assetbundleName, int key);
    void Unload();
    SceneObject* stageObj() const { return stage_.object(); }
    void SetStageOffset(const Vec3& offset) { stageRoot->SetLocalPosition(offset); }
    void SetStageEffectOffset(const Vec3& offset) { stageEffectRoot->SetLocalPosition(offset); }

    // Plays an effect until it is removed. Returns its handle, or -1 if it can't be played.
    int PlayEffect(int effectID, const Vec3& offset);
    void RemoveEffect(int handle);
    void RemoveEffect();

    void Awake() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(UIActorStage, (Component),
                         (stageRoot, stageEffectRoot, effectRoot, fLookAnimatorLookAtNode, rendererLayerName), (), ())

private:
    void Tell(LoadFlag kind, int key, SceneObject* placed) const;

    int m_RenderLayer = 0;
    StagePiece stage_, effect_;
    std::vector<int> m_RootEffectHandles;
};

}  // namespace client
