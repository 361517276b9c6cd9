// Particle effects that only emit while the player is inside a sphere, such as snow in one valley or sparks near a
// forge.
//
//     R4OCameraEffectZoneManager::detectCenterFunc = [](Vec3& center) { ...; return true; };   // the player's position
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/render/effects/ParticleSystem.h"

namespace client {

class R4OCameraEffectZone : public Component {
public:
    float radius = 0;  // metres; changes after Awake() have no effect
    Ref<SceneObject> m_ReferenceGameObject;

    void CheckBound(const Vec3& center);
    void Awake() override;
    void OnEnable() override { Register(true); }
    void OnDisable() override { Register(false); }

    BOOST_DESCRIBE_CLASS(R4OCameraEffectZone, (Component), (radius, m_ReferenceGameObject), (), ())

private:
    friend class R4OCameraEffectZoneManager;
    enum class State { None, Inside, Outside };
    void Register(bool on);
    void Emit() const;  // switches each effect on if any zone needs it, otherwise off
    State m_State = State::None;
    float m_SqrRadius = 0;
    bool m_Registered = false;
    std::vector<Ref<ParticleSystem>> m_ParticleSystems;
};

class R4OCameraEffectZoneManager : public Component {
public:
    static inline std::function<bool(Vec3& center)> detectCenterFunc;

    static R4OCameraEffectZoneManager& singleton();  // created on first use
    void AddZone(R4OCameraEffectZone& zone);
    void RemoveZone(R4OCameraEffectZone& zone);
    bool IsWanted(const Ref<ParticleSystem>& effect) const;
    void Update() override;

    BOOST_DESCRIBE_CLASS(R4OCameraEffectZoneManager, (Component), (), (), ())

private:
    static inline Ref<R4OCameraEffectZoneManager> s_R4OCameraEffectZoneManager;
    std::vector<Ref<R4OCameraEffectZone>> m_Zone;
};

}  // namespace client
