// Fades one renderer in or out in the way its material supports: with a grid of holes, its alpha value, or another
// shader.
#pragma once

#include "client/effects/material/RendererProxy.h"

namespace client {

enum class MaterialAnimationType { None = 0, Reappear = 1, Fade = 2, GridAlpha = 3, Transparent = 4 };
BOOST_DESCRIBE_ENUM(MaterialAnimationType, None, Reappear, Fade, GridAlpha, Transparent)

class ProxyFade {
public:
    // `shader` replaces the shader of materials that can't fade by themselves; may be null.
    ProxyFade(RendererProxy& proxy, MaterialAnimationType type, Strong<Shader> shader);

    void Begin(float value);
    void Lerp(float value) const;  // from 0 (invisible) to 1
    void End();

private:
    RendererProxyPtr rendererProxy;
    Strong<Shader> fadeShader;
    MaterialAnimationType appearType;
    bool begun_ = false;
};

}  // namespace client
