// Makes and moves the signs that stand in the scene, for entities whose record asks for them.
//
//     IHUDComponent* sign = HUD3DComponentManager::LinkActor(golem, TYPE_MONSTER);     // none without a manager
//
// It also finds out which of their buttons a tap meets.
#pragma once

#include "client/hud/world/HUD3DComponent.h"
#include "client/hud/world/HUD3DComponent2DTitle.h"
#include "engine/math/Curve.h"

namespace client {

class SpawnPool;

class HUD3DComponentManager : public Component {
public:
    struct EntityKeyGameObjectValue {
        int key = 0;
        Ref<SceneObject> go;
        int canvasIndex = -1;  // below 0: signs stand below the manager, else where their pool has them
        BOOST_DESCRIBE_CLASS(EntityKeyGameObjectValue, (), (key, go, canvasIndex), (), ())
    };
    Strong<HUD3DComponent2DTitleAsset> m_HUD3DComponent2DTitleAsset;
    std::vector<EntityKeyGameObjectValue> HUDPrefabIDList;  // number 1 serves for those that are missing
    AnimationCurve m_DistanceAlphaCurve;                    // over metres
    AnimationCurve scaleForFovCurve;                        // over degrees

    static HUD3DComponentManager* Instance();  // the latest that has templates
    static HUD3DComponent* LinkActor(IHUDComponentTarget& target, int index);
    static HUD3DComponent* LinkHUDTarget(IHUDComponentTarget& target, int index);  // one that borrows template 0
    static void UnLinkActor(HUD3DComponent& comp);
    void PreloadHUD(int typeIndex, int count);
    void Pause() { sceneObject().SetActive(false); }
    void Resume() { sceneObject().SetActive(true); }

    const AnimationCurve& distanceAlphaCurve() const { return m_DistanceAlphaCurve; }
    float hudMaxScale() const { return m_HUDMaxScale; }

    void Awake() override;
    void Update() override;
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(HUD3DComponentManager, (Component),
                         (m_HUD3DComponent2DTitleAsset, HUDPrefabIDList, m_DistanceAlphaCurve, scaleForFovCurve), (),
                         ())

private:
    struct HUDPrefabConfig {
        Ref<Transform> prefab;
        int canvasIndex = -1;
    };
    HUD3DComponent* Spawn(int index);

    static inline std::vector<Ref<HUD3DComponentManager>> s_Instances;
    std::map<int, HUDPrefabConfig> HUDPrefabIDMapping;
    Ref<SpawnPool> m_SpawnPool;
    std::vector<Ref<HUD3DComponent>> m_UpdatingHUDComponent;
    float m_HUDMaxScale = 1;
};

}  // namespace client
