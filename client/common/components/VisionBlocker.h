// Scenery that fades out while it stands between the camera and the player.
//
// `VisionBlocker` stands on the scenery and knows how it fades; `VisionBlockerDetector` looks along a node's forward
// direction now and then and tells the blockers.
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
    float m_duration = 0.5f;  // seconds of one fade
    std::vector<RendererRuntimeFloat> m_rendererRuntimePropertyFloat;
    std::vector<RendererRuntimeColor> m_rendererRuntimePropertyColor;
    std::vector<MaterialFadeProerty> m_MaterialFadeProerty;

    // The opposite fade begins anew.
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
        m_rendererRuntimeProperty;  // those of the lists above that have something to fade
};

class VisionBlockerDetector : public Component {
public:
    float m_interval = 0.5f;  // seconds between two looks
    Ref<Transform> m_target;  // the look goes through it, along its forward direction
    int m_RaycastLayerMask = 0;
    float m_RaycastDistance = 100;   // before and behind the target
    int m_VisionBlockLayerMask = 0;  // of blockers
    std::string m_VisionBlockerTag;  // of blockers; empty: any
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
    // The blockers among the hits that are nearer than the player.
    Blockers CheckIfBlockPlayer(std::span<const RaycastHit> hits) const;

    float m_Timepassed = 0;
    Blockers m_ActiveVisionBlocker;                // those that began since; as long as there are none nobody looks
    std::vector<Claim<bool>> m_WasHittedBlockers;  // faded out by this one, and maybe by others
};

}  // namespace client
