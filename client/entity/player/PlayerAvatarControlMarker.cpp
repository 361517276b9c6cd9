// The marker on the ground at the end of the player's walk.
#include "client/entity/looks/EntityStaticPrefabs.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/player/StorySystem.h"
#include "client/entity/world/EntityManager.h"
#include "client/scene/ground/GridMap.h"

namespace client {

static Ref<RefHolderParticle> gotoMarker;

void PlayerAvatarControl::PlayGotoEffect(const Vec3& point) {
    EntityStaticPrefabs* templates = EntityStaticPrefabs::Instance();
    if (!gotoMarker && templates) gotoMarker = templates->CreateGotoEffect();
    if (!gotoMarker) return;
    constexpr float aboveGround = 0.2f;
    Transform& marker = gotoMarker->transform();
    marker.SetParent(EntityManager::Root(), Placement::Local);
    Vec3 normal;
    GridMap::Instance().DetectGroundNormal(point, normal);
    marker.SetPosition(point + normal * aboveGround);
    marker.SetRotation(Quat::FromTo(marker.up(), normal) * marker.rotation());
    gotoMarker->Wakeup(-1);
}
void PlayerAvatarControl::StopGotoEffect() {
    constexpr float fade = 0.2f;
    if (gotoMarker) gotoMarker->DelayGotoSleep(fade);
}
void PlayerAvatarControl::DestroyGotoEffect() {
    if (gotoMarker) Destroy(gotoMarker->sceneObject());
    gotoMarker = nullptr;
}

}  // namespace client
