/*
 * Implements the clips that act on the creature bound to their track, and registers all creature
 * clips. Each behaviour stores the creature through SetCreature and asks for it again before use,
 * since it may have returned to its pool in the meantime. Results leave through the director: as
 * an exposed reference, as a variable or as the condition of other clips.
 */
#include "client/cutscene/tracks/creatures/CreatureClips.h"

#include "client/cutscene/TimelineUtility.h"
#include "client/cutscene/tracks/ClaimAnew.h"
#include "client/cutscene/tracks/calls/TimeMachine.h"
#include "client/cutscene/tracks/creatures/CreateActorClip.h"
#include "client/cutscene/tracks/creatures/ModelWaitClips.h"
#include "client/cutscene/tracks/creatures/RelatedObjectClips.h"
#include "client/entity/control/MoveControl.h"
#include "client/entity/creature/BodyPartClaims.h"
#include "engine/core/Leads.h"

namespace client {

// ---- attachment points

void AttachmentPointBehaviour::OnCreate(ClipNode& node, const CutSceneFrame&, Object*) {
    // No creature is taken from the binding here. It comes from CreatureClip::CreateBehaviour, and
    // only if the track has `getBindingValueOnCreate` set; otherwise Act finds no creature and
    // returns.
    if (executeOnAwake) Act(node);
}
void AttachmentPointBehaviour::OnEnter(ClipNode& node, const CutSceneFrame&, Object* bound) {
    if (executeOnAwake) return;
    SetCreature(bound);
    Act(node);
}

void AttachmentPointBehaviour::Act(ClipNode& node) {
    const Creature* from = creature();
    if (!from || !node.director) return;
    SceneObject* point = &from->sceneObject();
    if (from->hasActor() && !attachmentPointName.empty()) {
        Transform* found = from->actor()->GetAttachmentPoint(attachmentPointName, false);
        // A name that the model lacks gives null instead of falling back to the creature. The
        // exposed reference is then set to null, while a variable keeps its earlier value.
        point = found ? &found->sceneObject() : nullptr;
    }
    HandOver(*node.director, point);
}

void GetAttachmentPointSetToOtherBehaviour::HandOver(Director& director, SceneObject* point) {
    if (!propertyName.empty()) director.SetReferenceValue(propertyName, point);
}
void GetAttachmentPointToVariableBehaviour::HandOver(Director& director, SceneObject* point) {
    if (point) TimelineUtility::SetTimelineVariable(&director, variable, point);
}

// ---- direction

void SetDirectionBehaviour::OnEnter(ClipNode&, const CutSceneFrame&, Object* bound) {
    SetCreature(bound);
    Turn();
}
void SetDirectionBehaviour::EachFrame(ClipNode&, const CutSceneFrame&, Object*) {
    if (isExecuteOnEveryFrame) Turn();
}

void SetDirectionBehaviour::Turn() const {
    Creature* turned = creature();
    if (!turned) return;
    // Read before SetTargetDir overwrites it. A clip that turns the player to 90 on every frame
    // thus sends one message, and another only if something else has changed the target direction.
    const float before = turned->TargetDir();
    turned->SetDir(float(dir));
    turned->SetTargetDir(float(dir));
    // This message always refers to the local player.
    if (turned->IsEntityOf(TYPE_MAIN_PLAYER) && turned->TargetDir() != before) MoveControl::Req_Turn(uint16_t(dir));
}

// ---- attached parts

void VisibleAttchmentBehaviour::EachFrame(ClipNode&, const CutSceneFrame&, Object* bound) {
    // The creature may be bound after the clip begins, so each frame tries again until there is
    // one; from then on the clip does nothing until it is entered again.
    if (m_HasActed) return;
    SetCreature(bound);
    Creature* shown = creature();
    if (!shown) return;
    m_HasActed = true;
    ClaimAnew(claims_, [&](std::vector<Claim<bool>>& claims) {
        claims.resize(visibleBodyParts.size());
        // Claims and direct calls both take whether the part is hidden, hence the negation of
        // `isVisible`.
        for (size_t i = 0; i < claims.size(); ++i) ClaimBodyPart(claims[i], *shown, visibleBodyParts[i], !isVisible);
    });
    if (isRevertOnEnd) return;
    for (eBodyParts part : visibleBodyParts) shown->HideBodyPart(!isVisible, part);
}

// ---- entity type

void CompareEntityTypeBehaviour::OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) {
    SetCreature(bound);
    if (!creature() || !TimelineUtility::IsPlayEvent(frame)) return;
    const bool same = creature()->IsEntityOf(compareEntityType);
    for (auto* clip : TimelineUtility::GetClipsOnTrack<ConditionBaseClip>(node.director.get(), compareValToTrackName,
                                                                          compareValToClipName))
        clip->SetConditionClipValue(*node.director,
                                    same != (conditionCompareAction == ConditionCompareAction::NotEqual));
}

void RegisterCreatureClips() {
    Register<CreatureCommonTrack>("CreatureCommonTrack");
    Register<CreatureClip<CreateActorBehaviour>>("CreateActorClip");
    Leads<CreateActorBehaviour>("body", {"mainBodyModelId"});
    Register<CreatureClip<FindEntityBehaviour>>("FindEntityClip");
    Register<CreatureClip<GetRelatedObjectBehaviour>>("GetRelatedObjectClip");
    Register<CreatureClip<GetAttachmentPointSetToOtherBehaviour>>("GetAttachmentPointSetToOtherClip");
    Leads<AttachmentPointBehaviour>("place on a body", {"attachmentPointName"});
    Register<CreatureClip<GetAttachmentPointToVariableBehaviour>>("GetAttachmentPointToVariableClip");
    Register<CreatureClip<SetDirectionBehaviour>>("SetDirectionClip");
    Register<CreatureClip<VisibleAttchmentBehaviour>>("VisibleAttchmentClip");
    Register<CreatureClip<CheckActorLoadFinishBehaviour>>("CheckActorLoadFinishClip");
    // Registered without the CreatureClip wrapper, because this clip has its own CreateBehaviour,
    // which reads the clip's times.
    Register<CheckActorLoadFinishJumpTimeClip>("CheckActorLoadFinishJumpTimeClip");
    Register<CreatureClip<CompareEntityTypeBehaviour>>("CompareEntityTypeClip");
}

}  // namespace client
