// Applies the rules for overhead displays. Code that changes something the rules depend on marks the entity, or all of
// them; the rules are applied once, late in the frame.
//
//     HUDCanvasConditionConfig::Mark(wolf);
//     HUDCanvasConditionConfig::MarkAll();
#pragma once

#include "client/entity/hudrules/HUDConditionAsset.h"
#include "engine/core/Component.h"

namespace client {

class HUDCanvasConditionConfig : public Component {
public:
    using Group = std::vector<Strong<HUDConditionAsset>>;  // one per kind of entity

    Group HUDConditionGroupConfig, HUDConditionGroupConfig_3D;
    bool useHUDConditionGroupConfig_3D = false;  // true: uses the 3D rules, for displays placed in the scene
    // How many seconds bars and names stay, and how long they fade out.
    float HPDisplayTime = 1.5f, NameDisplayTime = 1.5f, FadeOutTime = 0.5f;

    static HUDCanvasConditionConfig* Instance() { return s_Instance.get(); }
    static void Mark(const Creature& so) {
        if (s_Instance) s_Instance->RefreshHUDCondition(so);
    }
    static void MarkAll() {
        if (s_Instance) s_Instance->RefreshHUDCondition();
    }
    void RefreshHUDCondition();
    void RefreshHUDCondition(const Creature& so);

    void EnableHUDNameCondition(int entityType, const HUDConditionSwitches::Switches& switchs);
    void EnableHUDHpbarCondition(int entityType, const HUDConditionSwitches::Switches& switchs);
    void ResetHUDCondition();

    void Awake() override;
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(HUDCanvasConditionConfig, (Component),
                         (HUDConditionGroupConfig, HUDConditionGroupConfig_3D, useHUDConditionGroupConfig_3D,
                          HPDisplayTime, NameDisplayTime, FadeOutTime),
                         (), ())

private:
    HUDConditionAsset* Find(int entityType) const;
    void Apply(Creature& so);

    static inline Ref<HUDCanvasConditionConfig> s_Instance;
    std::vector<int64_t> m_DirtyEntityHandles;
    // Whether to apply the rules to all entities. True at first, since some may be older than this component.
    bool m_AllEntityDirty = true;
};

}  // namespace client
