// What stands around the figures in windows: a stage, something special on it, and effects behind them.
//
//     stage.onNodeReady = [](int kind, int key, SceneObject* placed) { ... };
//     stage.LoadStage("stage/pond.ab", 1);
//     stage.LoadStageEffect("stage/fireflies.ab", 1);       // a newer stage makes both void
//     const int mist = stage.PlayEffect(12, {0, 0, 3});
#pragma once

#include "client/figures/stage/StagePiece.h"

namespace client {

class UIActorStage : public Component {
public:
    enum LoadFlag { stage = 1, effect = 2 };
    // The special thing itself isn't handed over.
    using OnNodeReady = std::function<void(int kind, int key, SceneObject* placed)>;

    Ref<Transform> stageRoot, stageEffectRoot, effectRoot;
    Ref<Transform> fLookAnimatorLookAtNode;  // where heads turn while a stage says so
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

    // Until it is removed; -1 when it can't be played.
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
