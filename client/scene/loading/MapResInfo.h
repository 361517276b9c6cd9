// The description of a map, as a component in its scene: roots of the ground and lights, cameras, triggers and gates,
// child scenes, and the effects of walking on the ground. It sits on the object tagged "MapResInfoNode", which every
// map needs.
#pragma once

#include "client/assets/bundles/AssetRef.h"
#include "client/render/quality/R4OMapSettings.h"
#include "client/scene/groundevents/GroundEffects.h"
#include "client/scene/groundevents/GroundEventConfing.h"
#include "client/scene/live/AreaTriggerManager.h"
#include "engine/content/Template.h"
#include "engine/content/TextAsset.h"
#include "engine/core/Delegate.h"
#include "engine/render/rig/RigStages.h"

namespace client {

enum class ChildSceneOp { eNone = 0, eSetThisMapOnly = 1 };
BOOST_DESCRIBE_ENUM(ChildSceneOp, eNone, eSetThisMapOnly)

struct ChildScene {
    std::string abname, scenename;
    bool isMainScene = false;  // becomes the active scene, which receives new objects
    std::vector<ChildSceneOp> PostLoadOperation;
    BOOST_DESCRIBE_CLASS(ChildScene, (), (abname, scenename, isMainScene, PostLoadOperation), (), ())
};

// The component that describes a map. Its ground events (see GroundEventConfing) are stored either in the component
// itself or in GroundEventConfigAsset.
class MapResInfo : public Component, public GroundEventConfing {
public:
    // above 1: the roots below are replaced by those of the map's R4OMapSettings
    int versionCode = 0;
    Ref<R4OMapSettings> m_R4OMapSettings;
    Ref<SceneObject> _navRoot, _thisMapOnly, _runtimeLightRoot, _selectiveObstacleRoot;
    // the roots of the scenery, one for each level of detail, the lowest level first
    std::vector<Ref<Transform>> SceneLODRoot;

    Ref<VirtualCamera> _sceneVcam;
    std::vector<Ref<VirtualCamera>> virtualCameraArray;
    Ref<TargetGroup> _targetGroup;

    Ref<Component> _trainServerCenter;
    Ref<AreaTriggerManager> _areaTriggerMgr;
    std::vector<ChildScene> m_ChildScenes;
    bool m_DetectgroundWhenStand = false;  // heights come from colliders instead of the tile grid
    static inline std::function<void(bool detects)> tellCreatures = [](bool) {};
    Strong<TextAsset> GroundEventConfigAsset;  // ground events as JSON; replaces those of this component
    Strong<SceneGroundEffectAsset> groundEffectAsset;

    Sequence LoadChildMap();

    // Activates a virtual camera of the map. If it has no targets, it uses those of `globalVirtualCamera`.
    void ActiveVirtualCamera(VirtualCamera* sceneVcam, const VirtualCamera& globalVirtualCamera);
    // Activates the camera with this index in the list and deactivates the others. A negative index deactivates all.
    void ActiveVirtualCamera(int index, const VirtualCamera& globalVirtualCamera);
    void ActiveSceneDefaultVirtualCamera(const VirtualCamera& globalVirtualCamera) {
        ActiveVirtualCamera(_sceneVcam.get(), globalVirtualCamera);
    }
    // Returns whether this is one of the virtual cameras above, which show the map or a place in it.
    bool HasVirtualCamera(const VirtualCamera& camera) const;
    // Adds and removes members of the target group that the map's cameras look at.
    void AdddTarget(Transform* creature, float weight, float radius);
    void RemoveTarget(Transform* creature);

    // Shows all levels of detail up to `index`. Ignores indexes out of range.
    void SetLOD(int index);
    void SetHighestLOD() { SetLOD(int(SceneLODRoot.size()) - 1); }
    void SetLowestLOD() { SetLOD(0); }

    // Loads a bundle's main object below the object at `parentPath`, or below this one if the path is empty. Calls back
    // with null if the bundle can't be loaded or the parent doesn't exist.
    void LoadAsset(const std::string& assetBundleName, const std::string& parentPath,
                   Delegate<void(SceneObject* object)> callback);

    void Awake() override;

    BOOST_DESCRIBE_CLASS(MapResInfo, (Component, GroundEventConfing),
                         (versionCode, m_R4OMapSettings, _navRoot, _thisMapOnly, _runtimeLightRoot,
                          _selectiveObstacleRoot, SceneLODRoot, _sceneVcam, virtualCameraArray, _targetGroup,
                          _trainServerCenter, _areaTriggerMgr, m_ChildScenes, m_DetectgroundWhenStand,
                          GroundEventConfigAsset, groundEffectAsset, SetLOD, SetHighestLOD, SetLowestLOD),
                         (), ())

private:
    void ReadGroundEvents();
    void TakeRootsFromSettings();
    void HideInterfaceFromLight();
    void TakeThisMapOnly(const std::string& childScene);
};

}  // namespace client
