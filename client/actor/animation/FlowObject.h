// An object that floats beside a creature, such as a treasure. It stays behind a walking creature, circles a standing
// one, and may rotate and blink. It can show speech bubbles.
//
//     treasure.SetTargetTransform(&creature.transform());      // must be called first
//     treasure.SetAroundInfo(*row, 120);
//     treasure.SetChatDialogue("Wolves!", 3);
#pragma once

#include "client/assets/pools/RendererGroup.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/hud/IHUDComponent.h"
#include "client/tables/AttachmentTables.h"
#include "engine/core/Object.h"

namespace client {

enum class FlowMode {
    eFollow = 0,
    eFollowAndRotate = 1,
    eRotateAround = 2,
    eRotateSelfAndAround = 3,
    eKeepPosition = 4,
    eError = 5,
    eDisabled = 6
};
BOOST_DESCRIBE_ENUM(FlowMode, eFollow, eFollowAndRotate, eRotateAround, eRotateSelfAndAround, eKeepPosition, eError,
                    eDisabled)

class FlowObject : public RendererGroupBehaviour, private IHUDComponentTarget {
public:
    Ref<Transform> TargetTransform;  // the transform that this object follows
    FlowMode Mode = FlowMode::eDisabled;
    float speedAround = 50, speedSelf = 50;  // in degrees per second
    // distance behind the target, height above it, and seconds until it starts circling
    Vec3 radiusVect{0, 1, 1};
    float firstAngle = 0;  // angle of its resting position around the target, in degrees
    float moveSmoothTime = 0.5f, moveStopDistance = 0.02f;
    Vec3 m_BillBoardOffset;
    int m_HUDPrefabIndex = -1;
    std::function<void(bool)> setFlowEffectVisibleAction;  // called when it is shown or hidden

    void SetTargetTransform(Transform* target) { TargetTransform = target; }
    void SetFlowModel(FlowMode mode) { Mode = mode; }
    // Applies the row's settings and moves the object to its resting position.
    void SetAroundInfo(const zhibaomodelconfig& config, float extraAngle);
    const zhibaomodelconfig* config() const { return m_Config; }

    void SetEnabledByOwner(bool value);
    bool isVisibleAndEnabled() const { return m_IsVisibleAndEnabled; }

    // Show a text in an overhead display of the object itself.
    void SetChat(const std::string& str);
    void SetChatDialogue(const std::string& str, float time);
    Vec3 BillBoardPosition() const override { return transform().position() + m_BillBoardOffset; }

    void OnCreateFromSpawnPool(PooledAsset& pa) override;
    void OnDestroy() override;
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(FlowObject, (RendererGroupBehaviour),
                         (TargetTransform, Mode, speedAround, speedSelf, radiusVect, firstAngle, moveSmoothTime,
                          moveStopDistance, m_BillBoardOffset, m_HUDPrefabIndex),
                         (), ())

private:
    float distance2CameraSQ() const override { return 0; }
    float distance2PlayerSQ() const override { return 0; }
    int effectQualityLevel() const override { return EffectSystemLocator::globalEffectLOD(); }
    IHUDComponent* Display();
    void Unlink();

    void SetVisible(bool value);
    void Follow(float angle, float smoothTime);
    void RotateAround();
    void Rest();
    void Blink();

    Ref<IHUDComponent> m_HudHP;
    const zhibaomodelconfig* m_Config = nullptr;
    Vec3 m_preCaculatePosition, m_perPos, m_MoveTarget, m_MoveVelocity;
    bool m_IsPlayerMove = true, m_IsRotateAround = false;
    float m_AroundIntervalTime = 0, m_AroundAngle = 0;

    bool m_IsVisibleAndEnabled = true;
    float m_ShowTime = 0, m_HideTime = 0;  // seconds until a hidden object is shown, and until a visible one is hidden
    float m_UpdateVisibleTimePassed = 0;
    bool m_UpdateToVisible = false;
};

}  // namespace client
