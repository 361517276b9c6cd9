// Small things that notice who comes near, by the hundred and without colliders: grass that bends, a bell that rings.
//
//     class Reed : public LocalTrigger { void OnTouchingSelf(TriggerContact& who) override { LeanAwayFrom(who); } };
//
// They stand directly below a GridEventSystem, which tells them.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

class LocalTrigger;

// Who comes near. When it goes, it leaves the triggers that it was in.
class TriggerContact : public Component {
public:
    float mContactRadius = 1;
    std::set<unsigned> mTouchingIDs;  // of the triggers around it
    int mTouchingGrid = -1;           // the cell it was last seen in; -1: none with triggers

    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(TriggerContact, (Component), (mContactRadius), (), ())

private:
    friend class LocalTrigger;
    std::vector<Ref<LocalTrigger>> entered_;
};

// Runs its own frames only while somebody is there.
class LocalTrigger : public Component {
public:
    float mTriggerRadius = 1;

    int enterCount() const { return mEnterCount; }
    bool WasEntered(const TriggerContact& contact) const { return contact.mTouchingIDs.contains(mTriggerID); }
    bool CheckEnter(const TriggerContact& contact) const;
    // Compares the two places and calls what follows from them.
    void OnTouching(TriggerContact& contact);

    virtual void OnEnter(TriggerContact& contact);
    virtual void OnTouchingSelf(TriggerContact& contact) {}  // each time while it is there
    virtual void OnLeave(TriggerContact& contact);
    virtual void OnExit();  // everybody has left

    void Awake() override;
    BOOST_DESCRIBE_CLASS(LocalTrigger, (Component), (mTriggerRadius), (), ())

private:
    static inline unsigned s_TriggerID = 0;
    unsigned mTriggerID = 0;
    int mEnterCount = 0;
};

// Asks the triggers below it only while somebody is near itself.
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
