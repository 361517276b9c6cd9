// Decides which of the marked lights cast shadows: all of them or only the latest, optionally after a delay.
#pragma once

#include "client/Common.h"
#include "engine/core/Claimed.h"
#include "engine/core/Transform.h"
#include "engine/render/Light.h"

namespace client {

class MobileShadowLight : public Component {
public:
    // the kind of shadows that the light casts while its shadows are on
    LightShadows m_LightShadows = LightShadows::Soft;
    static std::vector<Ref<MobileShadowLight>>& mobileShadowLight();  // the enabled lights, latest last

    void Cast(bool shadows);
    void Awake() override { Cast(false); }
    void OnEnable() override;
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(MobileShadowLight, (Component), (m_LightShadows), (), ())
};

class MobileShadowMapManager : public Component {
public:
    bool m_EnabledMobileShadowMap = true, m_SingleMode = false;

    static MobileShadowMapManager* Instance() { return s_Instance.get().get(); }  // the manager created last, or null
    void EnableShadowMap(float delay);
    void DisableShadowMap();
    bool singleMode() const { return m_SingleMode; }
    void SetSingleMode(bool single);

    void Awake() override { latest_.Set(s_Instance, this); }
    void OnDestroy() override { latest_.End(); }
    BOOST_DESCRIBE_CLASS(MobileShadowMapManager, (Component),
                         (m_EnabledMobileShadowMap, m_SingleMode, EnableShadowMap, DisableShadowMap, SetSingleMode), (),
                         ())

private:
    friend class MobileShadowLight;
    // Switches the shadows of all lights with a MobileShadowLight on or off. In single mode the latest light always
    // casts shadows, even if shadow maps are disabled.
    void Apply();
    Sequence ApplyAfter(float delay);
    static void CastAll(bool shadows);

    static void OnMobileShadowLightListChanged(MobileShadowLight& light, bool added);
    using Latest = Ref<MobileShadowMapManager>;
    static void OnLatestChanged(const Latest& latest);
    static inline Claimed<Latest> s_Instance{{}, [](const Latest& latest) { OnLatestChanged(latest); }};
    Claim<Latest> latest_;
    SequenceHandle delayed_;
};

// Marks objects for the authors of scenes; has no effect in the game.
class MobileShadowMapBehaviour : public Component {
    BOOST_DESCRIBE_CLASS(MobileShadowMapBehaviour, (Component), (), (), ())
};

// Switches the shadows on when its object is enabled. If m_TriggerDisableMobileShadowMap is set, also switches them off
// when the last such object is disabled.
class EnableMobileShadowMapBehaviour : public Component {
public:
    float m_Delay = 0;
    bool m_TriggerEnableMobileShadowMap = true, m_TriggerDisableMobileShadowMap = false;
    void OnEnable() override;
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(EnableMobileShadowMapBehaviour, (Component),
                         (m_Delay, m_TriggerEnableMobileShadowMap, m_TriggerDisableMobileShadowMap), (), ())
};
class EnableMobileShadowMapBehaviourGroup : public Component {
public:
    struct Item {
        Ref<Transform> target;
        float delay = 0;
        BOOST_DESCRIBE_CLASS(Item, (), (target, delay), (), ())
    };
    std::vector<Item> m_EnableMobileShadowMapBehaviourGroupItemArray;
    void Awake() override;
    BOOST_DESCRIBE_CLASS(EnableMobileShadowMapBehaviourGroup, (Component),
                         (m_EnableMobileShadowMapBehaviourGroupItemArray), (), ())
};

}  // namespace client
