// Which effects go without when too many play: hit effects beyond the number that the caster's level of detail allows,
// but for a share of them; further ones on whoever was hit just now; and the oldest of those that hang on one piece of
// a model.
#include "client/actor/slots/AttachmentSlot.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/settings/EntityQuality.h"
#include "engine/core/Time.h"
#include "engine/math/Numbers.h"
#include "engine/math/Random.h"

namespace client {

bool EntityEffectQualityData::canPlayHitEffectFromCaster() const {
    const EffectQuality& quality = Current();
    if (quality.m_CollideEffectThurshold <= 0) return true;
    int threshold = ToInt(quality.m_CollideEffectThurshold * collideEffectThursholdGlobalScale);
    if (threshold >= 1 && countHitEffects() < threshold) return true;
    return Random::Shared().Value() <= quality.m_CollideEffectRate;
}

bool CreatureSkills::IsEnableCollideEffect() {
    const double now = Time::exactTime();
    if (now - m_LastCollideEffectTime <= EntityEffectQualityData::SkillEffects_CollideEffect_Interval) return false;
    m_LastCollideEffectTime = now;
    return true;
}

void AttachmentSlot::AddRuntimeEffectHandle(int handle) {
    constexpr size_t most = EffectSystemLocator::MaxAttachedEffectLifeCheck;
    IEffectManager& effects = *EffectSystemLocator::effectManager;
    if (m_EffectFromRuntime.size() > most)
        std::erase_if(m_EffectFromRuntime, [&](int each) { return !effects.FindEffect(each); });
    if (m_EffectFromRuntime.size() > most) {
        EffectObjectBase* oldest = effects.FindEffect(m_EffectFromRuntime.front());
        m_EffectFromRuntime.erase(m_EffectFromRuntime.begin());
        oldest->RequestSleep(true);
    }
    m_EffectFromRuntime.push_back(handle);
}

}  // namespace client
