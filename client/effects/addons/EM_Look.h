// Small components of effect templates that set shader values, materials and post-processing.
#pragma once

#include "client/effects/addons/EM_Motion.h"
#include "client/render/shader/GlobalShaderValues.h"
#include "engine/core/FieldClaim.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "engine/render/image/PostProcess.h"

namespace client {

// Publishes a position and a range to all shaders, which pull their vertices towards it.
class EM_Attract : public EM_MotionBehaviour {
public:
    float m_Attract_Range = 0;
    std::string m_AttractCenterTag;  // tag of the object towards which the vertices are pulled; empty: this object
    void Start() override;
    void LateUpdate() override;
    void OnDisable() override { all_.Release(); }
    BOOST_DESCRIBE_CLASS(EM_Attract, (EM_MotionBehaviour), (m_Attract_Range, m_AttractCenterTag), (), ())

private:
    Ref<Transform> m_AttractTarget;
    GlobalShaderValues all_;
};

// Switches the renderer to the material group whose index an animation sets.
class EM_MaterialSwitcher : public EM_MotionBehaviour {
public:
    struct MaterialGroup {
        std::vector<Strong<Material>> materials;
        BOOST_DESCRIBE_CLASS(MaterialGroup, (), (materials), (), ())
    };
    Ref<Renderer> m_TargetRenderer;
    float m_MaterialSelectValue = 0;
    std::vector<MaterialGroup> m_MaterialGroup;
    void Update() override;
    BOOST_DESCRIBE_CLASS(EM_MaterialSwitcher, (EM_MotionBehaviour),
                         (m_TargetRenderer, m_MaterialSelectValue, m_MaterialGroup), (), ())

private:
    int m_MaterialSelectIndex = -1;
};
class EM_DissolveInout : public EM_MaterialSwitcher {
    BOOST_DESCRIBE_CLASS(EM_DissolveInout, (EM_MaterialSwitcher), (), (), ())
};

// Inflates models along their normals: all models, or in local mode only the effect's own.
class EM_ScaleByNormal : public EM_MotionBehaviour {
public:
    float m_ScaleByNormal = 0;
    bool localMode = false;
    void LateUpdate() override;
    void OnDisable() override { all_.Release(); }
    BOOST_DESCRIBE_CLASS(EM_ScaleByNormal, (EM_MotionBehaviour), (m_ScaleByNormal, localMode), (), ())

private:
    std::vector<Ref<Renderer>> m_Renderers;
    GlobalShaderValues all_;
};

// Writes the screen position of a world position, 0 to 1 on each axis, into a material.
class EM_WorldPositionToScreenUV : public Component {
public:
    enum class ProprtyType { Floats = 0, Vector4 = 1 };
    BOOST_DESCRIBE_NESTED_ENUM(ProprtyType, Floats, Vector4)
    Ref<Transform> m_Target;
    Strong<Material> m_TargetMaterial;
    std::string m_UPropertyName = "_Float0", m_VPropertyName = "_Float1";
    ProprtyType m_ProprtyType = ProprtyType::Floats;
    Ref<Camera> m_TargetCamera;
    void Awake() override;
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(EM_WorldPositionToScreenUV, (Component),
                         (m_Target, m_TargetMaterial, m_UPropertyName, m_VPropertyName, m_ProprtyType, m_TargetCamera),
                         (), ())
};

// Lets an animation change the settings of a post-processing volume.
class EM_PostEffect : public Component {
public:
    Ref<PostProcessVolume> m_PostProcessVolume;
    bool m_BloomIsAnimated = false, m_BloomEnabledFlag = false;
    float m_BloomIntensity = 0, m_BloomThreshold = 0, m_BloomSoftKnee = 0, m_BloomClamp = 0, m_BloomDiffusion = 0,
          m_BloomAnamorphicRatio = 0;
    Color m_BloomColor;
    bool m_DOFIsAnimated = false, m_DOFEnabledFlag = false;
    float m_DOFFocusDistance = 0, m_DOFAperture = 0, m_DOFFocalLength = 0;
    void Awake() override;
    void LateUpdate() override;
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(EM_PostEffect, (Component),
                         (m_PostProcessVolume, m_BloomIsAnimated, m_BloomEnabledFlag, m_BloomIntensity,
                          m_BloomThreshold, m_BloomSoftKnee, m_BloomClamp, m_BloomDiffusion, m_BloomAnamorphicRatio,
                          m_BloomColor, m_DOFIsAnimated, m_DOFEnabledFlag, m_DOFFocusDistance, m_DOFAperture,
                          m_DOFFocalLength),
                         (), ())

private:
    template <class Exchange>
    void ForAll(PostProcessProfile* profile, bool onlyAnimated, Exchange exchange);
    PostProcessProfile* Own();
    // a copy: other volumes use the same profile, and it must be unchanged after this effect
    FieldClaim<&PostProcessVolume::profile> copy_;
    bool hasCopy_ = false;
};

}  // namespace client
