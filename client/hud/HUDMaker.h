// Common base of the canvas for displays on the screen and of the manager for displays in the scene. It holds a
// template for each kind of creature, creates pooled copies of them, and lists the displays in use.
//
//     class HUDCanvas : public HUDMaker<HUDCanvas, HUDComponent> {...};      // its Awake calls TakeTemplates
//
//     IHUDComponent* display = HUDCanvas::LinkHUDTarget(wolf, TYPE_MONSTER);    // null while there is no canvas
//     HUDCanvas::UnLinkActor(*display);
#pragma once

#include "client/assets/pools/PoolManager.h"
#include "client/hud/HUDPools.h"
#include "client/hud/IHUDComponent.h"
#include "engine/core/Attempt.h"
#include "engine/core/Lists.h"

namespace client {

struct EntityKeyGameObjectValue {
    int key = 0;
    Ref<SceneObject> go;
    // parent of the copies of `go`: the sub-canvas with this index or, if negative, the maker itself
    int canvasIndex = -1;
    BOOST_DESCRIBE_CLASS(EntityKeyGameObjectValue, (), (key, go, canvasIndex), (), ())
};

template <class Maker, class Sign>
class HUDMaker : public Component {
public:
    // The templates by kind of creature. Kinds without a template use the one with key 1.
    std::vector<EntityKeyGameObjectValue> HUDPrefabIDList;

    // returns the latest canvas or manager, preferably one that has templates; null if there is none
    static Maker* Instance() {
        RemoveDead(s_Instances);
        return s_Instances.empty() ? nullptr : s_Instances.back().get();
    }
    static Sign* LinkHUDTarget(IHUDComponentTarget& target, int index) {
        Maker* maker = Instance();
        Sign* made = maker ? maker->Spawn(index) : nullptr;
        if (!made) return nullptr;
        made->SetTarget(&target);
        maker->m_UpdatingHUDComponent.emplace_back(made);
        return made;
    }
    static void UnLinkActor(Sign& comp) {
        for (const Ref<Maker>& each : s_Instances)
            if (each) std::erase(each->m_UpdatingHUDComponent, Ref<Sign>(&comp));
        comp.SetTarget(nullptr);
    }
    // Fills the pool with `count` copies of the template for this kind of creature.
    void PreloadHUD(int typeIndex, int count) {
        std::vector<Sign*> made;
        for (int i = 0; i < count; ++i)
            if (Sign* each = Spawn(typeIndex)) made.push_back(each);
        for (Sign* each : made) each->Despawn();
    }

    BOOST_DESCRIBE_CLASS(HUDMaker, (Component), (HUDPrefabIDList), (), ())

protected:
    void TakeTemplates(const char* pool) {
        m_SpawnPool = &PoolManager::GetSpawnPool(pool);
        for (const EntityKeyGameObjectValue& each : HUDPrefabIDList) {
            if (!each.go) {
                LogError("{}: the overhead display {} has no template", name(), each.key);
                continue;
            }
            HUDPrefabIDMapping[each.key] = each;
            HUDPools::Register(*m_SpawnPool, each.go->transform(), each.go->name());
        }
        s_Instances.emplace(HUDPrefabIDMapping.empty() ? s_Instances.begin() : s_Instances.end(),
                            static_cast<Maker*>(this));
    }
    virtual Transform& ParentOf(int canvasIndex) = 0;
    void ForEachLinked(auto place) {
        for (size_t i = 0; i < m_UpdatingHUDComponent.size(); ++i)
            if (Sign* each = m_UpdatingHUDComponent[i].get()) Attempt("an overhead display", [&] { place(*each); });
        RemoveDead(m_UpdatingHUDComponent);
    }

    Ref<SpawnPool> m_SpawnPool;
    std::vector<Ref<Sign>> m_UpdatingHUDComponent;

private:
    Sign* Spawn(int index) {
        const EntityKeyGameObjectValue config =
            HUDPrefabIDMapping.try_emplace(index, HUDPrefabIDMapping[1]).first->second;
        if (!config.go)
            throw KeyNotFound(fmt::format(
                "{}: there is no template for the overhead display {}, nor the default template 1", name(), index));
        return HUDPools::Spawn<Sign>(*m_SpawnPool, config.go->transform(), ParentOf(config.canvasIndex));
    }

    static inline std::vector<Ref<Maker>> s_Instances;
    std::map<int, EntityKeyGameObjectValue> HUDPrefabIDMapping;
};

}  // namespace client
