#include "client/cutscene/tracks/calls/TriggerBaceBehaviour.h"

namespace client {

void TriggerBaceBehaviour::TriggerInRange(ClipNode& node, double from, double to, bool onlyUntriggered) {
    if (isTriggered && (onlyUntriggered || isTriggerOnce)) return;
    if (from <= triggerTime && triggerTime <= to) OnTrigger(node);
}

void TriggerBaceBehaviour::BeforeFrame(ClipNode& node, const CutSceneFrame& frame, Object*) {
    if (!frame.played) return;
    const double before = std::exchange(m_PreviousTime, node.time), now = node.time;
    if (!frame.looped) return TriggerInRange(node, before, now, true);
    TriggerInRange(node, before, node.duration, true);
    const double skipped = (frame.step * frame.speed - (node.duration - before)) / node.duration;
    for (int i = std::isfinite(skipped) ? int(std::min(skipped, 1000.0)) : 0; i > 0; --i)
        TriggerInRange(node, 0, node.duration, false);
    TriggerInRange(node, 0, now, false);
}

void TriggerBaceBehaviour::OnLeave(ClipNode& node, const CutSceneFrame&, Object*) {
    if (node.done && !isTriggered && m_PreviousTime <= triggerTime && triggerTime <= node.duration) OnTrigger(node);
}

}  // namespace client
