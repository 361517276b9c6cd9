#include "client/script_api/options/PerformanceSetting.h"

#include "client/render/quality/EntityQuality.h"

namespace client {

void SkillSetting::Apply() const {
    EntityEffectQualityData::SkillEffects_CollideEffect_Interval = collideEffectInterval;
    EntityEffectQualityData::collideEffectThursholdGlobalScale = collideEffectThursholdGlobalScale;
}

}  // namespace client
