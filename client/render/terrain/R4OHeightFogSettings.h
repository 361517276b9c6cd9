// Fog that lies in hollows: its object's height is the fog's bottom.
#pragma once

#include "client/render/shader/GlobalShaderValues.h"
#include "engine/core/Component.h"

namespace client {

class R4OHeightFogSettings : public Component {
public:
    float fogHeightOffest = 0.1f, fogHeight = 1000;
    bool heightFog = true;

    float fogLowVal() const { return fogLow_; }
    void SetEnableHeightFog(bool on);
    void SetFogHeightVal(float height);

    void OnEnable() override { RefreshParams(); }
    void Update() override { RefreshParams(); }
    void OnDisable() override { values_.Release(); }

    BOOST_DESCRIBE_CLASS(R4OHeightFogSettings, (Component),
                         (fogHeightOffest, fogHeight, heightFog, SetEnableHeightFog, SetFogHeightVal), (), ())

private:
    void RefreshParams();
    float fogLow_ = 0;
    GlobalShaderValues values_;
};

}  // namespace client
