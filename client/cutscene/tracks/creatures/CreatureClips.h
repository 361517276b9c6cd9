// Clips that turn a creature, hide parts of it, hand out its hang points and ask what kind it is.
#pragma once

#include "client/cutscene/TimelineDefine.h"
#include "client/cutscene/tracks/creatures/CreatureCommonClip.h"
#include "engine/core/Claimed.h"

namespace client {

// Where others fasten something: a hang point of the model, or the creature itself when no name is given.
class AttachmentPointBehaviour : public CreatureCommonBehaviour {
public:
    bool executeOnAwake = true;  // while the play is built, not when the clip begins
    std::string attachmentPointName;

    void OnCreate(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(AttachmentPointBehaviour, (CreatureCommonBehaviour), (executeOnAwake, attachmentPointName), (),
                         ())

protected:
    virtual void HandOver(Director& director, SceneObject* point) {}  // none: the model has no such point

private:
    void Act(ClipNode& node);
};

class GetAttachmentPointSetToOtherBehaviour : public AttachmentPointBehaviour {
public:
    std::string propertyName;  // by which other clips refer to it
    void HandOver(Director& director, SceneObject* point) override;
    BOOST_DESCRIBE_CLASS(GetAttachmentPointSetToOtherBehaviour, (AttachmentPointBehaviour), (propertyName), (), ())
};

class GetAttachmentPointToVariableBehaviour : public AttachmentPointBehaviour {
public:
    std::string variable;
    void HandOver(Director& director, SceneObject* point) override;
    BOOST_DESCRIBE_CLASS(GetAttachmentPointToVariableBehaviour, (AttachmentPointBehaviour), (variable), (), ())
};

// The server hears of the local player's turns.
class SetDirectionBehaviour : public CreatureCommonBehaviour {
public:
    bool isExecuteOnEveryFrame = false;
    int dir = 0;       // degrees
    bool now = false;  // stored, and not used: it always turns at once

    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    void EachFrame(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(SetDirectionBehaviour, (CreatureCommonBehaviour), (isExecuteOnEveryFrame, dir, now), (), ())

private:
    void Turn() const;
};

class VisibleAttchmentBehaviour : public CreatureCommonBehaviour {
public:
    bool isVisible = false, isRevertOnEnd = true;
    std::vector<eBodyParts> visibleBodyParts;

    void OnEnter(ClipNode&, const CutSceneFrame&, Object*) override { m_HasActed = false; }
    void EachFrame(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(VisibleAttchmentBehaviour, (CreatureCommonBehaviour),
                         (isVisible, isRevertOnEnd, visibleBodyParts), (), ())

private:
    bool m_HasActed = false;
    std::vector<Claim<bool>> claims_;
};

// Writes into the conditions of other clips whether the creature is of that kind, or with NotEqual whether it isn't.
class CompareEntityTypeBehaviour : public CreatureCommonBehaviour {
public:
    eEntityType compareEntityType = TYPE_OTHER_PLAYER;
    ConditionCompareAction conditionCompareAction = ConditionCompareAction::Greater;
    std::string compareValToTrackName, compareValToClipName;

    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(CompareEntityTypeBehaviour, (CreatureCommonBehaviour),
                         (compareEntityType, conditionCompareAction, compareValToTrackName, compareValToClipName), (),
                         ())
};

}  // namespace client
