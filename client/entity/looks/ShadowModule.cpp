/*
 * Works out which kind of shadow a creature has at the moment and brings its model in line with
 * it. The wanted type is stored apart from the current one, which ChooseShadowType derives from
 * it. A difference sets a dirty flag, and ApplyShadowType clears the flag when it can pass the
 * type to the actor. ForEachShadowNode reads the current type of the creatures to find those that
 * need a blob.
 */
#include "client/entity/looks/ShadowModule.h"

#include "client/actor/model/Actor.h"
#include "client/entity/looks/BodyOnItsWay.h"
#include "client/entity/world/EntityManager.h"
#include "client/entity/world/EntityPool.h"
#include "client/render/shadow/ShadowMgr.h"

namespace client {

void ShadowModule::InitializeShadowType(ShadowType type) {
    m_InitializedShadowType = type;
    ShadowMgr* shadows = type == ShadowType::projectShadow ? ShadowMgr::Instance() : nullptr;
    if (shadows) shadows->AddShadowCaster(*this);
    ChooseShadowType(true);
}

void ShadowModule::OnRecycle() {
    // Tests the wanted type, because a creature that has fallen back to the blob is still
    // registered as a caster. The type must be reset after this test; a second call, as from the
    // destructor, then finds nothing to remove.
    if (m_InitializedShadowType == ShadowType::projectShadow)
        if (ShadowMgr* shadows = ShadowMgr::Instance()) shadows->RemoveShadowCaster(*this);
    m_ShadowType = m_InitializedShadowType = ShadowType::none;
    m_ShadowEnabled = true;
    m_ShadowTypeDirtyFlag = false;
}

void ShadowModule::ChooseShadowType(bool canProject) {
    // Starts from the wanted type so that the fallback can be undone: a projected shadow becomes a
    // blob with `canProject` false and is projected again with true, if the creature permits it.
    ShadowType type = m_InitializedShadowType;
    if (type == ShadowType::projectShadow && !(canProject && m_Creature.isProjectShadowEnabled()))
        type = ShadowType::prefab;
    if (std::exchange(m_ShadowType, type) != type) m_ShadowTypeDirtyFlag = true;
}

void ShadowModule::OnProjectorShadowEnable(bool flag) {
    ChooseShadowType(flag);
    ApplyShadowType();
}

// Applies a changed shadow type to the model. If the shadow is hidden at the moment, this happens when it is shown
// again.
void ShadowModule::ApplyShadowType() {
    // An early return leaves the flag set, so the change isn't lost.
    if (!m_ShadowTypeDirtyFlag || !m_ShadowEnabled || !m_Creature.GetShadowEnable() || !m_Creature.hasActor()) return;
    m_ShadowTypeDirtyFlag = false;
    if (m_ShadowType == ShadowType::projectShadow)
        m_Creature.actor()->EnableShadow(true, false);
    else if (m_ShadowType == ShadowType::prefab)
        m_Creature.actor()->EnableShadow(false, false);  // also affects parts that are loaded later
}

void ShadowModule::Restore() {
    m_ShadowTypeDirtyFlag = true;
    ApplyShadowType();
}

void ShadowModule::SetShowShadow(bool value) {
    const bool changes = std::exchange(m_ShadowEnabled, value) != value;
    // Runs after the new value is stored, so that a type change held back while the shadow was
    // hidden reaches the model before the shadow is resumed.
    ApplyShadowType();
    if (!changes) return;
    if (m_ShadowType != ShadowType::projectShadow || !m_Creature.hasActor()) return;
    if (value)
        m_Creature.actor()->ResumeShadow();
    else
        m_Creature.actor()->DisableShadow();
}

// ---- blob shadows

void ShadowModule::ForEachShadowNode(bool renderAll, bool withDead, const ShadowNodeVisitor& draw) {
    // Draws the creature's shadow if it has one. Returns false if there is no room for further shadows.
    auto drawOf = [&](const Creature& creature) {
        const auto* shadow = creature.FindModule<ShadowModule>();
        const bool isHere = shadow && creature.sceneObject().activeInHierarchy();
        if (!isHere || !creature.showShadow() || IsBodyOnItsWay(creature)) return true;
        const ShadowType type = shadow->shadowType();
        // With `renderAll`, creatures with a projected shadow get a blob, too. Returning true here
        // skips this creature and goes on with the next.
        if (renderAll ? type == ShadowType::none : type != ShadowType::prefab) return true;
        return draw({creature.GetPosition3D(), creature.shadowScale(), creature.IsVisible()});
    };
    if (EntityManager* world = EntityManager::Instance())
        for (const auto& [handle, creature] : world->entities())
            if (creature && !drawOf(*creature)) return;
    if (!withDead) return;
    for (IPooledEntity* each : EntityPool::DelayedEntities())
        if (const auto* creature = dynamic_cast<const Creature*>(each); creature && !drawOf(*creature)) return;
}

}  // namespace client
