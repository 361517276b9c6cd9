#include "client/gamestate/trees/Weather.h"

namespace client {

static Thunder* FindThunder() {
    SceneObject* thunder = SceneObject::Find("thunder");
    return thunder ? thunder->GetComponent<Thunder>() : nullptr;
}

void Weather::Begin() {
    if (FindThunder() || std::exchange(isCreateThunder, true)) return;
    AssetLoader::LoadAssetAsGameObject("effect/common/scene/scene_thunder.ab", "", &Weather::OnLoaded,
                                       {.priority = eABLoadPriority::eBelowNormal});
}

void Weather::OnLoaded(Template* loaded, const AssetRefPtr& bundle) {
    isCreateThunder = false;
    if (!loaded) return;
    SceneObject& thunder = Instantiate(*loaded, {.position = Vec3()});
    thunder.SetName("thunder");
    thunder.GetOrAddComponent<AssetRefHolderBrisk>().SetAssetRef(bundle);
    // Enabling it has started it. The tasks that still wait for it decide in their next tick.
    if (auto* made = thunder.GetComponent<Thunder>()) made->Close();
}

// Switches the thunder on or off as soon as it is loaded. Finds it by its name, since another task may have loaded it.
TaskStatus Weather::Tick() {
    Thunder* thunder = FindThunder();
    if (!thunder) return isCreateThunder ? TaskStatus::Running : TaskStatus::Failure;
    if (thunder->IsOpenThunder != bThunder) bThunder ? thunder->Open() : thunder->Close();
    return TaskStatus::Success;
}

}  // namespace client
