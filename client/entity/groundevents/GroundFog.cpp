#include "client/entity/groundevents/GroundFog.h"

#include "engine/core/Time.h"
#include "engine/render/RenderSettings.h"

namespace client {

void MapEvent_Ground_FogEffectControler::LateUpdate() {
    if (passTime && (!isOn || owner())) {
        *passTime += Time::delta();
        const bool isOver = !isOn || *passTime >= duration;
        Apply(isOver ? 1 : Evaluate(ease, *passTime / duration));
        if (isOver) {
            passTime.reset();
            if (endWithCloseFog) RenderSettings::active().fog = false;
        }
    }
    if (!isOn || !IsCheckDue() || !owner()) return;
    const int event = GroundEvent(fogEvent);
    const auto* from = At(&GroundEventConfing::_Ground_FogEffectConfig, oldEventID);
    const auto* to = At(&GroundEventConfing::_Ground_FogEffectConfig, event);
    if (event != oldEventID && from && to) Begin(*from, *to);
    oldEventID = event;
}

void MapEvent_Ground_FogEffectControler::Begin(const Ground_FogEffectConfig& from, const Ground_FogEffectConfig& to) {
    start_ = from;
    end_ = to;
    passTime = passTime ? std::max(duration - *passTime, 0.0f) : 0;
    RenderSettings& air = RenderSettings::active();
    air.fog = true;
    air.fogMode = FogMode::Linear;
    Apply(duration > 0 ? Evaluate(ease, *passTime / duration) : 1);
}

void MapEvent_Ground_FogEffectControler::Apply(float share) const {
    RenderSettings& air = RenderSettings::active();
    air.fogColor = Lerp(start_.color(), end_.color(), share);
    air.fogStartDistance = Lerp(start_.startDistance, end_.startDistance, share);
    air.fogEndDistance = Lerp(start_.endDistance, end_.endDistance, share);
}

// ---- moving the fog closer

void MapEventTrigger::ShowFootEffect(int) {
    constexpr int lightStep = 3000, heavyStep = 3001;
    if (owner()) PlayAtFoot(GroundEvent(runEvent) == 1 ? heavyStep : lightStep);
}

void MapEventTrigger::Awake() {
    defaulefogStartDistance = RenderSettings::active().fogStartDistance.own();
}

void MapEventTrigger::LateUpdate() {
    constexpr float reach = 100;  // distance in metres by which the fog moves within a second
    if (passed_ < 1) {
        passed_ = std::min(passed_ + Time::delta(), 1.0f);
        const float start = defaulefogStartDistance - (oldEventID == 1 ? reach * passed_ : 0);
        if (start > -reach) RenderSettings::active().fogStartDistance = start;
    }
    if (!isOn || !IsCheckDue() || !owner()) return;
    const int event = GroundEvent(fogEvent);
    if (std::exchange(oldEventID, event) != event && (event == 0 || event == 1)) passed_ = 0;
}

}  // namespace client
