#include "client/cutscene/tracks/creatures/CreateActorClip.h"

#include "client/cutscene/TimelineUtility.h"
#include "client/entity/kinds/Avatar.h"
#include "client/entity/world/EntityLookup.h"
#include "client/entity/world/EntityPool.h"

namespace client {

void CreateActorBehaviour::Make(ClipNode& node) const {
    const Ref<Director> director = node.director;
    Transform* place = parent.Resolve(director.get());
    if (!place) return;
    SceneObject& object = EntityPool::NewEntityGameObject(actorType);
    object.SetName("ActorModel");
    ActAvatar& creature = object.AddComponent<ActAvatar>();
    creature.InitEntityPropertyForDisplayLogic();
    creature.InitializeRenderLayer(place->sceneObject().layer());
    object.transform().SetParent(place, Placement::Local);
    EntityLookup& world = object.AddComponent<EntityLookup>();
    world.SetRecordingObjects(true);
    creature.SetEntityWorld(&world);

    const Ref<Actor> actor = creature.actor();  // who hears of it may destroy it
    SceneObject& root = actor->modelRoot().sceneObject();
    root.SetActive(modelRootActive);
    TimelineUtility::SetTimelineVariable(director.get(), {{creatureVariable, &creature}, {modelRootVariable, &root}});
    if (actor) Dress(*actor);
}

void CreateActorBehaviour::Dress(Actor& actor) const {
    if (mainBodyModelId > 0) actor.LoadMainAsset(mainBodyModelId);
    for (size_t i = 0; i < std::min(attachmentPartList.size(), attachmentIdList.size()); ++i) {
        const auto part = eBodyParts(attachmentPartList[i]);
        attachmentIdList[i] < 1 ? actor.RemoveAttachment(part) : actor.LoadAttachment(part, attachmentIdList[i]);
    }
}

}  // namespace client
