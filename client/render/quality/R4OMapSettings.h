// The root component of a map's objects, "ThisMapOnly". It refers to the map's navigation mesh, lights and
// level-of-detail roots, and applies its fog, ambient light and key light. After the scene has loaded, it sets up the
// scenery components below it, one component per frame.
//
//     co_await settings->AfterSceneLoaded(true);
//     R4OMapSettings::Instance()->ResetFogSettings();
#pragma once

#include "client/frame/log/LocalLog.h"
#include "client/render/terrain/EnvironmentRenderSettings.h"
#include "client/render/terrain/R4OCameraEffect.h"
#include "client/render/terrain/R4ORendererSortingOrderBehavior.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Signal.h"
#include "engine/render/RenderSettings.h"

namespace client {

class R4OMapSettings : public R4ORendererSortingOrderBehavior {
public:
    // Only used by the tools that prepare a map.
    int maxVertexCount = 1200, maxMaterialRefCount = 8;
    bool isAlphaStageScene = false, supportOcclusionCulling = false, m_NeedStaticOcclusionCulling = true;
    Ref<Component> shadowReceiver;
    // On: the key light turns with the camera and always shines towards it. Off: it keeps the direction that it has in
    // the map.
    bool keyLightAlwaysOppositToCamera = true;
    Ref<Transform> navMeshRoot, dynamicLightRoot, animationRoot;
    Strong<EnvironmentRenderSettingProfile> m_EnvironmentRenderSettingProfile;
    bool useEnvironmentRenderSettingProfile = true;
    Ref<R4OCameraEffect> cameraEffectSceneObject;

    static inline Signal<void()> onAfterSceneLoaded;
    static inline bool isGameApplicationRunning = false;

    // Returns the settings of the map that was set up last, or null if that map has been unloaded.
    static R4OMapSettings* Instance() { return s_Instance.get(); }

    // Sets up the scenery. Only the first call has an effect.
    Sequence AfterSceneLoaded(bool isRuntimeScene);
    // Returns the children "lod1" to "lod4" at the indexes 0 to 3; a missing one is null.
    const std::array<Ref<Transform>, 4>& mapLODRoot();

    void ApplyRenderSettings();
    // Restores the fog that SetupRenderSettings remembered, with its distances scaled by the quality tier.
    void ResetFogSettings();
    // Remembers the scene's fog. A value that was remembered before is only replaced if `onExport` is set.
    void SetupRenderSettings(bool onExport);
    Light* keyLight() const { return m_KeyLight.get(); }
    void EnableKeyLight(bool lightEnabled);
    Light* FindKeyLight() const;
    // Sets the camera for which grass and effects are drawn.
    void SetCullingGroupCamera(Camera* camera);
    void LateUpdate() override;
    void ApplyLightmapData(int index);

    // Find an object by its path below the scene's object "LevelDesigner". `FindOrNew...` creates it if it is missing.
    static constexpr const char* LevelDesignerRootName = "LevelDesigner";
    static SceneObject* FindFromLevelDesigner(const std::string& name);
    static SceneObject& FindOrNewLevelDesigner(const std::string& name);

    BOOST_DESCRIBE_CLASS(R4OMapSettings, (R4ORendererSortingOrderBehavior),
                         (maxVertexCount, maxMaterialRefCount, isAlphaStageScene, supportOcclusionCulling,
                          m_NeedStaticOcclusionCulling, shadowReceiver, keyLightAlwaysOppositToCamera, navMeshRoot,
                          dynamicLightRoot, animationRoot, m_EnvironmentRenderSettingProfile,
                          useEnvironmentRenderSettingProfile, cameraEffectSceneObject),
                         (), ())

private:
    struct R4OFogSettings {
        bool fog;
        FogMode fogMode;
        Color fogColor;
        float fogDensity, fogStartDistance, fogEndDistance;
    };
    Sequence R4OSceneLoadedListener_AfterSceneLoaded(bool isRuntimeScene);
    void FinishAfterSceneLoaded(bool isRuntimeScene);
    void TurnKeyLightToCamera();
    void SetupCameraEffect();
    void DebugLog(const std::string& methodName) { m_LocalLog.LogInfo("{}", methodName); }

    static inline Ref<R4OMapSettings> s_Instance;
    Ref<Light> m_KeyLight;
    Ref<Camera> shown_;
    std::optional<std::array<Ref<Transform>, 4>> m_MapLODRoot;
    // By scene name: the fog of the map's own scene, and of the active scene if that is another one.
    std::map<std::string, R4OFogSettings> fogSettings;
    bool m_HasInvokeAfterSceneLoaded = false;
    LocalLog m_LocalLog{"MapManager", LocalLog::PrefixMode::SQBracketSpace};
};

}  // namespace client
