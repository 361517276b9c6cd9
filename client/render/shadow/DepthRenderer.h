// A shadow for staged scenes: a camera in the place of the light keeps how far everything is, and those who receive the
// shadow compare. They get texture, matrix, softness and strength by the shaders' globals, by blocks or by materials.
#pragma once

#include "client/render/shader/GlobalShaderValues.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"

namespace client {

class DepthRenderer : public Component {
public:
    struct DelaySetRendererListItem {
        Ref<SceneObject> gameObject;
        float delay = 1;
        BOOST_DESCRIBE_CLASS(DelaySetRendererListItem, (), (gameObject, delay), (), ())
    };
    Ref<Camera> m_DepthCamera;  // its own object's, when none is set
    Strong<Shader> m_ReplacementShader;
    int m_RenderTextureSize = 256, m_RenderTextureDepth = 16;  // pixels, bits
    std::string m_ReplacementShaderName = "Render Depth", m_ReplacementShaderTag = "RenderType";
    bool m_GlobalMode = false, m_UseMaterialPropertyBlock = true;
    bool m_IsMaterialPropertyBlockAnimated = false;  // receivers have blocks of their own, which stay
    Ref<SceneObject> m_DetectGameObjectRoot;         // whose renderers receive it
    bool m_AutoDetectRoot = false;                   // looked for in each frame
    float m_ShadowBlurOffset = 0.00025f, m_ShadowIntensity = 0.3f;
    std::vector<DelaySetRendererListItem> m_RendererListGameObject;  // who announce theirs when they appear
    float m_MaxOrthographicSize = 20, m_MaxFarClipPlane = 50;        // until then

    void SetRendererList(std::vector<Ref<Renderer>> renderers);
    void RefreshRenders();  // once; from then on nobody looks for them
    void MaxResizeCamera();
    void RestoreResizeCamera();
    RenderTexture* texture() const { return m_RenderTexture.get(); }

    void Awake() override;
    void Start() override;
    void OnEnable() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(DepthRenderer, (Component),
                         (m_DepthCamera, m_ReplacementShader, m_RenderTextureSize, m_RenderTextureDepth,
                          m_ReplacementShaderName, m_ReplacementShaderTag, m_GlobalMode, m_UseMaterialPropertyBlock,
                          m_IsMaterialPropertyBlockAnimated, m_DetectGameObjectRoot, m_AutoDetectRoot,
                          m_ShadowBlurOffset, m_ShadowIntensity, m_RendererListGameObject, m_MaxOrthographicSize,
                          m_MaxFarClipPlane),
                         (), ())

private:
    void OnPostRender(Camera& camera);
    void FindReceivers();
    void Fill(PropertySheet& sheet, const Matrix4& matrix) const;
    void ForEachReceiver(const std::function<void(PropertySheet&)>& change) const;
    void TakeShadowsAway() const;

    Strong<RenderTexture> m_RenderTexture;
    std::vector<Ref<Renderer>> m_RenderList;
    float m_OrthographicSize = 20, m_FarClipPlane = 50;  // its own
    bool m_HasDetectRoot = false;
    GlobalShaderValues values_;
};

// Hands an object's renderers to the depth renderer a while after it appears.
class DepthRendererRenderListSetter : public Component {
public:
    float delay = 1;
    void SetOwner(DepthRenderer& owner) { m_DepthRenderer = &owner; }
    void OnEnable() override;
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(DepthRendererRenderListSetter, (Component), (delay), (), ())

private:
    Sequence Announce();
    Ref<DepthRenderer> m_DepthRenderer;
};

}  // namespace client
