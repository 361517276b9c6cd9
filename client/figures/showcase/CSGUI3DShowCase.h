// A small set of its own, far from the world, whose camera draws models into a window. Its stands follow rectangles of
// the window. While it is on it takes one of four layers, so that four can be seen at once; a fifth stays empty.
//
//     showcase.SetDisplayStand(0, &picture, 0);
//     showcase.LoadDisplayStand(0, "props.ab", "Throne", 3, onLoaded, true);
//
// Windows get theirs from a CSGUI3DShowCaseCreator in their template.
#pragma once

#include "client/figures/showcase/CSGUI3DDisplayStand.h"
#include "engine/content/Template.h"
#include "engine/render/Light.h"

namespace client {

class CSGUI3DShowCase : public Component {
public:
    bool m_syncLoad = true;
    eABLoadPriority m_priority = eABLoadPriority::eNormal;
    std::vector<Ref<CSGUI3DDisplayStand>> m_displayStand;
    bool changeLayer = true;                 // takes a layer of its own
    int usingLayer = -1;                     // -1: none
    bool isNeedEffectLayer = false;          // effects on the next layer, by a camera of their own
    std::vector<int> addLayers;              // seen as well
    bool m_ActiveUISceneActorLight = false;  // kept in templates; nobody reads it
    bool m_CopyLocalRotationFromShowCaseManager = true;
    float m_AnimationForceUpdateTime = 0.1f;  // models begin this far into their animation
    bool controllerUIActorSceneLight = true;  // borrows the figures' light
    LightShadows uiActorSceneLightShadows = LightShadows::None;
    Ref<Camera> m_gui3DCamera, m_eff3DCamera;  // for effects one is made when it is needed

    static bool IsUsableLayer(int layer);

    // None for a number that it doesn't have.
    CSGUI3DDisplayStand* stand(int index) const {
        return size_t(index) < m_displayStand.size() ? m_displayStand[size_t(index)].get() : nullptr;
    }
    void AddDisplayStand(CSGUI3DDisplayStand& stand);
    void SetDisplayStand(int index, RectTransform* target, int depthOffset);
    void LoadDisplayStand(int standID, const std::string& assetBundleName, const std::string& assetName, int id,
                          CSGUI3DDisplayStand::Loaded callback, bool unloadOld);
    void SetStandLocation(int standID, int id, const Vec3& localPositon, const Vec3& localEulerAngles);
    void Apply(SceneObject& newGO);  // onto the first stand's layer
    // Now, and once more when the window has been laid out.
    void SnapAll();

    void SetLightControllerInfo(bool isControllerLight, bool lightState, LightShadows lightShadowsType);
    void CheckControllerUIActorSceneLight(bool state);

    Camera* gui3DCamera() const { return m_gui3DCamera.get(); }
    Camera* eff3DCamera() const { return m_eff3DCamera.get(); }
    int chunkIndex() const { return m_usedChunkIndex; }  // -1 without a manager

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
};

// Brings a window its show case, hides it with the window, and takes it away with it.
class CSGUI3DShowCaseCreator : public Component {
public:
    Strong<Template> m_showCasePrefab;
    std::vector<Ref<RectTransform>> m_target;  // one for each stand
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
