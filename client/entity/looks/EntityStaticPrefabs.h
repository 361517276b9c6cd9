// Templates shared by all entities: selection rings, the marker of the player's walk target, blob shadows, and the
// groups of related animations. The game has one instance, on an object of its own.
#pragma once

#include "client/actor/animation/AnimationGroupArray.h"
#include "client/entity/looks/EntitySelector.h"
#include "client/entity/looks/ShadowNode.h"
#include "client/frame/base/Singleton.h"
#include "client/net/eEntityType.h"
#include "engine/core/Instantiate.h"
#include "engine/math/Curve.h"

namespace client {

struct EntityTypeForPrefab {
    int entityType = TYPE_NONE;
    Ref<Transform> shadowPrefab;
    BOOST_DESCRIBE_CLASS(EntityTypeForPrefab, (), (entityType, shadowPrefab), (), ())
};

class EntityStaticPrefabs : public SharedSingletonBehaviour<EntityStaticPrefabs> {
public:
    // selection rings: 0 for enemies, 1 for friends, 2 for neutral creatures
    std::vector<Ref<SceneObject>> SelectPrefabs;
    std::vector<Ref<SceneObject>> GotoPrefabs;
    int CurrentGotoPrefab = 0;
    std::vector<Ref<SceneObject>> DirectionalPrefabs;  // arrows on the ground that show the joystick's direction
    int CurrentDirectionalPrefab = 0;
    // templates of blob shadows by kind of entity; several kinds may share one
    std::vector<EntityTypeForPrefab> entityTypeForPrefab;
    Strong<AnimationGroupArray> m_animationGroup;
    AnimationCurve ghostMotionAnimationCurve;  // how after-images fade over time

    // Creates a selection ring. Returns null if there is no template for the index.
    EntitySelector* CreateSelectEffect(int index) { return Copy<EntitySelector>(SelectPrefabs, index); }
    // Returns a marker for the end of the player's walk. The first one is prepared at start-up, so that the player's
    // first click shows it without delay.
    RefHolderParticle* CreateGotoEffect();
    RefHolderParticle* CreateDirectionalEffect() {
        return Copy<RefHolderParticle>(DirectionalPrefabs, CurrentDirectionalPrefab);
    }

    // Creates a blob shadow from the template for this kind of entity. Kinds without a template use the first one.
    ShadowNode* CreateShadowNode(eEntityType entityType);
    ShadowNode* CreateShadowNode(int index);
    // Returns the group of an animation; -1 if it is in no group.
    static int GetAnimatorGroupID(int poseID, int actionID);

    void Awake() override;
    void Start() override;

    BOOST_DESCRIBE_CLASS(EntityStaticPrefabs, (Component),
                         (SelectPrefabs, GotoPrefabs, CurrentGotoPrefab, DirectionalPrefabs, CurrentDirectionalPrefab,
                          entityTypeForPrefab, m_animationGroup, ghostMotionAnimationCurve),
                         (), ())

private:
    template <class Effect>
    static Effect* Copy(const std::vector<Ref<SceneObject>>& templates, int index) {
        if (index < 0 || size_t(index) >= templates.size() || !templates[size_t(index)]) return nullptr;
        SceneObject& made = Instantiate(*templates[size_t(index)]);
        made.SetActive(true);
        return made.GetComponent<Effect>();
    }

    Ref<RefHolderParticle> preloadGoToEffect;
    std::vector<Ref<Transform>> m_ShadowPrefabs;
    std::map<int, int> m_EntityTypeForPrefabLookup;  // index of the shadow template by entity type
};

}  // namespace client
