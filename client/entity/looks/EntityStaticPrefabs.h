// Templates that are there for all entities: what lies under a selected one, and what shows where the player walks to.
// The game has one, on an object of its own.
#pragma once

#include "client/entity/looks/EntitySelector.h"
#include "client/frame/base/Singleton.h"
#include "engine/core/Instantiate.h"

namespace client {

class EntityStaticPrefabs : public SharedSingletonBehaviour<EntityStaticPrefabs> {
public:
    std::vector<Ref<SceneObject>> SelectPrefabs;  // 0 enemy, 1 friend, 2 neither
    std::vector<Ref<SceneObject>> GotoPrefabs;
    int CurrentGotoPrefab = 0;
    std::vector<Ref<SceneObject>> DirectionalPrefabs;  // an arrow on the ground
    int CurrentDirectionalPrefab = 0;

    // New ones. None for an index without a template.
    EntitySelector* CreateSelectEffect(int index) { return Copy<EntitySelector>(SelectPrefabs, index); }
    RefHolderParticle* CreateGotoEffect() { return Copy<RefHolderParticle>(GotoPrefabs, CurrentGotoPrefab); }

    RefHolderParticle* CreateDirectionalEffect() {
        return Copy<RefHolderParticle>(DirectionalPrefabs, CurrentDirectionalPrefab);
    }

    BOOST_DESCRIBE_CLASS(EntityStaticPrefabs, (Component),
                         (SelectPrefabs, GotoPrefabs, CurrentGotoPrefab, DirectionalPrefabs, CurrentDirectionalPrefab),
                         (), ())

private:
    template <class Effect>
    static Effect* Copy(const std::vector<Ref<SceneObject>>& templates, int index) {
        if (index < 0 || size_t(index) >= templates.size() || !templates[size_t(index)]) return nullptr;
        SceneObject& made = Instantiate(*templates[size_t(index)]);
        made.SetActive(true);
        return made.GetComponent<Effect>();
    }
};

}  // namespace client
