// Hair, tails and cloth of a model: a bone and all below it swing, over what clips do with them.
//
//     tail.m_Root = &hips;
//     tail.m_Damping = 0.2f;
//     tail.SetupParticles();          // models from bundles bring their points along
#pragma once

#include "client/actor/bones/DynamicBoneCollider.h"

namespace client {

class DynamicBone : public Component {
public:
    enum class UpdateMode { Normal = 0, AnimatePhysics = 1, UnscaledTime = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(UpdateMode, Normal, AnimatePhysics, UnscaledTime)

    Ref<Transform> m_Root;
    float m_UpdateRate = 60;  // steps a second; 0: one a frame
    UpdateMode m_UpdateMode = UpdateMode::Normal;

    // From 0 to 1, each with a curve over the length of the chain.
    float m_Damping = 0.1f;     // of speed, in a step
    float m_Elasticity = 0.1f;  // pull towards the clip's pose
    float m_Stiffness = 0.1f;   // how much of that pose is kept
    float m_Inert = 0;          // how much of the model's own way they share
    float m_Friction = 0;       // more damping after they hit something
    float m_Radius = 0;
    AnimationCurve m_DampingDistrib, m_ElasticityDistrib, m_StiffnessDistrib, m_InertDistrib, m_FrictionDistrib,
        m_RadiusDistrib;

    float m_EndLength = 0;  // of a loose end behind each last bone, in lengths of that bone
    Vec3 m_EndOffset;       // else where it lies, from the last bone, as this object is turned
    Vec3 m_Gravity;         // in a step; counts as far as the root turns out of its first direction
    Vec3 m_Force;           // wind
    std::vector<Ref<DynamicBoneColliderBase>> m_Colliders;
    std::vector<Ref<Transform>> m_Exclusions;  // with all below them

    bool m_DistantDisable = false, m_DistantDisabled = false;  // both: it rests
    Ref<Transform> m_ReferenceObject;                          // kept for content; nobody measures
    float m_DistanceToObject = 20;

    float m_Weight = 1;  // 0: it rests
    float m_BoneTotalLength = 0;
    Vec3 m_LocalGravity;
    std::vector<SpringPoint> m_Particles;

    void SetWeight(float w) { m_Weight = w; }
    float GetWeight() const { return m_Weight; }

    virtual void SetupParticles();
    void InitTransforms() { SpringChain::Restore(m_Particles); }
    void ResetParticlesPosition();

    void FixedUpdate() override;
    void Update() override;
    void LateUpdate() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(DynamicBone, (Component),
                         (m_Root, m_UpdateRate, m_UpdateMode, m_Damping, m_DampingDistrib, m_Elasticity,
                          m_ElasticityDistrib, m_Stiffness, m_StiffnessDistrib, m_Inert, m_InertDistrib, m_Friction,
                          m_FrictionDistrib, m_Radius, m_RadiusDistrib, m_EndLength, m_EndOffset, m_Gravity, m_Force,
                          m_Colliders, m_Exclusions, m_DistantDisable, m_DistantDisabled, m_ReferenceObject,
                          m_DistanceToObject, m_Weight, m_BoneTotalLength, m_LocalGravity, m_Particles, SetWeight,
                          GetWeight),
                         (), ())

protected:
    virtual bool Swings() const;
    void TakePoints(SpringChainBuilder& made);
    Vec3 WorldEndOffset() const { return transform().TransformDirection(m_EndOffset); }

private:
    void PreUpdate();

    SpringChain chain_;
    std::vector<SpringObstacle> obstacles_;
    Vec3 m_ObjectPrevPosition;
    float m_Time = 0;
    bool swung_ = false;  // its bones don't stand where clips or their rest put them
};

}  // namespace client
