// A warning on the ground where a skill is about to hit: a fan, a rectangle or a circle that fills up until the hit.
//
//     EffectAlarmRegion* area = GameEffectMgr::CreateAlarmFan(wolf.position(), 4, 90, 1);
//     area->SetSpeedValue(1 / seconds);             // stretches its animation of one second to the whole time
//     area->RequestSleepDelay(seconds, false);
#pragma once

#include "client/effects/play/EffectObjectBase.h"
#include "client/effects/play/OnTheGround.h"
#include "engine/animation/Animator.h"

namespace client {

class EffectAlarmRegion : public EffectObjectBase {
public:
    uint32_t AlarmID = 0;  // identifies the warning while it is shown; 0 after it has ended

    void SetSpeedValue(float speed);
    // Ends the warning after a delay. Only the first call has an effect.
    void RequestSleepDelay(float seconds, bool detaching);
    void RequestSleep(bool detaching) override;
    void SpawnAssetFinish(int handle, const PooledAssetPtr& asset) override;
    void SetCurrentLifetime(int) override {}

    static const std::vector<EffectAlarmRegion*>& GetActiveAlarms() { return s_ActiveEffect; }
    static EffectAlarmRegion* FindActiveAlarm(uint32_t alarmID);
    // Handle of the creature that is about to hit this area. If it dies first, `HideAllOf` removes its warnings.
    int64_t caster = 0;
    static void HideAllOf(int64_t caster);

    void Awake() override;
    void LateUpdate() override;
    void OnDestroy() override;
    BOOST_DESCRIBE_CLASS(EffectAlarmRegion, (EffectObjectBase), (), (), ())

protected:
    void CleanupAndReset() override;

private:
    void RemoveActiveAlarm();
    static Sequence SleepLater(Ref<EffectAlarmRegion> self, float seconds);

    float m_SpeedValue = 1;
    std::vector<Ref<Animator>> m_Animators;
    SequenceHandle m_DelaySleepCoroutine;
    OnTheGround ground_;
    static inline uint32_t sAlarmID = 0;
    static inline std::vector<EffectAlarmRegion*> s_ActiveEffect;
};

}  // namespace client
