// Effects that change the model they play on: it dissolves from the ground up while particles leave its surface. And
// materials that switch how they are drawn for a while.
#pragma once

#include "client/effects/material/AddonBrisk.h"
#include "engine/math/Curve.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/render/effects/ParticleSystem.h"

namespace client {

// On a model: its materials as they were made.
class EM_OriginalAssets : public Component {
public:
    std::vector<Strong<Material>> m_SharedMaterials;
    Strong<Mesh> m_SharedMesh;
    BOOST_DESCRIBE_CLASS(EM_OriginalAssets, (Component), (m_SharedMaterials, m_SharedMesh), (), ())
};

class EM_HeightDissolveController : public EM_AddonBriskBehaviour {
public:
    std::string m_NodeName;  // a part of the model; empty: the main one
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
    std::vector<Strong<Material>> before_;  // what the renderer had
    // Its first one, which may be its own already and then stays.
    Strong<Material> clipped_;
    std::optional<int> cull_;  // that it had; none: as its shader says
};

// Paints how high each part of a body lies, seen from the front, and lets particles begin only where the body is. Their
// clip threshold then follows the height.
class EM_GenerateParticleSystemSkinMeshShapeWorldClipTexture : public Component {
public:
    std::vector<Ref<ParticleSystem>> m_ParticleSystem;  // none: those below
    Ref<SkinnedMeshRenderer> m_SkinMeshRenderer;
    int m_Width = 128, m_Height = 128;  // pixels
    float m_WorldHeight = 5;            // metres, from nothing to all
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

// Draws one material differently while it is on: both sides, over everything, without depth.
class MaterialShaderPassProperty : public Component {
public:
    std::vector<std::string> m_Keywords;
    int m_TargetCull = -1, m_TargetZTest = -1, m_TargetZWrite = -1;  // below 0: as they are
    int m_SourceCull = 2, m_SourceZTest = 4, m_SourceZWrite = 1;     // what comes back,
    bool m_RestoreToLastValue = false;                               // or what was there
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
