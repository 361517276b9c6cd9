// Disables a map's decoration by distance, in groups of objects that are close together. Up to 40 m everything is
// enabled; beyond 40, 80 and 120 m more and more is disabled. The packer forms the groups.
#pragma once

#include "engine/animation/Animator.h"
#include "engine/core/ClaimsByObject.h"
#include "engine/render/Camera.h"
#include "engine/render/CullingGroup.h"
#include "engine/render/effects/ParticleSystem.h"

namespace client {

using namespace engine;

// Which components of a group of objects are disabled in one range of distances.
struct SESceneCullLOD {
    float distance = 0;  // only used by the map's editor
    bool cullAnimator = false, cullParticleSystem = false, cullRenderer = false;
    BOOST_DESCRIBE_CLASS(SESceneCullLOD, (), (distance, cullAnimator, cullParticleSystem, cullRenderer), (), ())
};

struct SESceneCullGroup {
    std::string name;
    std::vector<Ref<Renderer>> renderers;
    std::vector<Ref<ParticleSystem>> particleSystem;
    std::vector<Ref<Animator>> animator;
    Vec4 packedBounds;  // xyz: centre, w: radius
    BOOST_DESCRIBE_CLASS(SESceneCullGroup, (), (name, renderers, particleSystem, animator, packedBounds), (), ())

    bool enabled() const { return m_Enabled; }
    void ForceEnable(bool value);
    void SetLOD(const SESceneCullLOD& lod);

private:
    // Enable or disable parts of the group. Parts that were disabled or stopped before stay so.
    void SetRendererEnable(bool value);
    void SetParticleSystemEnabled(bool value);
    void SetAnimatorEnable(bool value);

    bool m_RenderersEnabled = true, m_ParticleSystemEnabled = true, m_AnimatorEnabled = true, m_Enabled = true;
    std::vector<Claim<bool>> hidden_, still_;
    std::vector<Ref<ParticleSystem>> stopped_;
};

class SESceneCullGroupManager : public Component {
public:
    std::vector<SESceneCullGroup> m_SESceneCullGroup;
    std::vector<SESceneCullLOD> m_SESceneCullLOD;

    void Start() override;
    void LateUpdate() override;
    void OnDestroy() override { m_CullingGroup = nullptr; }

    // Only used by the packer: the objects to group, exceptions, and the parts to include.
    Ref<SceneObject> target;
    std::vector<Ref<SceneObject>> ignore;
    bool cullAnimator = true, cullParticleSystem = true, cullRenderer = false, UsePointOctree = true;

    BOOST_DESCRIBE_CLASS(SESceneCullGroupManager, (Component),
                         (m_SESceneCullGroup, m_SESceneCullLOD, target, ignore, cullAnimator, cullParticleSystem,
                          cullRenderer, UsePointOctree),
                         (), ())

private:
    void StateChanged(const CullingGroupEvent& event);

    std::unique_ptr<CullingGroup> m_CullingGroup;
};

}  // namespace client
