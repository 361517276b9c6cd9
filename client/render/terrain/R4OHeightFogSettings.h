// Fog in low places. The height of the component's object is the bottom of the fog.
#pragma once

#include "client/render/shader/GlobalShaderValues.h"
#include "engine/core/Component.h"

namespace client {

class R4OHeightFogSettings : public Component {
public:
    float fogLow = 0, fogHeightOffest = 0.1f, fogHeight = 1000;
    bool heightFog = true;
    bool showGizmo = false;  // only used by the tools that prepare a map

    void SetEnableHeightFog(bool on);
    void SetFogHeightVal(float height);

    void OnEnable() override { RefreshParams(); }
    void Update() override { RefreshParams(); }
    void OnDisable() override { values_.Release(); }

    BOOST_DESCRIBE_CLASS(R4OHeightFogSettings, (Component),
                         (fogLow, fogHeightOffest, fogHeight, heightFog, showGizmo, SetEnableHeightFog,
                          SetFogHeightVal),
                         (), ())

private:
    void RefreshParams();
    GlobalShaderValues values_;
};

}  // namespace client
