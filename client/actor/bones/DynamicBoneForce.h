// Wind for the chain on the same object, and pushes that actions give it.
//
//     force.ApplyForce({0, 0, 0.01f}, 0.5f, false);       // for half a second, as the figure is turned
#pragma once

#include "client/actor/bones/DynamicBone.h"

namespace client {

class DynamicBoneForce : public Component {
public:
    enum class WorldWindType { Sin = 0, AbsSin = 1 };
    BOOST_DESCRIBE_NESTED_ENUM(WorldWindType, Sin, AbsSin)

    bool s_globalEnable = true;  // else only the steady wind blows
    Vec3 s_globalWorldWind;      // steady

    // Blows to and fro, on each axis with a scale above 0.
    bool enableWorldWind = false;
    WorldWindType worldWindType = WorldWindType::Sin;
    float worldWindTimePass = 1;
    Vec3 worldWindTimeScale{0.318f, 0.318f, 0.318f}, worldWindAmplitude = Vec3::one;

    // A push. It follows its curve, or goes evenly from the force that there was.
    bool enableForceWind = false;
    Vec3 toForce, forceScale = Vec3::one;
    float duration = 0;
    bool isLinear = false;
    AnimationCurve forceCurve;
    bool isWorld = false;
    Ref<Transform> referenceTransform;  // whose turn counts; none: this object's
    uint32_t forceFlag = ~0u;           // which actions reach it

    // One that comes while another pushes takes over in the middle.
    void ApplyForce(const Vec3& forceVec, float forceDuration, bool isWorldForce);
    bool GetFlag(uint32_t enumCond) const { return (forceFlag & enumCond) == enumCond; }
    // Bits that aren't all set are none that could be taken away.
    void SetFlag(uint32_t intCond, bool v) {
        if (GetFlag(intCond) != v) forceFlag = v ? forceFlag | intCond : forceFlag & ~intCond;
    }

    void Update() override;

    BOOST_DESCRIBE_CLASS(DynamicBoneForce, (Component),
                         (s_globalEnable, s_globalWorldWind, enableWorldWind, worldWindType, worldWindTimePass,
                          worldWindTimeScale, worldWindAmplitude, enableForceWind, toForce, forceScale, duration,
                          isLinear, forceCurve, isWorld, referenceTransform, forceFlag, ApplyForce, GetFlag, SetFlag),
                         (), ())

private:
    Vec3 Wind();
    Vec3 Push();

    Vec3 m_FromForce;
    float m_TimePass = 0;
};

}  // namespace client
