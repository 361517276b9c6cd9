/*
 * Passes scenery to StaticBatching::Combine and holds the tests for what is worth merging. The
 * components at the top choose only the scope: their own object, each child, or a list collected
 * from several configs. The tests in R4OSystemBatchingUtils build on each other, from what can be
 * merged at all, through exclusions by component and layer, to limits on vertices and material
 * use. CountMaterial supplies the use counts for the last test through a listener. The limits are
 * static and so shared by all callers.
 */
#include "client/render/terrain/R4ORuntimeStaticBatching.h"

#include "client/render/R4OSystem.h"
#include "client/render/terrain/R4OMapOptimizationOption.h"
#include "client/render/water/R4OGlassPlane.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/render/StaticBatching.h"
#include "engine/render/effects/ParticleSystem.h"

namespace client {

void R4ORuntimeStaticBatchingBehavior::OnAfterSceneLoadedFromGroup(bool) {
    StaticBatching::Combine(sceneObject());
}

void R4ORuntimeStaticBatchingConfigGroup::OnAfterSceneLoaded(bool isRuntimeScene) {
    // Stays empty unless m_CombineInOneRoot is set, so the call after the loop is skipped when
    // each config has merged its own scenery.
    std::vector<SceneObject*> all;
    for (auto* config : sceneObject().GetComponentsInChildren<R4ORuntimeStaticBatchingConfig>()) {
        if (!m_CombineInOneRoot)
            config->OnAfterSceneLoadedFromGroup(isRuntimeScene);
        else
            for (Renderer* renderer : config->sceneObject().GetComponentsInChildren<Renderer>())
                all.push_back(&renderer->sceneObject());
    }
    if (!all.empty()) StaticBatching::Combine(all, sceneObject());
}

void R4ORuntimeStaticBatchingBehaviorGroup::Combine() {
    if (!combineInMaterialGroup) return StaticBatching::Combine(sceneObject());
    // Here only the children are passed on, one call each, so renderers below different children
    // never end up in the same call.
    for (Transform* child : transform().children()) StaticBatching::Combine(child->sceneObject());
}

void R4ORuntimeStaticBatchingBehaviorGroup::Cleanup() {
    for (auto* each : sceneObject().GetComponentsInChildren<R4ORuntimeStaticBatchingBehavior>())
        DestroyImmediate(*each);
    // The exchange empties the member before the first object is destroyed. A second call
    // therefore finds no roots, and the loop runs over a list that nothing else can change. Empty
    // references are skipped.
    for (const Ref<SceneObject>& root : std::exchange(batchingRootGameObjects, {}))
        if (root) DestroyImmediate(*root);
}

// ---- which renderers can and should be merged

static bool IsUpright(const Renderer& renderer) {
    // All three axes must be above zero. A scale of exactly 0 isn't upright, although
    // IsNegtiveScale doesn't count it as negative either.
    const Vec3 scale = renderer.transform().lossyScale();
    return scale.x > 0 && scale.y > 0 && scale.z > 0;
}

// Without a material that has one of the two normal map properties the answer is false, whatever
// the scale. Otherwise one negative axis is enough, so (-1, -1, 1) counts as well.
bool R4OSystemBatchingUtils::IsNegtiveScale(const Renderer& renderer) {
    const Material* material = renderer.sharedMaterial();
    if (!material || !(material->HasProperty("_NormalTex") || material->HasProperty("_BumpMap"))) return false;
    const Vec3 scale = renderer.transform().lossyScale();
    return scale.x < 0 || scale.y < 0 || scale.z < 0;
}

// A text in `reason` doesn't mean a refusal: a mesh with two or more submeshes gets a line and is
// still accepted. A renderer with exactly one material is accepted without a line. One with no
// material or several depends on the number of submeshes.
bool R4OSystemBatchingUtils::CanBatching(Renderer& renderer, std::string& reason) {
    auto say = [&](const char* what) { reason += renderer.name() + what + "\n"; };
    if (dynamic_cast<SkinnedMeshRenderer*>(&renderer)) return say(" is SkinnedMeshRenderer"), false;
    if (dynamic_cast<ParticleSystem*>(&renderer)) return say(" is ParticleSystemRenderer"), false;
    if (renderer.sharedMaterials().size() == 1) return true;
    const auto* shape = dynamic_cast<MeshRenderer*>(&renderer);
    const bool hasParts = shape && shape->mesh() && shape->mesh()->subMeshCount() >= 2;
    say(hasParts ? " 有多个Mesh" : " 有多个材质");
    return hasParts;
}

bool R4OSystemBatchingUtils::ShouldBatching(Renderer& renderer, std::string& reason) {
    const SceneObject& object = renderer.sceneObject();
    const auto* option = object.GetComponentInParent<R4OMapOptimizationOption>(true);
    // CanBatching comes first so that it can write its explanation. The exclusions after it return
    // false without adding one.
    return CanBatching(renderer, reason) && !object.GetComponentInParent<R4ORuntimeStaticBatchingBehavior>(true) &&
           !(option && option->disableAutoStaticBatching) &&
           !object.GetComponentInParent<R4ORuntimeStaticBatchingBehaviorGroup>(true) &&
           !object.GetComponent<R4OGlassPlane>() && object.layer() != R4OGlobals::vegetationLayer &&
           object.layer() != R4OGlobals::terrainLayer && !IsNegtiveScale(renderer);
}

bool R4OSystemBatchingUtils::ShouldBatching(const Material& material, Renderer& renderer, int materialRefCount,
                                            std::string& reason) {
    // Instanced materials on upright renderers are refused before anything is written to `reason`.
    // CountMaterial leaves out the same combination, so the two conditions must stay alike.
    if ((material.instancing && IsUpright(renderer)) || !ShouldBatching(renderer, reason)) return false;
    if (materialRefCount == 1) reason += renderer.name() + " 全场景只有唯一一个材质\n";
    const auto* shape = dynamic_cast<MeshRenderer*>(&renderer);
    if (shape && shape->mesh() && shape->mesh()->vertexCount() > maxVertexCount) return false;
    // Both limits are exclusive: with 2000 and 8, a mesh of 2000 vertices passes and one of 2001
    // doesn't, and a material needs at least nine uses.
    return materialRefCount > maxMaterialRefCount;
}

void R4OSystemBatchingUtils::CountMaterial(const Transform& transform, IMaterialCounting& counting) {
    counting.OnMaterialCountBegin();
    const std::vector<Renderer*> renderers = transform.sceneObject().GetComponentsInChildren<Renderer>();
    std::unordered_map<const Material*, int> counts;
    // The counting needs a pass of its own, because each report in the second loop carries the
    // final total. Uses are counted by slot: a renderer that has the same material in two slots
    // adds two and is reported twice.
    for (Renderer* renderer : renderers)
        for (const Strong<Material>& material : renderer->sharedMaterials())
            if (material && !(material->instancing && IsUpright(*renderer))) ++counts[material.get()];
    for (Renderer* renderer : renderers)
        for (const Strong<Material>& material : renderer->sharedMaterials()) {
            std::string reason;
            // Uses that the first loop left out are reported too. If a material has no other uses,
            // its count is 0.
            if (material)
                counting.OnMaterialCount(*material, *renderer, counts[material.get()], int(renderers.size()), reason);
        }
    counting.OnMaterialCountEnd();
}

void R4OSystemBatchingUtils::CountMaterial(const Transform& transform, IMaterialCounting& counting, int vertices,
                                           int references) {
    // Must be set before the counting starts, so that a listener that calls ShouldBatching during
    // a report already gets the new limits.
    maxVertexCount = vertices;
    maxMaterialRefCount = references;
    CountMaterial(transform, counting);
}

}  // namespace client
