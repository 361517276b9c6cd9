// Round shadows under creatures: a camera looks straight down on the hero and draws all of them in one call into a
// texture, which every ground shader reads.
#pragma once

#include "client/render/shadow/IShadowCaster.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"
#include "engine/render/CommandBuffer.h"

namespace client {

class ShadowNodeManager : public Component {
public:
    int m_rtSize = 256;
    float ProjectorSize = 50;  // half the width that has shadows
    int farClipPlane = 20;
    bool m_HideShadowWhenEntityInVisible = false, m_DrawDeadEntities = false;
    Strong<Mesh> m_ShadowNodeMesh;
    Strong<Material> m_ShadowNodeMaterial;

    // Who lives in the world gives each creature that has a round shadow: with `renderAll` those that would else be
    // projected, too; with `withDead` also those that are about to go.
    static inline std::function<void(bool renderAll, bool withDead, const ShadowNodeVisitor& draw)> forEachShadowNode;

    void SetPause(bool pause);
    void ClearCommandBuffer();
    void OnLateUpdate(const Transform& target, bool renderAll);
    void ShowNone();  // else the last ones would stay painted on the ground
    void DisableShadowAndReleaseResource() { SetPause(true); }
    int shadowNodeCount() const { return int(m_ShadowNodeMatrix4x4.size()); }

    void Start() override;
    void OnDestroy() override { ShowNone(); }

    // For both kinds of shadow: a small white picture, and a camera that draws dark things into it.
    static Strong<RenderTexture> MakeTexture(int size);
    static Camera& MakeCamera(SceneObject& object, RenderTexture& picture, float halfSize, float farClipPlane);

    BOOST_DESCRIBE_CLASS(ShadowNodeManager, (Component),
                         (m_rtSize, ProjectorSize, farClipPlane, m_HideShadowWhenEntityInVisible, m_DrawDeadEntities,
                          m_ShadowNodeMesh, m_ShadowNodeMaterial),
                         (), ())

private:
    static constexpr size_t mostNodes = 128;
    bool DrawShadow(const RoundShadow& node, const Vec3& center);

    Ref<Camera> m_ShadowCamera;
    Strong<RenderTexture> m_ShadowRenderTexture;
    std::vector<Matrix4> m_ShadowNodeMatrix4x4;
    std::shared_ptr<CommandBuffer> m_ShadowNodeCommandBuffer;
    bool m_Pause = false;
};

}  // namespace client
