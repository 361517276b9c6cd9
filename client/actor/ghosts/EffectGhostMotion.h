// After-images of a fast-moving creature: tinted copies of its model that fade out.
//
//     EffectGhostMotion& ghosts = creature.sceneObject().GetOrAddComponent<EffectGhostMotion>();
//     ghosts.ghostTailDistance = 0.6f;
//     ghosts.Play(GhostMotionMode::Tail);                  // creates an image every 0.6 metres
//     ghosts.ghostMaxPerRenderer = 0;                      // stops creating images; existing ones fade out
#pragma once

#include "client/actor/slots/AttachmentBehavior.h"
#include "client/render/MeshInstanceDrawer.h"
#include "engine/math/Curve.h"

namespace client {

// Once and OnceTail end after a while, Loop and Tail don't. The modes with Tail create images only while the creature
// moves.
enum class GhostMotionMode { None = 0, Once = 1, Tail = 2, OnceTail = 3, Loop = 4 };
BOOST_DESCRIBE_ENUM(GhostMotionMode, None, Once, Tail, OnceTail, Loop)

class EffectGhostMotion : public Component {
public:
    // opacity of an image over its lifetime; not set: decreases evenly
    static inline std::optional<AnimationCurve> defaultAnimationCurve;

    GhostMotionMode ghostMotionMode = GhostMotionMode::None;
    int ghostMaxPerRenderer = 8;
    float ghostTailDistance = 0.5f;          // metres between two images
    float ghostMeshGenerateInterval = 0.1f;  // seconds between two images
    float ghostMeshLifeTime = 1, ghostMotionDuration = 1;
    Color ghostColor = Color::white;
    Strong<Material> m_GhostMaterial;
    std::vector<eRenderBody> includeParts = {eRenderBody::eBody};

    void Play(GhostMotionMode mode);
    size_t ghostCount() const { return m_DrawingGhostMesh.size(); }

    void Awake() override;
    void Update() override;
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(EffectGhostMotion, (Component),
                         (ghostMotionMode, ghostMaxPerRenderer, ghostTailDistance, ghostMeshGenerateInterval,
                          ghostMeshLifeTime, ghostMotionDuration, ghostColor, m_GhostMaterial, includeParts),
                         (), ())

private:
    struct Ghost {
        Strong<Mesh> mesh;  // a private copy if `isBaked`, otherwise the model's mesh
        Strong<Material> material;
        bool isBaked = false;
        Matrix4 matrix;
        Vec4 tail;
        int layer = 0;
        float lifeTime = 0;
    };
    void UpdateAttachmentRenderer();
    bool CanGenerateGhostMesh();
    void GenerateGhostMesh();
    void DrawGhosts();
    Color TintAt(float lifeTime) const;

    std::vector<Ref<Renderer>> m_GhostMotionTargetList;
    std::vector<Ghost> m_DrawingGhostMesh;  // oldest first
    std::vector<Strong<Mesh>> freeMeshes_;  // unused meshes for baking
    MeshInstanceDrawerBuffer m_MeshInstanceDrawerBuffer{64};
    Vec3 m_LastUpdatePosition;
    float m_GhostMotionDurationTimePass = 0, sinceLast_ = 0;
    bool m_FirstUpdate = true;
};

// Fades one mesh out and then calls the callback.
class GhostFadeOut : public Component {
public:
    float lifeCycle = 2;
    Color startColor = Color::white;
    std::function<void(SceneObject&)> fadeOutCallback;
    void Start() override;
    void Update() override;
    BOOST_DESCRIBE_CLASS(GhostFadeOut, (Component), (lifeCycle, startColor), (), ())

private:
    Strong<Material> material;
    float passed_ = 0;
};

}  // namespace client
