// One renderer on its way in or out, by whatever its material can do: a grid of holes, its own alpha, another shader.
#pragma once

#include "client/effects/material/RendererProxy.h"

namespace client {

enum class MaterialAnimationType { None = 0, Reappear = 1, Fade = 2, GridAlpha = 3, Transparent = 4 };
BOOST_DESCRIBE_ENUM(MaterialAnimationType, None, Reappear, Fade, GridAlpha, Transparent)

class ProxyFade {
public:
    // `shader` is worn meanwhile by those that can't fade by themselves.
    ProxyFade(RendererProxy& proxy, MaterialAnimationType type, Strong<Shader> shader);

    void Begin(float value);
    void Lerp(float value) const;  // 0 gone, 1 there
    void End();

private:
    RendererProxyPtr rendererProxy;
    Strong<Shader> fadeShader;
    MaterialAnimationType appearType;
    bool begun_ = false;
};

}  // namespace client
