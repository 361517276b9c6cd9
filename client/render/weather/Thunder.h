// Lightning: while it is open, the scene's shaders (keyword LIGHTNING_ON) add a light that flares along a curve.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/math/Color.h"
#include "engine/math/Curve.h"

namespace client {

class Thunder : public Component {
public:
    Vec4 DiffuseDir;
    Color DiffuseColor{0, 0, 0, 1};
    AnimationCurve lightningCurve;  // brightness over seconds
    bool IsOpenThunder = false;

    void Open();  // from the curve's start
    void Close();

    void OnEnable() override { Open(); }
    void OnDisable() override { Close(); }
    void Update() override;

    BOOST_DESCRIBE_CLASS(Thunder, (Component), (DiffuseDir, DiffuseColor, lightningCurve), (), ())

private:
    double m_StartTime = 0;  // game time
};

}  // namespace client
