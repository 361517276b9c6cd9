// Clips that turn a creature, hide its parts, provide its attachment points and check its type.
#pragma once

#include "client/cutscene/TimelineDefine.h"
#include "client/cutscene/tracks/creatures/CreatureCommonClip.h"
#include "engine/core/Claimed.h"

namespace client {

// Provides an attachment point of the model to other clips, or the creature itself if no name is given.
class AttachmentPointBehaviour : public CreatureCommonBehaviour {
public:
    bool executeOnAwake = true;  // acts when the cut-scene is built, not when the clip begins
    std::string attachmentPointName;

    void OnCreate(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(AttachmentPointBehaviour, (CreatureCommonBehaviour), (executeOnAwake, attachmentPointName), (),
                         ())

protected:
    // Passes the attachment point on to other clips. `point` is null if the model has no such attachment point.
    virtual void HandOver(Director& director, SceneObject* point) {}

private:
    void Act(ClipNode& node);
};

class GetAttachmentPointSetToOtherBehaviour : public AttachmentPointBehaviour {
public:
    std::string propertyName;  // name of the exposed reference through which other clips find the attachment point
    void HandOver(Director& director, SceneObject* point) override;
    BOOST_DESCRIBE_CLASS(GetAttachmentPointSetToOtherBehaviour, (AttachmentPointBehaviour), (propertyName), (), ())
};

class GetAttachmentPointToVariableBehaviour : public AttachmentPointBehaviour {
public:
    std::string variable;
    void HandOver(Director& director, SceneObject* point) override;
    BOOST_DESCRIBE_CLASS(GetAttachmentPointToVariableBehaviour, (AttachmentPointBehaviour), (variable), (), ())
};

// Sets a creature's direction. If it is the local player, the server is notified.
class SetDirectionBehaviour : public CreatureCommonBehaviour {
public:
    bool isExecuteOnEveryFrame = false;
    int dir = 0;       // degrees
    bool now = false;  // has no effect: the creature always turns immediately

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

// Checks whether the bound creature is of type `compareEntityType`, and sets the result as the condition of the named
// clips. NotEqual negates the result.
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
