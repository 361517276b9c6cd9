// What a map scene says about itself: where its ground and lights are, its cameras, its triggers and gates, the scenes
// that belong to it, and what its ground does to those who walk on it. It lies on the object with the tag
// "MapResInfoNode", without which a scene is no map.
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
    bool isMainScene = false;  // new objects go there
    std::vector<ChildSceneOp> PostLoadOperation;
    BOOST_DESCRIBE_CLASS(ChildScene, (), (abname, scenename, isMainScene, PostLoadOperation), (), ())
};

// What its ground brings about is part of it, or lies in a text of its own.
class MapResInfo : public Component, public GroundEventConfing {
public:
    // From version 2 on the map's settings say where its roots are.
    int versionCode = 0;
    Ref<R4OMapSettings> m_R4OMapSettings;
    Ref<SceneObject> _navRoot, _thisMapOnly, _runtimeLightRoot, _selectiveObstacleRoot;
    std::vector<Ref<Transform>> SceneLODRoot;  // lowest first

    Ref<VirtualCamera> _sceneVcam;
    std::vector<Ref<VirtualCamera>> virtualCameraArray;
    Ref<TargetGroup> _targetGroup;

    Ref<Component> _trainServerCenter;
    Ref<AreaTriggerManager> _areaTriggerMgr;
    std::vector<ChildScene> m_ChildScenes;
    bool m_DetectgroundWhenStand = false;  // heights come from colliders, not from the grid
    static inline std::function<void(bool detects)> tellCreatures = [](bool) {};
    Strong<TextAsset> GroundEventConfigAsset;  // its ground events as JSON, in place of those here
    Strong<SceneGroundEffectAsset> groundEffectAsset;

    Sequence LoadChildMap();

    // Switches a camera of the map on. Whom it should follow and look at, unless it knows, the map camera's own knows.
    void ActiveVirtualCamera(VirtualCamera* sceneVcam, const VirtualCamera& globalVirtualCamera);
    // By its place in the list; the others go off, all of them for a negative one.
    void ActiveVirtualCamera(int index, const VirtualCamera& globalVirtualCamera);
    void ActiveSceneDefaultVirtualCamera(const VirtualCamera& globalVirtualCamera) {
        ActiveVirtualCamera(_sceneVcam.get(), globalVirtualCamera);
    }
    // Whom the map's cameras look at together.
    void AdddTarget(Transform* creature, float weight, float radius);
    void RemoveTarget(Transform* creature);

    // Shows the levels of detail up to this one; unknown ones change nothing.
    void SetLOD(int index);
    void SetHighestLOD() { SetLOD(int(SceneLODRoot.size()) - 1); }
    void SetLowestLOD() { SetLOD(0); }

    // A bundle's main object below an object that is named by its path, or below this one. None when there is neither.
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
