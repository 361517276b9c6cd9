// Changes the fog when the player walks onto another part of the map.
#pragma once

#include "client/entity/groundevents/GroundController.h"
#include "engine/tween/Ease.h"

namespace client {

// Blends to the fog of the current ground. If the player turns back during the change, the blend reverses from where it
// is.
class MapEvent_Ground_FogEffectControler : public GroundController {
public:
    bool endWithCloseFog = false;
    float duration = 1;
    Ease ease = Ease::Linear;
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(MapEvent_Ground_FogEffectControler, (GroundController), (endWithCloseFog, duration, ease), (),
                         ())

private:
    void Begin(const Ground_FogEffectConfig& from, const Ground_FogEffectConfig& to);
    void Apply(float share) const;

    Ground_FogEffectConfig start_, end_;
    std::optional<float> passTime;  // seconds since the fog began to change; empty while it doesn't
    int oldEventID = 0;
};

// Moves the fog closer while its creature is on ground with the fog event 1, and back on ground with the event 0. Each
// change takes a second.
class MapEventTrigger : public GroundController {
public:
    void ShowFootEffect(int footType);
    void Awake() override;
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(MapEventTrigger, (GroundController), (ShowFootEffect), (), ())

private:
    float defaulefogStartDistance = 0, passed_ = 1;
    int oldEventID = -1;
};

}  // namespace client
