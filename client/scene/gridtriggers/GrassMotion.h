// Single plants that lean away from creatures that walk into them.
#pragma once

#include "client/scene/gridtriggers/GridEventSystem.h"

namespace client {

class GrassMotion : public LocalTrigger {
public:
    float MaxAngle = 60;  // how far a plant leans away from a creature at distance 0, in degrees
    void OnTouchingSelf(TriggerContact& contact) override;
    void OnLeave(TriggerContact& contact) override;
    void OnExit() override;
    BOOST_DESCRIBE_CLASS(GrassMotion, (LocalTrigger), (MaxAngle), (), ())
};

class GrassPusher : public TriggerContact {
public:
    Ref<GridWorld> mGridEventSystem;
    void Awake() override {
        if (mGridEventSystem) mGridEventSystem->TriggerContacts.emplace_back(this);
    }
    BOOST_DESCRIBE_CLASS(GrassPusher, (TriggerContact), (mGridEventSystem), (), ())
};

}  // namespace client
