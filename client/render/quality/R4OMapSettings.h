// The root of a map's own objects, "ThisMapOnly": where its ground, lights and levels of detail are, its fog, its
// ambient light and its key light. After the scene has loaded it sets up the scenery below it, a part a frame.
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
    // For who prepares the map.
    int maxVertexCount = 1200, maxMaterialRefCount = 8;
    bool isAlphaStageScene = false, supportOcclusionCulling = false, m_NeedStaticOcclusionCulling = true;
    Ref<Component> shadowReceiver;
    // Its light comes from where the camera looks to. Off: the sun stays where the map has it.
    bool keyLightAlwaysOppositToCamera = true;
    Ref<Transform> navMeshRoot, dynamicLightRoot, animationRoot;
    Strong<EnvironmentRenderSettingProfile> m_EnvironmentRenderSettingProfile;
    bool useEnvironmentRenderSettingProfile = true;
    Ref<R4OCameraEffect> cameraEffectSceneObject;

    static inline Signal<void()> onAfterSceneLoaded;
    static inline bool isGameApplicationRunning = false;

    // Of the map that was set up last; none once it has gone.
    static R4OMapSettings* Instance() { return s_Instance.get(); }

    // Once; later calls end at once.
    Sequence AfterSceneLoaded(bool isRuntimeScene);
    // The children "lod1" to "lod4", by their places; none where one is missing.
    const std::array<Ref<Transform>, 4>& mapLODRoot();

    void ApplyRenderSettings();
    // With the tier's word on how far one sees.
    void ResetFogSettings();
    // Keeps the scene's fog, and keeps it anew when the scene is being written.
    void SetupRenderSettings(bool onExport);
    Light* keyLight() const { return m_KeyLight.get(); }
    void EnableKeyLight(bool lightEnabled);
    Light* FindKeyLight() const;
    void SetCullingGroupCamera(Camera* camera);
    void ApplyLightmapData(int index);

    // Below the scene's object "LevelDesigner", by path; `OrNew` makes what is missing.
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
    std::optional<std::array<Ref<Transform>, 4>> m_MapLODRoot;
    // By scene: the map's own, and that of a scene which belongs to it and is the active one.
    std::map<std::string, R4OFogSettings> fogSettings;
    bool m_HasInvokeAfterSceneLoaded = false;
    LocalLog m_LocalLog{"MapManager", LocalLog::PrefixMode::SQBracketSpace};
};

}  // namespace client
