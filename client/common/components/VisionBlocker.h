// Scenery that fades out while it stands between the camera and the player.
//
// `VisionBlocker` is attached to the scenery and defines how it fades. `VisionBlockerDetector` casts a ray along a
// node's forward direction at intervals and notifies the blockers that it hits.
#pragma once

#include "client/common/components/MaterialFade.h"
#include "engine/core/Claimed.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Signal.h"
#include "engine/physics/Physics.h"

namespace client {

class IVisionBlocker {
public:
    virtual void UnBlock() = 0;
    virtual void Block(int hittedLayer) = 0;

protected:
    ~IVisionBlocker() = default;
};

class VisionBlocker : public Component, public IVisionBlocker {
public:
    enum class eState { None = 0, Fadeout = 1, Fadein = 2 };

    static inline Signal<void(IVisionBlocker& blocker)> sOnAwakeVisionBlocker, sOnDestroyVisionBlocker;

    std::vector<Ref<SceneObject>> targetRenderingGameObject;
    float m_duration = 0.5f;  // seconds per fade
    std::vector<RendererRuntimeFloat> m_rendererRuntimePropertyFloat;
    std::vector<RendererRuntimeColor> m_rendererRuntimePropertyColor;
    std::vector<MaterialFadeProerty> m_MaterialFadeProerty;

    // `Block` fades the scenery out, `UnBlock` fades it in. Both start from the beginning of their fade, even while the
    // opposite fade is still running.
    void Block(int hittedLayer) override { Fade(eState::Fadeout); }
    void UnBlock() override { Fade(eState::Fadein); }
    eState state() const { return m_state; }

    void Awake() override;
    void Start() override { sOnAwakeVisionBlocker.Fire(*this); }
    void Update() override;
    void OnDestroy() override { sOnDestroyVisionBlocker.Fire(*this); }

    BOOST_DESCRIBE_CLASS(VisionBlocker, (Component),
                         (targetRenderingGameObject, m_duration, m_rendererRuntimePropertyFloat,
                          m_rendererRuntimePropertyColor, m_MaterialFadeProerty),
                         (), ())

private:
    void Fade(eState state);

    float m_timePass = 0;
    eState m_state = eState::None;
    std::vector<RendererRuntimeProperty*>
        m_rendererRuntimeProperty;  // the properties from the lists above that can be faded
};

class VisionBlockerDetector : public Component {
public:
    float m_interval = 0.5f;  // seconds between two checks
    // the ray that finds blockers passes through this node, along the node's forward direction
    Ref<Transform> m_target;
    int m_RaycastLayerMask = 0;
    float m_RaycastDistance = 100;   // length of the ray before and behind the target
    int m_VisionBlockLayerMask = 0;  // layer mask of the blockers
    std::string m_VisionBlockerTag;  // tag of the blockers; if empty, any
    std::string m_PlayerTag = "Player";

    void Awake() override;
    void Update() override;
    void OnDisable() override { m_WasHittedBlockers.clear(); }
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(VisionBlockerDetector, (Component),
                         (m_interval, m_target, m_RaycastLayerMask, m_RaycastDistance, m_VisionBlockLayerMask,
                          m_VisionBlockerTag, m_PlayerTag),
                         (), ())

private:
    using Blockers = std::vector<Ref<IVisionBlocker>>;
    void OnAwakeVisionBlocker(IVisionBlocker& what) { m_ActiveVisionBlocker.emplace_back(&what); }
    void OnDestoryVisionBlocker(IVisionBlocker& what) { std::erase(m_ActiveVisionBlocker, Ref(&what)); }
    // Returns the blockers among the hits that are nearer than the player.
    Blockers CheckIfBlockPlayer(std::span<const RaycastHit> hits) const;

    float m_Timepassed = 0;
    // blockers that are currently active in the scene; if there are none, no ray is cast
    Blockers m_ActiveVisionBlocker;
    // claims on the blockers that this detector has faded out; other detectors may claim them, too
    std::vector<Claim<bool>> m_WasHittedBlockers;
};

}  // namespace client
