/*
 * Creates a creature under the given parent, dresses it and publishes it with its model root
 * through the director's variables. Each creature is recorded in one static list, together with
 * its director, its cut-scene and the clip that made it. Before a clip makes another, and when it
 * is built, it destroys what it or a finished run left in that list. OnDestroy merely clears the
 * maker, so the creature outlives its clip.
 */
#include "client/cutscene/tracks/creatures/CreateActorClip.h"

#include "client/cutscene/TimelineUtility.h"
#include "client/entity/kinds/Avatar.h"
#include "client/entity/world/EntityLookup.h"
#include "client/entity/world/EntityPool.h"

namespace client {
namespace {

struct Figure {
    Ref<SceneObject> object;
    Ref<Director> director;
    // the cut-scene for which the creature was created; used to find the creature after `director` has been destroyed
    Ref<CutScene> story;
    // the clip that created the creature; null after the end of the cut-scene
    const CreateActorBehaviour* madeBy;
};
std::vector<Figure>& figures() {
    static std::vector<Figure> all;
    return all;
}

}  // namespace

void CreateActorBehaviour::RemoveEarlier(const Director* director) const {
    if (!director) return;
    std::vector<Ref<SceneObject>> earlier;
    std::erase_if(figures(), [&](const Figure& each) {
        // While its director exists, a creature belongs to that director alone, so two directors
        // playing the same cut-scene do not remove each other's creatures.
        const bool isSameStory =
            each.director ? each.director.get() == director : each.story && each.story.get() == director->asset();
        // Creatures of other clips that still exist are kept.
        const bool isEarlier = isSameStory && (!each.madeBy || each.madeBy == this);
        if (isEarlier) earlier.push_back(each.object);
        return isEarlier || !each.object;
    });
    // Destroying waits until erase_if is done, so code that runs on destruction cannot meet a
    // half-changed list.
    for (const Ref<SceneObject>& each : earlier)
        if (each) Destroy(*each);
}
void CreateActorBehaviour::OnDestroy(ClipNode&, const CutSceneFrame&, Object*) {
    for (Figure& each : figures())
        if (each.madeBy == this) each.madeBy = nullptr;
}

void CreateActorBehaviour::Make(ClipNode& node) const {
    const Ref<Director> director = node.director;
    Transform* place = parent.Resolve(director.get());
    if (!place || !director) return;
    RemoveEarlier(director.get());
    SceneObject& object = EntityPool::NewEntityGameObject(actorType);
    figures().push_back({&object, director, director->asset(), this});
    object.SetName("ActorModel");
    ActAvatar& creature = object.AddComponent<ActAvatar>();
    creature.InitEntityPropertyForDisplayLogic();
    creature.InitializeRenderLayer(place->sceneObject().layer());
    object.transform().SetParent(place, Placement::Local);
    EntityLookup& world = object.AddComponent<EntityLookup>();
    world.SetRecordingObjects(true);
    creature.SetEntityWorld(&world);

    const Ref<Actor> actor = creature.actor();  // a listener of the variables may destroy the actor
    SceneObject& root = actor->modelRoot().sceneObject();
    root.SetActive(modelRootActive);
    TimelineUtility::SetTimelineVariable(director.get(), {{creatureVariable, &creature}, {modelRootVariable, &root}});
    if (actor) Dress(*actor);
}

void CreateActorBehaviour::Dress(Actor& actor) const {
    if (mainBodyModelId > 0) actor.LoadMainAsset(mainBodyModelId);
    // The shorter list decides: three parts with two ids change only the first two parts.
    for (size_t i = 0; i < std::min(attachmentPartList.size(), attachmentIdList.size()); ++i) {
        const auto part = eBodyParts(attachmentPartList[i]);
        attachmentIdList[i] < 1 ? actor.RemoveAttachment(part) : actor.LoadAttachment(part, attachmentIdList[i]);
    }
}

}  // namespace client
