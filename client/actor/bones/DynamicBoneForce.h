// Wind and short pushes for the bone chain on the same object.
//
//     force.ApplyForce({0, 0, 0.01f}, 0.5f, false);       // for half a second, in the model's own direction
#pragma once

#include "client/actor/bones/DynamicBone.h"

namespace client {

class DynamicBoneForce : public Component {
public:
    enum class WorldWindType { Sin = 0, AbsSin = 1 };
    BOOST_DESCRIBE_NESTED_ENUM(WorldWindType, Sin, AbsSin)

    bool s_globalEnable = true;  // false: only the constant wind is applied
    Vec3 s_globalWorldWind;      // constant wind

    // Oscillating wind, on each axis with a time scale above 0.
    bool enableWorldWind = false;
    WorldWindType worldWindType = WorldWindType::Sin;
    float worldWindTimePass = 1;
    Vec3 worldWindTimeScale{0.318f, 0.318f, 0.318f}, worldWindAmplitude = Vec3::one;

    // A push that lasts for `duration` seconds. Its force follows the curve. Without a curve, or with `isLinear`, it
    // changes evenly from the previous force to `toForce`.
    bool enableForceWind = false;
    Vec3 toForce, forceScale = Vec3::one;
    float duration = 0;
    bool isLinear = false;
    AnimationCurve forceCurve;
    bool isWorld = false;
    // the force is relative to this transform's rotation; null: to that of this object
    Ref<Transform> referenceTransform;
    // bit mask: the action SetDynamicBoneForceAction only pushes this chain if its own mask shares a bit with this one
    uint32_t forceFlag = ~0u;

    // Starts a push. If another one is still active, the new one starts from the current force.
    void ApplyForce(const Vec3& forceVec, float forceDuration, bool isWorldForce);
    bool GetFlag(uint32_t enumCond) const { return (forceFlag & enumCond) == enumCond; }
    // Sets or clears the given bits of `forceFlag`. Clearing only has an effect if all of them are set.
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
