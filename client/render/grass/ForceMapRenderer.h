// Bends the grass away from creatures that walk through it. A camera above the player draws every footstep and impact
// into a small texture, from which the grass shaders bend their blades.
//
//     if (ForceMapRenderer* map = ForceMapRenderer::instance())
//         map->AddForceMapImpact(ForceDataType::Force, 0, 3, 0.5f, Ease::OutQuad)->UpdatePosition(place);
//
// `ForceDataSource` makes an object leave a trail. `ForcePointBehaviour` is a cheaper alternative: one point with a
// radius.
#pragma once

#include "client/render/grass/ForceData.h"
#include "client/render/shader/GlobalShaderValues.h"
#include "engine/core/Claimed.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Transform.h"
#include "engine/render/Camera.h"
#include "engine/render/CommandBuffer.h"

namespace client {

class IForceDataTarget {
public:
    virtual void SetTarget(Transform* target) = 0;
    virtual const char* keyword() const = 0;  // the shader keyword that enables this way of bending

protected:
    ~IForceDataTarget() = default;
};
// The transform that bends the grass, normally the local player's; the map camera's set-up assigns it. It is passed to
// the `IForceDataTarget` that was enabled last. When that one is disabled, the previous one receives it.
class ForceDataTarget {
    using Latest = Ref<IForceDataTarget>;
    static void Choose(const Latest& latest);
    static inline Ref<Transform> target_;

public:
    static void SetTarget(Transform* target);
    static inline Claimed<Latest> forceDataTarget{{}, [](const Latest& latest) { Choose(latest); }};
};

class ForceMapRenderer : public Component, public IForceDataTarget {
public:
    Strong<Mesh> m_FootprintMesh, m_FootprintMaskMesh;
    // for drawing the footprints, and the mask that fades out the edges of the texture
    Strong<Material> m_FootprintMaterial, m_FootprintMaskMaterial;
    float m_FootprintMaskScaleBase = 0.625f;
    Ref<Camera> m_TargetCamera;  // orthographic, looks straight down
    Ref<Transform> m_Target;
    int m_ForceMapTextureSize = 256;

    static ForceMapRenderer* instance() { return instance_.get().get(); }  // the latest enabled one
    static bool isForceMapEnabled() { return instance() && instance()->m_Target; }

    std::shared_ptr<ForceData> AddForceMapImpact(ForceDataType forceDataType, float tailLife, float easeRadius,
                                                 float easeDuration, Ease ease) {
        return m_ForceDataGroup.AddImpact(forceDataType, tailLife, easeRadius, easeDuration, ease);
    }
    std::shared_ptr<ForceData> GetForceData(ForceDataType forceDataType, float tailLife) {
        return m_ForceDataGroup.GetForceData(forceDataType, tailLife);
    }
    void SetTarget(Transform* target) override { m_Target = target; }
    const char* keyword() const override { return "R4O_SUPPORT_FORCEMAP"; }
    int forceCount() const { return m_ForceDataGroup.count(); }
    RenderTexture* texture() const { return m_ForceMapTex.get(); }

    void Awake() override;
    void Start() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    void Update() override;

    BOOST_DESCRIBE_CLASS(ForceMapRenderer, (Component),
                         (m_FootprintMesh, m_FootprintMaskMesh, m_FootprintMaterial, m_FootprintMaskMaterial,
                          m_FootprintMaskScaleBase, m_TargetCamera, m_Target, m_ForceMapTextureSize),
                         (), ())

private:
    void Draw(const std::vector<Matrix4>& places);
    void Publish();

    static inline Claimed<Ref<ForceMapRenderer>> instance_;
    Claim<Ref<ForceMapRenderer>> latest_;
    Claim<Ref<IForceDataTarget>> bends_;
    ForceDataGroup m_ForceDataGroup;
    Strong<RenderTexture> m_ForceMapTex;
    std::shared_ptr<CommandBuffer> m_CommandBuffer;
    GlobalShaderValues values_;
    uint32_t drawnFor_ = 0;  // Device::generation() when the texture was last drawn
};

// Leaves a trail in the grass while enabled.
class ForceDataSource : public Component {
public:
    float m_ForceTailLife = 1;
    void Update() override;
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(ForceDataSource, (Component), (m_ForceTailLife), (), ())

private:
    std::shared_ptr<ForceData> m_ForceData;
    Ref<ForceMapRenderer> map_;
};

class ForcePointBehaviour : public Component, public IForceDataTarget {
public:
    float m_ForceSrcCenterRadius = 2;
    Ref<Transform> m_Target;
    void SetTarget(Transform* target) override { m_Target = target; }
    const char* keyword() const override { return "R4O_SUPPORT_POINTFORCE"; }
    void OnEnable() override { bends_.Set(ForceDataTarget::forceDataTarget, this); }
    void OnDisable() override;
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(ForcePointBehaviour, (Component), (m_ForceSrcCenterRadius, m_Target), (), ())

private:
    GlobalShaderValues values_;
    Claim<Ref<IForceDataTarget>> bends_;
};

}  // namespace client
