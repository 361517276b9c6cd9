// Curves that animate shader properties over game time, and the components that play them. Components with the same
// speed are in phase.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/math/Curve.h"
#include "engine/render/Renderer.h"

namespace client {

// A data asset that animates one shader property.
class MaterialPropertyAnimationCurve : public Asset {
public:
    std::string propertyName;
    int propertyID() const { return m_PropertyID ? m_PropertyID : m_PropertyID = PropertyId(propertyName); }
    BOOST_DESCRIBE_CLASS(MaterialPropertyAnimationCurve, (Asset), (propertyName), (), ())
private:
    mutable int m_PropertyID = 0;
};

class MaterialFloatPropertyAnimationCurve : public MaterialPropertyAnimationCurve {
public:
    AnimationCurve m_FloatCurve;
    float m_FloatScale = 1;
    void Evaluate(Material& material, float time) const {
        material.SetFloat(propertyID(), m_FloatCurve.Evaluate(time) * m_FloatScale);
    }
    BOOST_DESCRIBE_CLASS(MaterialFloatPropertyAnimationCurve, (MaterialPropertyAnimationCurve),
                         (m_FloatCurve, m_FloatScale), (), ())
};

// One curve for each component of a vector.
class Vector4PropertyAnimationCurve : public MaterialPropertyAnimationCurve {
public:
    AnimationCurve m_AnimationCurveX, m_AnimationCurveY, m_AnimationCurveZ, m_AnimationCurveW;
    void Evaluate(PropertySheet& sheet, float time, float valueScale) const {
        sheet.SetVector(propertyID(), Vec4{m_AnimationCurveX.Evaluate(time), m_AnimationCurveY.Evaluate(time),
                                           m_AnimationCurveZ.Evaluate(time), m_AnimationCurveW.Evaluate(time)} *
                                          valueScale);
    }
    BOOST_DESCRIBE_CLASS(Vector4PropertyAnimationCurve, (MaterialPropertyAnimationCurve),
                         (m_AnimationCurveX, m_AnimationCurveY, m_AnimationCurveZ, m_AnimationCurveW), (), ())
};

// These classes add nothing to their base; data files refer to them by name.
class MaterialPropertyBlockVector4AnimationCurve : public Vector4PropertyAnimationCurve {
    BOOST_DESCRIBE_CLASS(MaterialPropertyBlockVector4AnimationCurve, (Vector4PropertyAnimationCurve), (), (), ())
};
class ShaderGlobalVector4PropertyAnimationCurve : public Vector4PropertyAnimationCurve {
    BOOST_DESCRIBE_CLASS(ShaderGlobalVector4PropertyAnimationCurve, (Vector4PropertyAnimationCurve), (), (), ())
};
class ShaderGlobalVectorPropertyAnimationCurve : public Vector4PropertyAnimationCurve {
    BOOST_DESCRIBE_CLASS(ShaderGlobalVectorPropertyAnimationCurve, (Vector4PropertyAnimationCurve), (), (), ())
};

// Plays curves on a single renderer, by overriding its shader properties.
class MaterialPropertyAnimationBehaviour : public Component {
public:
    std::vector<Strong<MaterialPropertyBlockVector4AnimationCurve>> m_MaterialPropertyBlockAnimationCurve;
    Ref<Renderer> m_Renderer;  // defaults to the renderer of its own object
    float m_TimeScale = 1, m_ValueScale = 1;
    void Start() override;
    void Update() override;
    BOOST_DESCRIBE_CLASS(MaterialPropertyAnimationBehaviour, (Component),
                         (m_MaterialPropertyBlockAnimationCurve, m_Renderer, m_TimeScale, m_ValueScale), (), ())
};

// Plays curves on global properties, which all shaders share.
class ShaderGlobalAnimationBehaviour : public Component {
public:
    std::vector<Strong<Vector4PropertyAnimationCurve>> m_ShaderGlobalPropertyAnimationCurve;
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(ShaderGlobalAnimationBehaviour, (Component), (m_ShaderGlobalPropertyAnimationCurve), (), ())
};

}  // namespace client
