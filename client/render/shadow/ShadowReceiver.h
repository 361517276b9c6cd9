// Ground that shows projected shadows: meshes on top of the visible ground, disabled while there are no shadows.
// `ProjectShadowMapSceneConfig` defines the direction of a map's sun.
#pragma once

#include "client/Common.h"
#include "engine/core/Claimed.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Renderer.h"

namespace client {

class ShadowReceiver : public Component {
public:
    class IShadowReceiverManager {
    public:
        virtual int shadowReceiveLayer() const = 0;
        virtual int invisibleLayer() const = 0;
        virtual void AddReceiver(ShadowReceiver& receiver) = 0;
        virtual void RemoveReceiver(ShadowReceiver& receiver) = 0;

    protected:
        ~IShadowReceiverManager() = default;
    };
    std::string sortingLayerName = "FakeShadow";

    // switches the receivers on and off; if null, they stay as they are in the scene
    static inline Ref<IShadowReceiverManager> shadowReceiverManager;

    void EnableShadow(Material* material);
    void DisableShadow();

    void Awake() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(ShadowReceiver, (Component), (sortingLayerName), (), ())

private:
    std::vector<Ref<MeshRenderer>> m_MeshRendererArray;
};

class ProjectShadowMapSceneConfig : public Component {
public:
    class IProjectiveShadowMapManager {
    public:
        virtual void SetSceneConfig(ProjectShadowMapSceneConfig& config) = 0;

    protected:
        ~IProjectiveShadowMapManager() = default;
    };
    // true: the sun's rotation is m_DefaultEulerRotation; false: it is the rotation of this object
    bool m_UseDefaultEulerRotation = true;
    Vec3 m_DefaultEulerRotation{130, 0, 0};

    Claim<Vec3> sun;  // the direction of the shadows, claimed while this component exists

    static inline Ref<IProjectiveShadowMapManager> projectiveShadowMapManager;

    void Start() override;

    BOOST_DESCRIBE_CLASS(ProjectShadowMapSceneConfig, (Component), (m_UseDefaultEulerRotation, m_DefaultEulerRotation),
                         (), ())
};

}  // namespace client
