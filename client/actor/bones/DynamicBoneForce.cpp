#include "client/actor/bones/DynamicBoneForce.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"

namespace client {

void DynamicBoneForce::ApplyForce(const Vec3& forceVec, float forceDuration, bool isWorldForce) {
    enableForceWind = true;
    toForce = forceVec;
    isWorld = isWorldForce;
    duration = forceDuration;
    const auto* bones = GetComponent<DynamicBone>();
    m_FromForce = bones ? bones->m_Force : Vec3();
}

void DynamicBoneForce::Update() {
    auto* bones = GetComponent<DynamicBone>();
    if (!bones) return;
    const Vec3 wind = Wind();
    if (enableForceWind && s_globalEnable)
        bones->m_Force = wind + Push();
    else if (enableWorldWind || !s_globalEnable)
        bones->m_Force = wind;
}

Vec3 DynamicBoneForce::Wind() {
    Vec3 wind = s_globalWorldWind;
    if (!enableWorldWind || !s_globalEnable) return wind;
    worldWindTimePass += Time::delta();
    for (float Vec3::* axis : {&Vec3::x, &Vec3::y, &Vec3::z}) {
        if (worldWindTimeScale.*axis <= 0) continue;
        const float wave = std::sin(worldWindTimePass * worldWindTimeScale.*axis);
        wind.*axis = (worldWindType == WorldWindType::AbsSin ? std::abs(wave) : wave) * worldWindAmplitude.*axis;
    }
    return wind;
}

Vec3 DynamicBoneForce::Push() {
    m_TimePass += Time::delta();
    if (m_TimePass > duration || duration <= 0) {
        enableForceWind = false;
        m_TimePass = 0;
        return {};
    }
    const Transform& reference = referenceTransform ? *referenceTransform : transform();
    const Vec3 force = isWorld ? toForce : reference.TransformDirection(toForce);
    const float share = m_TimePass / duration;
    const bool isEven = isLinear || forceCurve.keys.empty();
    const Vec3 push = isEven ? Lerp(m_FromForce, force, share) : force * forceCurve.Evaluate(share);
    return push * Vec3{std::max(forceScale.x, 0.0f), std::max(forceScale.y, 0.0f), std::max(forceScale.z, 0.0f)};
}

}  // namespace client
