#include "client/script_api/options/PerformanceSetting.h"
#include "client/entity/settings/EntityQuality.h"
#include "client/script_api/options/PerformanceInterface.h"

namespace client {

void SkillSetting::Apply() const {
    PerformanceInterface::SkillEffects_CollideEffect_Interval = collideEffectInterval;
    EntityEffectQualityData::collideEffectThursholdGlobalScale = collideEffectThursholdGlobalScale;
}

}  // namespace client
