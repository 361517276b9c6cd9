// Areas on the ground that warn of a skill before it hits.
#include "client/effects/play/EffectAlarmRegion.h"
#include "client/effects/play/GameEffectMgr.h"
#include "client/entity/casts/SkillControl.h"

namespace client {
namespace {

constexpr int team1 = 1, team2 = 2;

EffectAlarmRegion* Warn(int shape, std::span<const int> sizes, const Vec3& basePos, float direction, int team) {
    auto size = [&](size_t i) { return i < sizes.size() ? float(sizes[i]) * EntityDefines::CMETER_TO_METER : 0.0f; };
    EffectAlarmRegion* alarm = nullptr;
    if (shape == skillaction::rectangle) alarm = GameEffectMgr::CreateAlarmRect(basePos, size(0), size(1), team);
    if (shape == skillaction::circle) return GameEffectMgr::CreateAlarmCircle(basePos, size(0), team);
    if (shape == skillaction::fan)
        alarm = GameEffectMgr::CreateAlarmFan(basePos, size(0), sizes.size() > 1 ? sizes[1] : 0, team);
    if (alarm) alarm->transform().SetRotation(Quat::Euler({0, direction, 0}));
    return alarm;
}

}  // namespace

EffectAlarmRegion* SkillControl::CreateAlarmRegion(const skillaction& action, int life, const Vec3& basePos,
                                                   float direction) {
    EffectAlarmRegion* alarm =
        Warn(action.rangeType, {action.RangeParam.begin(), action.RangeParam.end()}, basePos, direction, team1);
    if (alarm) alarm->RequestSleepDelay(float(life) * EntityDefines::MSEC_TO_SEC, false);
    return alarm;
}

EffectAlarmRegion* SkillControl::CreateAlarmRegion(const SharedList<int>& alarmRegion, const Vec3& basePos,
                                                   float direction, int targetTeam) {
    if (alarmRegion.size() < 3) return nullptr;
    const float life = float(alarmRegion[1]) * EntityDefines::MSEC_TO_SEC;
    const std::span<const int> sizes(alarmRegion.begin() + 3, alarmRegion.end());
    EffectAlarmRegion* alarm = Warn(alarmRegion[2], sizes, basePos, direction, targetTeam == 1 ? team2 : team1);
    if (!alarm) return nullptr;
    if (life > 0) alarm->SetSpeedValue(1 / life);
    alarm->RequestSleepDelay(life, false);
    return alarm;
}

}  // namespace client
