/*
 * Gathers a creature and objects that belong to it, and stores them all in cut-scene variables at
 * once. Publish may run when the cut-scene is built, and then runs in each frame until
 * m_IsPublished shows that it has succeeded. The base class takes the creature from the track's
 * binding on entry. FindEntityBehaviour searches by id and type instead, and does so before it
 * calls the base method, so that Publish can use the result immediately.
 */
#include "client/cutscene/tracks/creatures/RelatedObjectClips.h"

#include "client/cutscene/TimelineUtility.h"
#include "client/entity/world/EntityManager.h"
#include "client/entity/world/EntityPool.h"
#include "engine/render/Renderer.h"

namespace client {

// ---- objects of a creature

Object* GetRelatedObjectBehaviour::Related(Creature& creature, const std::string& key) {
    SceneObject* body = creature.hasActor() ? creature.actor()->bodyAsset.get() : nullptr;
    if (key == "Creature") return &creature;
    if (key == "CreatureTr") return &creature.transform();
    if (key == "CreatureGo") return &creature.sceneObject();
    if (key == "CreatureBodyTr") return body ? &body->transform() : nullptr;
    if (key == "CreatureBodyGo") return body;
    if (key == "CreatureBodyAnim") return body ? creature.actor()->actorAnimator() : nullptr;
    if (key == "CreatureRendererGo") {
        Renderer* renderer = body ? creature.actor()->GetAttachmentRenderer(eBodyParts::BODY) : nullptr;
        return renderer ? &renderer->sceneObject() : nullptr;
    }
    auto* animator = creature.GetComponent<Animator>();  // for "CreatureAnim", the only key left
    // The added animator is remembered for OnDestroy. If Publish fails on a later key and tries
    // again, GetComponent finds this animator, so no second one is added.
    if (!animator) m_AddedAnimator = animator = &creature.sceneObject().AddComponent<Animator>();
    return animator;
}

void GetRelatedObjectBehaviour::Publish(ClipNode& node) {
    Creature* from = creature();
    if (!from) return;
    TimelineUtility::Values values;
    for (const char* key : relatedObjectKeys) {
        const auto index = size_t(std::find(variableKeys.begin(), variableKeys.end(), key) - variableKeys.begin());
        // A key that isn't requested gets the index variableKeys.size() and is skipped. With three
        // keys and two variables, the third key is skipped too.
        if (index >= std::min(variableKeys.size(), variables.size())) continue;
        Object* value = Related(*from, key);
        // One missing object discards the values collected so far, so other clips never see a
        // partial set from this call.
        if (!value) return;
        values.emplace_back(variables[index], value);
    }
    m_IsPublished = true;
    TimelineUtility::SetTimelineVariable(node.director.get(), values);
}

void GetRelatedObjectBehaviour::OnCreate(ClipNode& node, const CutSceneFrame&, Object*) {
    if (executeOnAwake) Publish(node);
}
void GetRelatedObjectBehaviour::OnEnter(ClipNode&, const CutSceneFrame&, Object* bound) {
    if (!m_IsPublished) SetCreature(bound);
}
void GetRelatedObjectBehaviour::EachFrame(ClipNode& node, const CutSceneFrame&, Object*) {
    if (!m_IsPublished) Publish(node);
}
void GetRelatedObjectBehaviour::OnDestroy(ClipNode&, const CutSceneFrame&, Object*) {
    if (isDeleteCreateData && m_AddedAnimator) DestroyImmediate(*m_AddedAnimator);
}

// ---- finding the creature

void FindEntityBehaviour::Find() {
    EntityManager* world = EntityManager::Instance();
    const Object* found = world ? world->FindEntityTypeID(id, {entityType}) : nullptr;
    // The pool is searched only if the world has no match or doesn't exist.
    if (!found) found = dynamic_cast<Object*>(EntityPool::FindEntityTypeID(id, entityType));
    SetCreature(found);
}

void FindEntityBehaviour::OnCreate(ClipNode& node, const CutSceneFrame& frame, Object* bound) {
    if (executeOnAwake) Find();
    GetRelatedObjectBehaviour::OnCreate(node, frame, bound);
}
void FindEntityBehaviour::EachFrame(ClipNode& node, const CutSceneFrame& frame, Object* bound) {
    // With executeOnAwake, the search has already run in OnCreate, and frames only repeat Publish.
    if (!executeOnAwake && !isPublished()) Find();
    GetRelatedObjectBehaviour::EachFrame(node, frame, bound);
}

}  // namespace client
