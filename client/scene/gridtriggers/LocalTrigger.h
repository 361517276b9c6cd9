// Small objects that react to nearby contacts without colliders, so that a map can have hundreds of them: grass that
// bends, a bell that rings.
//
//     class Reed : public LocalTrigger { void OnTouchingSelf(TriggerContact& who) override { LeanAwayFrom(who); } };
//
// They must be direct children of a GridEventSystem, which notifies them.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

class LocalTrigger;

// Something that triggers react to, such as a creature. When disabled, it leaves all triggers that it is in.
class TriggerContact : public Component {
public:
    float mContactRadius = 1;
    std::set<unsigned> mTouchingIDs;  // ids of the triggers that the contact is in
    // index of the last grid cell with triggers that this contact has entered; -1: none
    int mTouchingGrid = -1;

    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(TriggerContact, (Component), (mContactRadius), (), ())

private:
    friend class LocalTrigger;
    std::vector<Ref<LocalTrigger>> entered_;
};

// Base class of objects that react to contacts. Enabled only while at least one contact is inside, so that Update()
// isn't called otherwise.
class LocalTrigger : public Component {
public:
    float mTriggerRadius = 1;

    int enterCount() const { return mEnterCount; }
    bool WasEntered(const TriggerContact& contact) const { return contact.mTouchingIDs.contains(mTriggerID); }
    bool CheckEnter(const TriggerContact& contact) const;
    // Tests the distance and calls OnEnter, OnTouchingSelf or OnLeave.
    void OnTouching(TriggerContact& contact);

    virtual void OnEnter(TriggerContact& contact);
    virtual void OnTouchingSelf(TriggerContact& contact) {}  // called repeatedly while the contact is inside
    virtual void OnLeave(TriggerContact& contact);
    virtual void OnExit();  // called when all contacts have left

    void Awake() override;
    BOOST_DESCRIBE_CLASS(LocalTrigger, (Component), (mTriggerRadius), (), ())

private:
    static inline unsigned s_TriggerID = 0;
    unsigned mTriggerID = 0;
    int mEnterCount = 0;
};

// Tests the triggers below it, but only for contacts that are within its own radius.
class LocalTriggerGroup : public LocalTrigger {
public:
    void OnTouchingSelf(TriggerContact& contact) override;
    void OnLeave(TriggerContact& contact) override;
    void OnExit() override;

    void Awake() override;
    BOOST_DESCRIBE_CLASS(LocalTriggerGroup, (LocalTrigger), (), (), ())

private:
    std::vector<Ref<LocalTrigger>> mLocalTriggers;
};

}  // namespace client
