// The canvas of everything that stands over heads: names, bars, bubbles. It takes the right template's copy from its
// pool, moves all of them late in each frame, and lets the nearer ones cover the others.
//
//     IHUDComponent* sign = HUDCanvas::LinkHUDTarget(wolf, TYPE_MONSTER);     // none while there is no canvas
//     HUDCanvas::UnLinkActor(*sign);
#pragma once

#include "client/hud/overhead/HUDComponent.h"
#include "engine/core/Claimed.h"

namespace client {

class SpawnPool;

class HUDCanvas : public Component {
public:
    struct EntityKeyGameObjectValue {
        int key = 0;
        Ref<SceneObject> go;
        int canvasIndex = -1;  // of m_HUDSubCanvas; below 0: this one
        BOOST_DESCRIBE_CLASS(EntityKeyGameObjectValue, (), (key, go, canvasIndex), (), ())
    };
    int uiCameraIndex = 0;
    std::vector<Ref<Transform>> m_HUDSubCanvas;
    std::vector<EntityKeyGameObjectValue> HUDPrefabIDList;  // number 1 serves for those that are missing

    static HUDCanvas* Instance();  // the latest that has templates
    static HUDComponent* LinkHUDTarget(IHUDComponentTarget& target, int index);
    static void UnLinkActor(HUDComponent& comp);
    // Makes so many ahead.
    void PreloadHUD(int typeIndex, int count);
    // Nothing is drawn; the links stay.
    void Pause(Claim<bool>& claim);  // while it lasts

    void Awake() override;
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(HUDCanvas, (Component), (uiCameraIndex, m_HUDSubCanvas, HUDPrefabIDList), (), ())

private:
    struct HUDPrefabConfig {
        Ref<Transform> prefab;
        int canvasIndex = -1;
    };
    struct ZSort {
        float distance = 0;  // to the camera, squared
        int index = 0;
        HUDComponent* sign;
    };
    HUDComponent* Spawn(int index);
    const HUDPrefabConfig& ConfigOf(int index);
    void Sort();

    static inline std::vector<Ref<HUDCanvas>> s_Instances;
    std::map<int, HUDPrefabConfig> HUDPrefabIDMapping;
    Ref<SpawnPool> m_SpawnPool;
    std::vector<Ref<HUDComponent>> m_UpdatingHUDComponent;
    std::vector<ZSort> m_ZSort;  // of those placed in this frame, while they are sorted
    std::vector<Transform*> m_Sorted;
    float m_ZSortTimePass = 0;
};

}  // namespace client
