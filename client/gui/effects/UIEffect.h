// Effects of windows that can be played and stopped, and effects that replace the material of a graphic.
#pragma once

#include "client/Common.h"
#include "engine/core/Claimed.h"
#include "engine/core/Component.h"
#include "engine/render/Material.h"

namespace client {

class UIEffect : public Component {
public:
    virtual void PlayEffect(int index) = 0;
    virtual void StopEffect(int index) = 0;
    BOOST_DESCRIBE_CLASS(UIEffect, (Component), (PlayEffect, StopEffect), (), ())
};

class UIShaderEffect : public UIEffect {
public:
    int shaderEffectID = 0;
    BOOST_DESCRIBE_CLASS(UIShaderEffect, (UIEffect), (shaderEffectID), (), ())
};

// Replaces the material of its graphic while it is enabled.
class UIEffectBase : public Component {
public:
    Strong<Material> effectMaterial;

    void OnEnable() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(UIEffectBase, (Component), (effectMaterial), (), ())

private:
    Claim<Strong<Material>> look_;
};

// Enables several effect components when it is played, and disables them when it is stopped.
class CSGUIEffectCoffeeUIExtensions : public UIShaderEffect {
public:
    std::vector<Ref<Component>> m_UIEffectBaseArray;
    void PlayEffect(int) override { Switch(true); }
    void StopEffect(int) override { Switch(false); }
    BOOST_DESCRIBE_CLASS(CSGUIEffectCoffeeUIExtensions, (UIShaderEffect), (m_UIEffectBaseArray), (), ())

private:
    void Switch(bool on);
};

}  // namespace client
