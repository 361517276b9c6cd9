// A clip that does something at one moment of its time, which neither a loop nor a long frame jumps over. Derived clips
// set `isTriggered` in OnTrigger, else it comes again with every loop.
#pragma once

#include "client/Common.h"
#include "engine/sequencer/ClipBehaviour.h"

namespace client {

class TriggerBaceBehaviour : public ClipBehaviour {
public:
    bool isTriggered = false, isTriggerOnce = false;
    double triggerTime = 0;  // seconds of the clip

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
