// Round shadows under creatures. A camera looks straight down on the local player and draws all shadows with one
// instanced call into a texture, which the ground's shaders read.
#pragma once

#include "client/render/shadow/IShadowCaster.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"
#include "engine/render/CommandBuffer.h"

namespace client {

class ShadowNodeManager : public Component {
public:
    int m_rtSize = 256;
    float ProjectorSize = 50;  // half the width of the area with shadows, in metres
    int farClipPlane = 20;
    bool m_HideShadowWhenEntityInVisible = false, m_DrawDeadEntities = false;
    Strong<Mesh> m_ShadowNodeMesh;
    Strong<Material> m_ShadowNodeMaterial;

    // Set by the entity module. Calls `draw` for each creature with a round shadow. `renderAll` includes creatures
    // whose shadow is normally projected, `withDead` those that have despawned and are about to be removed.
    static inline std::function<void(bool renderAll, bool withDead, const ShadowNodeVisitor& draw)> forEachShadowNode;

    void SetPause(bool pause);
    void ClearCommandBuffer();
    void OnLateUpdate(const Transform& target, bool renderAll);
    // Removes all round shadows from the ground, by giving its shaders a white texture.
    void ShowNone();
    void DisableShadowAndReleaseResource() { SetPause(true); }
    int shadowNodeCount() const { return int(m_ShadowNodeMatrix4x4.size()); }

    void Start() override;
    void OnDestroy() override { ShowNone(); }

    // Create the texture for the shadows, and the camera that clears it to white before drawing them. Used for both
    // round and projected shadows.
    static Strong<RenderTexture> MakeTexture(int size);
    static Camera& MakeCamera(SceneObject& object, RenderTexture& picture, float halfSize, float farClipPlane);

    BOOST_DESCRIBE_CLASS(ShadowNodeManager, (Component),
                         (m_rtSize, ProjectorSize, farClipPlane, m_HideShadowWhenEntityInVisible, m_DrawDeadEntities,
                          m_ShadowNodeMesh, m_ShadowNodeMaterial),
                         (), ())

private:
    static constexpr size_t maxNodes = 128;
    bool DrawShadow(const RoundShadow& node, const Vec3& center);

    Ref<Camera> m_ShadowCamera;
    Strong<RenderTexture> m_ShadowRenderTexture;
    std::vector<Matrix4> m_ShadowNodeMatrix4x4;
    std::shared_ptr<CommandBuffer> m_ShadowNodeCommandBuffer;
    bool m_Pause = false;
};

}  // namespace client
