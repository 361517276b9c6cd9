// Effects that change the model they are played on: it dissolves from the ground up while particles leave its surface.
// Also components that change material settings for a while.
#pragma once

#include "client/effects/material/AddonBrisk.h"
#include "engine/math/Curve.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/render/effects/ParticleSystem.h"

namespace client {

// Stored on a model: its original materials and mesh.
class EM_OriginalAssets : public Component {
public:
    std::vector<Strong<Material>> m_SharedMaterials;
    Strong<Mesh> m_SharedMesh;
    BOOST_DESCRIBE_CLASS(EM_OriginalAssets, (Component), (m_SharedMaterials, m_SharedMesh), (), ())
};

class EM_HeightDissolveController : public EM_AddonBriskBehaviour {
public:
    std::string m_NodeName;  // node of the model whose renderer dissolves; empty: the main renderer
    Strong<Material> m_DissolveMaterial;
    Ref<ParticleSystem> m_TargetParticleSystem;
    AnimationCurve m_ParticleSystemClipValueCurve;
    float m_NormalizeTime = 0, m_PropertyValue = 1;
    std::string m_PropertyName;

    void EnableAddon(const std::shared_ptr<IAddonEnableData>& bindData) override;
    void DisableAddon() override;
    void Update() override;
    void OnDestroy() override { DisableAddon(); }
    BOOST_DESCRIBE_CLASS(EM_HeightDissolveController, (EM_AddonBriskBehaviour),
                         (m_NodeName, m_DissolveMaterial, m_TargetParticleSystem, m_ParticleSystemClipValueCurve,
                          m_NormalizeTime, m_PropertyValue, m_PropertyName),
                         (), ())

private:
    Renderer* Target(IAddonEnableData& model) const;
    static EM_HeightDissolveController* LatestOn(const Renderer* body);
    bool IsShown() const;
    void Dissolve();
    Ref<Renderer> m_TargetRenderer;
    std::vector<Strong<Material>> before_;  // the renderer's materials before the effect
    // The renderer's first material, which the effect changes. It is a private copy: the model's own one if the model
    // has private materials, otherwise one made for this effect.
    Strong<Material> clipped_;
    std::optional<int> cull_;  // previous `_Cull` value; empty: the material didn't set one
};

// Renders a mask of the model's height, seen from the front. Particles use it to appear only where the model is, and to
// take their clip threshold from the height.
class EM_GenerateParticleSystemSkinMeshShapeWorldClipTexture : public Component {
public:
    std::vector<Ref<ParticleSystem>> m_ParticleSystem;  // empty: all particle systems below this object
    Ref<SkinnedMeshRenderer> m_SkinMeshRenderer;
    int m_Width = 128, m_Height = 128;  // pixels
    float m_WorldHeight = 5;            // metres over which the mask goes from 0 to 1
    std::string m_ShaderName = "Editor/BakeModelHeightMask";

    void Generate();
    void OnEnable() override { Generate(); }
    BOOST_DESCRIBE_CLASS(EM_GenerateParticleSystemSkinMeshShapeWorldClipTexture, (Component),
                         (m_ParticleSystem, m_SkinMeshRenderer, m_Width, m_Height, m_WorldHeight, m_ShaderName,
                          Generate),
                         (), ())

private:
    void Bake();
    Strong<Mesh> m_Mesh;
    Strong<Material> m_Material;
    Strong<Texture> m_RuntimeClipTexture;
};

// Changes culling, depth test and depth writing of one material while the component is enabled.
class MaterialShaderPassProperty : public Component {
public:
    std::vector<std::string> m_Keywords;
    int m_TargetCull = -1, m_TargetZTest = -1, m_TargetZWrite = -1;  // below 0: unchanged
    // Values to set when the component is disabled, unless m_RestoreToLastValue restores the previous ones.
    int m_SourceCull = 2, m_SourceZTest = 4, m_SourceZWrite = 1;
    bool m_RestoreToLastValue = false;
    int m_MaterialIndex = 0;
    Ref<Renderer> m_TargetRenderer;

    void ModifyProperties();
    void RevertProperties();
    void OnEnable() override { ModifyProperties(); }
    void OnDisable() override { RevertProperties(); }
    BOOST_DESCRIBE_CLASS(MaterialShaderPassProperty, (Component),
                         (m_Keywords, m_TargetCull, m_TargetZTest, m_TargetZWrite, m_SourceCull, m_SourceZTest,
                          m_SourceZWrite, m_RestoreToLastValue, m_MaterialIndex, m_TargetRenderer, ModifyProperties,
                          RevertProperties),
                         (), ())

private:
    Strong<Material> Modified();
    std::array<int, 3> last_{-1, -1, -1};
    bool m_HasModified = false;
};

class MaterialPropertyModifilier : public Component {
public:
    std::string m_PropertyName;
    float m_PropertyValue = 0;
    void Update() override;
    BOOST_DESCRIBE_CLASS(MaterialPropertyModifilier, (Component), (m_PropertyName, m_PropertyValue), (), ())
};

}  // namespace client
