// The position of a model or prop in a showcase: in front of the showcase's camera, aligned with a rectangle of the UI
// window.
//
//     stand.SetTarget(&picture, 0);                                    // aligned with that rectangle
//     stand.LoadGameObject("props.ab", "Throne", 3, onLoaded);         // slot 3; replaces the slot's previous prop
//     stand.SetStandLocation(3, {-200, -200, -180}, {0, 30, 0});       // props aren't aligned automatically
//     stand.PlayEffect(12, {0, 1, 0});
#pragma once

#include "client/assets/loaders/AssetRefLoader.h"
#include "engine/render/Camera.h"
#include "engine/ui/RectTransform.h"

namespace client {

class CSGUI3DDisplayStand : public AssetMultiGameObjectRefLoaderBrisk {
public:
    Ref<RectTransform> m_gui2DRoot;
    int m_depthOffset = 0;  // has no effect; set by windows
    Ref<Transform> m_modelRoot;
    float distanceZ = 20;        // metres from the camera
    bool useWorldScale = false;  // models keep their world size, whatever the scale of the stand
    bool snapToTargetPerFrame = false;
    // parent of the effects; not a child of the stand, so that they stay in place when the stand moves
    Ref<Transform> effectRoot;

    void Initialize(Camera* camera) { m_gui3DCamera = camera; }
    void SetTarget(RectTransform* target, int depthOffset);
    void SnapToTarget();
    Camera* gui3DCamera() const { return m_gui3DCamera.get(); }
    Transform& modelRoot() const { return m_modelRoot ? *m_modelRoot : transform(); }

    using Loaded = std::function<void(int id, SceneObject& loaded)>;
    virtual void LoadGameObject(const std::string& assetbundleName, const std::string& assetName, int id,
                                Loaded callback, AssetLoadOptions options = {});
    SceneObject& CreateStandGameObjectParent(int id);
    void SetStandLocation(int id, const Vec3& localPosition, const Vec3& localEulerAngles);
    virtual void DestroyAllLoaded();

    // Moves the models, props and effects to a render layer. -1 hides them all: the camera then draws nothing.
    virtual void SetLayer(int layer);
    int usingLayer() const { return m_usingLayer; }
    virtual void SetIsNeedEffectLayer(bool flag) { m_isNeedEffectLayer = flag; }
    // Apply moves a new object to the stand's layer; Revert restores the object's own layer.
    virtual void Apply(SceneObject& newGO);
    virtual void Revert(SceneObject& newGO) {}
    virtual void RevertAll();

    int PlayEffect(int effectID, const Vec3& offset);  // returns -1 if the effect can't be played
    void PlayEffect(const std::vector<int>& effectIDs);
    void SetEffectRootLocation(const Vec3& localPostion, const Vec3& localAngle);
    void RemoveRootEffect(int handle);
    void RemoveRootEffect();

    void Awake() override;
    void LateUpdate() override {
        if (snapToTargetPerFrame) SnapToTarget();
    }
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(CSGUI3DDisplayStand, (AssetMultiGameObjectRefLoaderBrisk),
                         (m_gui2DRoot, m_depthOffset, m_modelRoot, distanceZ, useWorldScale, snapToTargetPerFrame,
                          effectRoot),
                         (), ())

protected:
    int m_usingLayer = 0;

private:
    void OnLoadGameObject(int id, Template* loaded, const Loaded& callback);
    void SetAllRendererGroupBehaviourValue();

    Ref<Camera> m_gui3DCamera;
    std::map<int, Ref<SceneObject>> m_loadedGameObject;  // by slot: the object below which the slot's prop is placed
    bool m_isNeedEffectLayer = false;
    int m_effLayer = 0;
    std::vector<int> m_RootEffectHandles;
};

// A stand for objects that later return to their own render layers. The camera only draws the stand's layer.
class CSGUI3DLayeredDisplayStand : public CSGUI3DDisplayStand {
public:
    void Apply(SceneObject& newGO) override;
    void Revert(SceneObject& newGO) override;
    BOOST_DESCRIBE_CLASS(CSGUI3DLayeredDisplayStand, (CSGUI3DDisplayStand), (), (), ())
};

}  // namespace client
