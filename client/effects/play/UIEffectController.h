// Moves the effects that play in a window to the render layer of the 3D models that are shown in it. A checker on the
// window finds each new effect. When the effect returns to its pool, the pool restores its layers.
//
//     window.AddComponent<UIEffectChecker>();
//     UIEffectController::Instance().DoAction(*effect);       // or a single effect, as soon as its asset is loaded
//
// The table "uishaderreplayconfig" names replacements for shaders that don't work in windows.
#pragma once

#include "client/Common.h"
#include "client/frame/base/Singleton.h"
#include "engine/render/Material.h"

namespace client {

class EffectObjectBase;
class ParticleSystemController;

// The original layers and shaders of an effect.
class UIEffectMark : public Component {
public:
    std::vector<std::pair<Ref<SceneObject>, int>> defaultLayerDic;
    std::vector<std::pair<Strong<Material>, Strong<Shader>>> defaultMatDic;

    void ResetDefaultLayer();
    void ResetDefaultMaterial();
    void ResetToDefaullt();  // restores layers and shaders, then destroys this component

    BOOST_DESCRIBE_CLASS(UIEffectMark, (Component), (ResetToDefaullt), (), ())
};

class UIEffectController : public Singleton<UIEffectController> {
public:
    float maxZOffset = 0;  // z position of the effects in the window
    int effectLayer;

    UIEffectController();
    void CreateAction(SceneObject* effect);
    void DoAction(EffectObjectBase& effect);
    // sets the render layer for effects that are added from now on
    void SetRenderLayer(int layer) { effectLayer = layer; }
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
