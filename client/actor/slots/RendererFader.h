// Fades all renderers below its object. The caller controls the fade by one number: from 0 (visible) to 1 (invisible).
// Values above 1 disable the renderers, values below 0 enable them.
#pragma once

#include "client/actor/slots/FadedColours.h"
#include "client/assets/pools/RendererGroup.h"

namespace client {

// Base class for components that change how a model is drawn.
class RendererModifier : public Component {
public:
    virtual void Play(bool loop) = 0;
    virtual void SetEnable(bool value) = 0;
    virtual void OnUpdate(float lerpValue) = 0;
    virtual void OnSpawn() = 0;
    virtual void OnDespawn() = 0;
    BOOST_DESCRIBE_CLASS(RendererModifier, (Component), (), (), ())
};

class RendererFader : public RendererModifier {
public:
    void Play(bool) override {}
    void SetEnable(bool value) override { SetEnabled(value); }
    void OnUpdate(float lerpValue) override;
    void OnSpawn() override {}
    void OnDespawn() override;
    void Awake() override;

    BOOST_DESCRIBE_CLASS(RendererFader, (RendererModifier), (), (), ())

private:
    std::optional<RendererGroup> m_CacheRenderers;
    FadedColours m_Colours;
};

}  // namespace client
