#include "client/actor/ghosts/EffectGhostMotion.h"

#include "engine/core/Lists.h"
#include "engine/core/Time.h"
#include "engine/render/Render.h"
#include "engine/render/SkinnedMeshRenderer.h"

namespace client {

namespace {
const int tintColor = PropertyId("_TintColor"), tailVector = PropertyId("_TailVector"),
          mainTex = PropertyId("_MainTex");
constexpr float tailLength = 2;
}  // namespace

void EffectGhostMotion::Awake() {
    if (!m_GhostMaterial) m_GhostMaterial = MakeAsset<Material>(Shader::Find("Custom/Effects/GhostMotion"));
    m_GhostMaterial->instancing = true;
}

void EffectGhostMotion::Play(GhostMotionMode mode) {
    ghostMotionMode = mode;
    m_FirstUpdate = true;
    m_GhostMotionTargetList.clear();
    m_DrawingGhostMesh.clear();
}

void EffectGhostMotion::OnDisable() {
    Play(ghostMotionMode);
    m_MeshInstanceDrawerBuffer.Cleanup();
}

// Creates an after-image of the model whenever the next one is due, and draws all after-images. The first call only
// stores the start position.
void EffectGhostMotion::Update() {
    if (ghostMotionMode == GhostMotionMode::None) return;
    if (std::exchange(m_FirstUpdate, false)) {
        m_GhostMotionDurationTimePass = sinceLast_ = 0;
        m_LastUpdatePosition = transform().position();
        m_MeshInstanceDrawerBuffer.enabled = true;
        m_MeshInstanceDrawerBuffer.colorPropID = tintColor;
        m_MeshInstanceDrawerBuffer.vectorPropID = tailVector;
        return;
    }
    sinceLast_ += Time::delta();
    if (sinceLast_ > ghostMeshGenerateInterval) {
        sinceLast_ = 0;
        if (CanGenerateGhostMesh()) {
            UpdateAttachmentRenderer();  // the model's parts may have changed since the last image
            GenerateGhostMesh();
        }
    }
    DrawGhosts();
}

void EffectGhostMotion::UpdateAttachmentRenderer() {
    m_GhostMotionTargetList.clear();
    for (AttachmentBehavior* model : sceneObject().GetComponentsInChildren<AttachmentBehavior>())
        if (model->supportGhostMotion() && Contains(includeParts, model->IsRenderBody))
            for (const Ref<Renderer>& each : model->RendererArray)
                if (dynamic_cast<MeshRenderer*>(each.get())) m_GhostMotionTargetList.push_back(each);
}

// Returns whether the model leaves afterimages in this frame. `ghostMotionDuration` counts only such frames. When it
// has passed and the last afterimage has faded, the effect ends.
bool EffectGhostMotion::CanGenerateGhostMesh() {
    using enum GhostMotionMode;
    if (ghostMotionMode == Tail || ghostMotionMode == OnceTail) {
        const Vec3 place = transform().position();
        if (Distance(place, m_LastUpdatePosition) < ghostTailDistance) return false;
        m_LastUpdatePosition = place;
    }
    if (ghostMotionMode == Tail || ghostMotionMode == Loop) return true;
    if (m_GhostMotionDurationTimePass <= ghostMotionDuration) {
        m_GhostMotionDurationTimePass += Time::delta();
        return true;
    }
    if (m_DrawingGhostMesh.empty()) ghostMotionMode = None;
    return false;
}

void EffectGhostMotion::GenerateGhostMesh() {
    const size_t most = m_GhostMotionTargetList.size() * size_t(std::max(0, ghostMaxPerRenderer));
    const Vec3 back = -transform().forward();
    for (const Ref<Renderer>& each : m_GhostMotionTargetList) {
        auto* renderer = dynamic_cast<MeshRenderer*>(each.get());
        if (m_DrawingGhostMesh.size() >= most) return;
        if (!renderer || !renderer->mesh()) continue;
        Ghost ghost;
        ghost.material = m_GhostMaterial->Copy();
        if (const Material* worn = renderer->sharedMaterial())
            ghost.material->SetTexture(mainTex, worn->GetTexture(mainTex));
        ghost.tail = {back.x, back.y, back.z, tailLength};
        ghost.layer = renderer->sceneObject().layer();
        if (auto* skinned = dynamic_cast<SkinnedMeshRenderer*>(renderer)) {
            ghost.isBaked = true;
            ghost.mesh = freeMeshes_.empty() ? MakeAsset<Mesh>() : std::move(freeMeshes_.back());
            if (!freeMeshes_.empty()) freeMeshes_.pop_back();
            skinned->Bake(*ghost.mesh);
            ghost.matrix = Matrix4::TRS(skinned->transform().position(), skinned->transform().rotation(), Vec3::one);
            ghost.material->SetVector(tailVector, ghost.tail);
        } else {
            ghost.mesh = renderer->mesh();
            ghost.matrix = renderer->transform().localToWorld();
        }
        m_DrawingGhostMesh.push_back(std::move(ghost));
    }
}

Color EffectGhostMotion::TintAt(float lifeTime) const {
    const float share = ghostMeshLifeTime > 0 ? lifeTime / ghostMeshLifeTime : 1;
    return ghostColor * (defaultAnimationCurve ? defaultAnimationCurve->Evaluate(share) : 1 - share);
}

void EffectGhostMotion::DrawGhosts() {
    std::erase_if(m_DrawingGhostMesh, [this](Ghost& ghost) {
        ghost.lifeTime += Time::delta();
        const bool over = ghost.lifeTime > ghostMeshLifeTime || !ghost.mesh;
        if (over && ghost.isBaked && ghost.mesh) freeMeshes_.push_back(std::move(ghost.mesh));
        return over;
    });
    for (Ghost& ghost : m_DrawingGhostMesh) {
        const Color tint = TintAt(ghost.lifeTime);
        if (!ghost.isBaked) {
            m_MeshInstanceDrawerBuffer.Push(*ghost.mesh, *ghost.material, ghost.matrix, tint.vec4(), ghost.tail);
            continue;
        }
        ghost.material->SetColor(tintColor, tint);
        Render::DrawMesh(*ghost.mesh, ghost.matrix, *ghost.material, ghost.layer);
    }
    m_MeshInstanceDrawerBuffer.Draw(sceneObject().layer());
}

// ---- GhostFadeOut

void GhostFadeOut::Start() {
    auto* renderer = GetComponent<MeshRenderer>();
    if (!renderer || !renderer->sharedMaterial()) return Destroy(sceneObject());
    material = &renderer->material();
    material->SetColor(tintColor, startColor);
}

void GhostFadeOut::Update() {
    if (!material) return;
    passed_ += Time::delta();
    if (passed_ <= lifeCycle)
        material->SetColor(tintColor, startColor * (1 - passed_ / lifeCycle));
    else if (const auto tell = fadeOutCallback)
        tell(sceneObject());
}

}  // namespace client
