// A clip that acts at one point in time, which isn't missed even if a long frame or a loop skips it. Derived classes
// must set `isTriggered` in OnTrigger(); otherwise it is called again in every loop.
#pragma once

#include "client/Common.h"
#include "engine/sequencer/ClipBehaviour.h"

namespace client {

class TriggerBaceBehaviour : public ClipBehaviour {
public:
    bool isTriggered = false, isTriggerOnce = false;
    double triggerTime = 0;  // seconds from the start of the clip

    virtual void OnTrigger(ClipNode& node) {}

    void OnGraphStart(ClipNode& node, const CutSceneFrame&, Object*) override { m_PreviousTime = node.time; }
    void BeforeFrame(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    void OnLeave(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;

    BOOST_DESCRIBE_CLASS(TriggerBaceBehaviour, (ClipBehaviour), (isTriggered, isTriggerOnce, triggerTime), (), ())

private:
    void TriggerInRange(ClipNode& node, double from, double to, bool onlyUntriggered);
    double m_PreviousTime = 0;
};

}  // namespace client
