// A small 3D stage far away from the world, whose camera renders models into a UI window. Its stands are aligned with
// rectangles of the window. While enabled it occupies one of four render layers, so at most four showcases are visible
// at a time; a fifth one shows nothing.
//
//     showcase.SetDisplayStand(0, &picture, 0);
//     showcase.LoadDisplayStand(0, "props.ab", "Throne", 3, onLoaded, true);
//
// Windows create their showcase with a CSGUI3DShowCaseCreator in their template.
#pragma once

#include "client/figures/showcase/CSGUI3DDisplayStand.h"
#include "client/ui/display/OnlyWhileShown.h"
#include "engine/content/Template.h"
#include "engine/render/Light.h"

namespace client {

class CSGUI3DShowCase : public Component {
public:
    bool m_syncLoad = true;
    eABLoadPriority m_priority = eABLoadPriority::eNormal;
    std::vector<Ref<CSGUI3DDisplayStand>> m_displayStand;
    bool changeLayer = true;                 // occupies a render layer of its own
    int usingLayer = -1;                     // the render layer that it occupies; -1 if it has none
    bool isNeedEffectLayer = false;          // renders effects with a second camera, on the layer `usingLayer` + 1
    std::vector<int> addLayers;              // additional layers that the camera renders
    bool m_ActiveUISceneActorLight = false;  // has no effect; exists in templates
    bool m_CopyLocalRotationFromShowCaseManager = true;
    float m_AnimationForceUpdateTime = 0.1f;  // seconds by which a new model's animation is advanced
    // switches on the light of the character previews while the showcase is enabled
    bool controllerUIActorSceneLight = true;
    LightShadows uiActorSceneLightShadows = LightShadows::None;
    Ref<Camera> m_gui3DCamera, m_eff3DCamera;  // m_eff3DCamera is created when needed

    static bool IsUsableLayer(int layer);

    // Returns the stand with this index, or null if the index is out of range.
    CSGUI3DDisplayStand* stand(int index) const {
        return size_t(index) < m_displayStand.size() ? m_displayStand[size_t(index)].get() : nullptr;
    }
    void AddDisplayStand(CSGUI3DDisplayStand& stand);
    void SetDisplayStand(int index, RectTransform* target, int depthOffset);
    void LoadDisplayStand(int standID, const std::string& assetBundleName, const std::string& assetName, int id,
                          CSGUI3DDisplayStand::Loaded callback, bool unloadOld);
    void SetStandLocation(int standID, int id, const Vec3& localPositon, const Vec3& localEulerAngles);
    void Apply(SceneObject& newGO);  // moves the object to the layer of the first stand
    // Aligns the stands now, and again when the window's layout is final.
    void SnapAll();

    void SetLightControllerInfo(bool isControllerLight, bool lightState, LightShadows lightShadowsType);
    void CheckControllerUIActorSceneLight(bool state);

    Camera* gui3DCamera() const { return m_gui3DCamera.get(); }
    Camera* eff3DCamera() const { return m_eff3DCamera.get(); }
    // index of the position that CSGUI3DShowCaseManager has assigned; -1 without a manager
    int chunkIndex() const { return m_usedChunkIndex; }

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(CSGUI3DShowCase, (Component),
                         (m_syncLoad, m_priority, m_displayStand, changeLayer, isNeedEffectLayer, addLayers,
                          m_ActiveUISceneActorLight, m_CopyLocalRotationFromShowCaseManager, m_AnimationForceUpdateTime,
                          controllerUIActorSceneLight, uiActorSceneLightShadows, m_gui3DCamera, m_eff3DCamera),
                         (), ())

private:
    void SetObjectLayer();
    void ReleaseObjectLayer();
    void SetCameraCullingMask();
    void ResetCameraCullingMask();
    void MakeEffectCamera();
    void SetStandLayer(CSGUI3DDisplayStand& stand) const;
    Sequence SnapLater();

    static inline std::set<int> s_using_layers;
    int m_usedChunkIndex = -1;
    bool snapsOnceShown_ = false;  // the stands were aligned while the window was hidden, perhaps far from its place
};

// Creates the showcase of a UI window, shows and hides it together with the window, and destroys it.
class CSGUI3DShowCaseCreator : public Component, public OnlyWhileShown {
public:
    Strong<Template> m_showCasePrefab;
    // rectangles of the window with which the stands are aligned, one for each stand
    std::vector<Ref<RectTransform>> m_target;
    int m_depthOffset = 0;

    CSGUI3DShowCase* showcase() const { return m_showcase.get(); }
    void Awake() override;
    void OnEnable() override { SetShown(true); }
    void OnDisable() override { SetShown(false); }
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(CSGUI3DShowCaseCreator, (Component), (m_showCasePrefab, m_target, m_depthOffset), (), ())

private:
    void SetShown(bool shown) {
        if (m_showcaseGameObject) m_showcaseGameObject->SetActive(shown);
    }
    Ref<SceneObject> m_showcaseGameObject;
    Ref<CSGUI3DShowCase> m_showcase;
};

}  // namespace client
