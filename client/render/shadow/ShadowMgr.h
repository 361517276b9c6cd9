// Projected shadows on the ground around the local player. A camera looks along the sunlight at all objects on the
// layer "ShadowCaster" and draws them dark into a texture, which the ground's shadow receivers display.
//
//     ShadowMgr::Instance()->SetShadowType(ProjectorShadowType::eSoft);
//     ShadowMgr::Instance()->SetFollowTarget(hero);              // null: no shadows
//
// The shadow type and SetPause() also affect the round shadows; the quality tier only affects the projected ones.
#pragma once

#include "client/frame/contracts/IGameEntityPtr.h"
#include "client/frame/contracts/IGameStateListener.h"
#include "client/render/quality/R4OQualityGlobalSettings.h"
#include "client/render/shadow/IShadowCaster.h"
#include "client/render/shadow/ShadowReceiver.h"
#include "engine/core/ClaimsByObject.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"

namespace client {

class ShadowBlur;
class ShadowNodeManager;

enum class ProjectorShadowType { eNone = 0, eMid = 1, eSoft = 2 };
BOOST_DESCRIBE_ENUM(ProjectorShadowType, eNone, eMid, eSoft)

class ShadowMgr : public Component,
                  public ShadowReceiver::IShadowReceiverManager,
                  public ProjectShadowMapSceneConfig::IProjectiveShadowMapManager,
                  public ISceneMapListener {
public:
    Strong<Material> m_ProjectiveMaterial;  // the material of the receivers
    Strong<Shader> m_CastShadowShader, m_BlurShader;
    std::string m_ReplacementShaderTag = "RenderType";
    bool m_EnableShadowBlur = false;
    Vec3 m_TargetOffset{0, -4, 0};  // offset of the projection's centre from the local player's position
    // Half the width of the projected area, in metres: `projectorSizeScale` while the camera is near, growing to the
    // view size of the shadow type as it moves away.
    float projectorSizeScale = 2, projectorSizeScaleMinDistance = 5, projectorSizeScaleMaxDistance = 20;
    float m_HardViewSize = 7, m_SoftViewSize = 10;
    int m_HardViewTexSize = 512, m_SoftViewTexSize = 1024;
    float distance = 30;  // distance of the projector from the projection's centre
    int farClipPlane = 20;

    static ShadowMgr* Instance() { return instance_.get(); }

    void SetShadowType(ProjectorShadowType type);
    ProjectorShadowType shadowType() const { return m_ProjectorShadowType; }
    void SetFollowTarget(const std::shared_ptr<IGameEntityPtr>& target);
    void SetFollowTarget(Transform* target);  // follows a target that isn't a creature
    // Stops following `target`. Does nothing if another target is already being followed.
    void StopFollowing(const std::shared_ptr<IGameEntityPtr>& target);
    bool pause() const { return m_Pause; }
    void SetPause(bool pause);
    static void OnMapCameraEnabled(bool flag);
    void SetEnableProjectiveShadow(bool enable);
    bool IsProjectiveShadowEnabled() const { return IsShadowNodesEnabled() && m_EnableProjectiveShadow; }
    bool IsShadowNodesEnabled() const { return m_EnableShadow && !m_Pause; }
    void DisableShadow();

    // Registers an object that is notified, in the next frame, when projected shadows are switched on or off.
    void AddShadowCaster(IShadowCaster& caster);
    void RemoveShadowCaster(IShadowCaster& caster);
    void NotifyShadowCaster();  // notifies all casters immediately

    void AddReceiver(ShadowReceiver& receiver) override;
    void RemoveReceiver(ShadowReceiver& receiver) override;
    int shadowReceiveLayer() const override { return 0; }
    int invisibleLayer() const override;
    // Activates or deactivates the ground's shadow receivers until the claims end.
    void SetShadowReceiversActive(bool active, std::vector<Claim<bool>>& claims) const;
    void SetSceneConfig(ProjectShadowMapSceneConfig& config) override;
    void EnterSceneMap(bool) override { m_NotifyShadowCasterFlag = true; }

    Camera* shadowCamera() const { return m_ShadowCamera.get(); }
    // Returns the matrix from world space to a projector's texture: 0 to 1 horizontally, vertically and in depth.
    static Matrix4 uvProjectionMatrix(const Camera& projector);

    void Awake() override;
    void OnDestroy() override;
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(ShadowMgr, (Component),
                         (m_ProjectiveMaterial, m_CastShadowShader, m_BlurShader, m_ReplacementShaderTag,
                          m_EnableShadowBlur, m_TargetOffset, projectorSizeScale, projectorSizeScaleMinDistance,
                          projectorSizeScaleMaxDistance, m_HardViewSize, m_SoftViewSize, m_HardViewTexSize,
                          m_SoftViewTexSize, distance, farClipPlane),
                         (), ())

private:
    void EnableShadow(float projectSize, int rtSize);
    void EnableSoft(bool soft);
    void DisableShadowAndReleaseResource();
    void DisableReceivers();
    void ApplyEnableFlags();
    void Project(const Vec3& target);
    Transform* target() const;
    void OnQualityChange(const R4OQualitySettings& settings, R4OQualityGlobalSettings::Mode) {
        SetEnableProjectiveShadow(settings.enableProjectiveShadowMap());
    }

    static inline Ref<ShadowMgr> instance_;
    Ref<SceneObject> m_Shadow_Projector;
    Ref<Camera> m_ShadowCamera;
    Strong<RenderTexture> m_ShadowRenderTexture;
    Ref<ShadowBlur> m_ShadowBlur;
    Ref<ShadowNodeManager> m_ShadowNodeManager;
    std::shared_ptr<IGameEntityPtr> m_Target;
    Ref<Transform> plainTarget_;
    float ProjectorSize = 10;
    Claimed<Vec3> m_ShadowSunDir{{1, 1, -1}};  // Euler angles in degrees; claimed by the current map
    std::vector<Ref<ShadowReceiver>> m_ShadowReceivers;
    std::vector<IShadowCaster*> m_ShadowCaster;
    ProjectorShadowType m_ProjectorShadowType = ProjectorShadowType::eNone;
    bool m_EnableShadow = false, m_Pause = false, m_EnableProjectiveShadow = true;
    bool m_NotifyShadowCasterFlag = false, m_EnableShadowDirtyFlag = false;
    bool hasHero_ = false;  // there is a target to follow and ground that receives shadows
};

}  // namespace client
