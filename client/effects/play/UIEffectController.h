// Effects in windows are drawn with the figures there. A checker on the window finds each one that comes and hands it
// over; it goes to the interface's layer, and back when it leaves the window for its pool.
//
//     window.AddComponent<UIEffectChecker>();
//     UIEffectController::Instance().DoAction(*effect);       // or one alone, as soon as its picture is there
//
// Shaders that don't suit windows have others in the table "uishaderreplayconfig".
#pragma once

#include "client/Common.h"
#include "client/frame/base/Singleton.h"
#include "engine/render/Material.h"

namespace client {

class EffectObjectBase;
class ParticleSystemController;

// How an effect was before.
class UIEffectMark : public Component {
public:
    std::vector<std::pair<Ref<SceneObject>, int>> defaultLayerDic;
    std::vector<std::pair<Strong<Material>, Strong<Shader>>> defaultMatDic;

    void ResetDefaultLayer();
    void ResetDefaultMaterial();
    void ResetToDefaullt();  // and goes

    BOOST_DESCRIBE_CLASS(UIEffectMark, (Component), (ResetToDefaullt), (), ())
};

class UIEffectController : public Singleton<UIEffectController> {
public:
    float maxZOffset = 0;  // how far before the window they are
    int effectLayer;

    UIEffectController();
    void CreateAction(SceneObject* effect);
    void DoAction(EffectObjectBase& effect);
    void SetRenderLayer(int layer) { effectLayer = layer; }  // of those that come from now on
    void SetEffectLayer(SceneObject& go, UIEffectMark& mark) const;
    void ReplayEffectShader(SceneObject& go, UIEffectMark& mark) const;
};

class UIEffectChecker : public Component {
public:
    void SetRenderLayer(int layer) { UIEffectController::Instance().SetRenderLayer(layer); }
    void UpdateCheckEffect();
    void Update() override { UpdateCheckEffect(); }

    BOOST_DESCRIBE_CLASS(UIEffectChecker, (Component), (SetRenderLayer), (), ())

private:
    std::vector<Ref<ParticleSystemController>> checkedControllerIds;
};

}  // namespace client
