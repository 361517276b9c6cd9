// Tasks for behaviour trees that check whether the screen was touched, or find entities.
#pragma once

#include "client/Common.h"
#include "engine/behaviour/BehaviourTree.h"
#include "engine/input/Gestures.h"

namespace client {

// Succeeds if the screen was touched since the task's last tick.
class GetTouchPosition : public Task {
public:
    enum { eNone = 0, eTouchStart = 1, eTouchDown = 2, eTouchUp = 3 };
    TreeValue touchScreenPosition, evtType;

    void SetUp() override;
    TaskStatus Tick() override;
    void TreeEnd() override;

    BOOST_DESCRIBE_CLASS(GetTouchPosition, (Task), (touchScreenPosition, evtType), (), ())

private:
    GestureSignal* Source() const;
    void Listen(BehaviourTree&);
    void OnTouch(const Gesture& gesture);

    bool m_HasTouched = false;
};

// Finds up to ten entities of one kind and id. If fewer are found, the remaining outputs keep their values.
class GetEntities : public Task {
public:
    int entityType = 0;
    TreeValue id, storeValue0, storeValue1, storeValue2, storeValue3, storeValue4, storeValue5, storeValue6,
        storeValue7, storeValue8, storeValue9;

    TaskStatus Tick() override;
    void Reset() override;

    BOOST_DESCRIBE_CLASS(GetEntities, (Task),
                         (entityType, id, storeValue0, storeValue1, storeValue2, storeValue3, storeValue4, storeValue5,
                          storeValue6, storeValue7, storeValue8, storeValue9),
                         (), ())

private:
    std::array<TreeValue*, 10> Outputs();
};

}  // namespace client
