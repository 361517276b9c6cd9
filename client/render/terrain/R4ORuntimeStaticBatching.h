// Merges marked scenery into common meshes after a map has loaded. Also contains the rules by which the map tools
// choose the objects that are worth merging.
#pragma once

#include "client/render/quality/IT4MSceneLoadedListener.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Renderer.h"

namespace client {

// Excludes the renderers on and below its object from the scenery that `ShouldBatching` recommends for merging.
class R4ORuntimeStaticBatchingBehavior : public Component {
public:
    Ref<SceneObject> m_Target;  // has no effect: only the renderers below the component's own object are merged
    int m_MaterialCount = 0;
    bool batchingInMaterialGroup = false;
    SceneObject& target() const { return m_Target ? *m_Target : sceneObject(); }
    void OnAfterSceneLoadedFromGroup(bool isRuntimeScene);
    BOOST_DESCRIBE_CLASS(R4ORuntimeStaticBatchingBehavior, (Component),
                         (m_Target, m_MaterialCount, batchingInMaterialGroup), (), ())
};
// Scenery that a R4ORuntimeStaticBatchingConfigGroup merges after loading.
class R4ORuntimeStaticBatchingConfig : public R4ORuntimeStaticBatchingBehavior {
    BOOST_DESCRIBE_CLASS(R4ORuntimeStaticBatchingConfig, (R4ORuntimeStaticBatchingBehavior), (), (), ())
};

// Merges the scenery of all configs below it, separately or into one mesh.
class R4ORuntimeStaticBatchingConfigGroup : public Component {
public:
    bool m_CombineInOneRoot = false;
    void OnAfterSceneLoaded(bool isRuntimeScene);
    BOOST_DESCRIBE_CLASS(R4ORuntimeStaticBatchingConfigGroup, (Component), (m_CombineInOneRoot), (), ())
};

class R4ORuntimeStaticBatchingBehaviorGroup : public Component, public IT4MSceneLoadedListener {
public:
    std::vector<Ref<SceneObject>> batchingRootGameObjects;
    Ref<SceneObject> m_AutoDetectRoot;  // this and the next line are only used by the tools that prepare a map
    int maxVertexCount = 800, maxMaterialRefCount = 8, m_IgnorLayerMask = 0;
    // true: merges the renderers below each child separately; false: merges them all together
    bool combineInMaterialGroup = true;
    bool m_On = true;

    int loadOrder() const override { return 1000; }
    bool isOn() const override { return m_On; }
    void OnAfterSceneLoaded(bool) override { Combine(); }
    void Combine();
    void Cleanup();

    BOOST_DESCRIBE_CLASS(R4ORuntimeStaticBatchingBehaviorGroup, (Component),
                         (batchingRootGameObjects, m_AutoDetectRoot, maxVertexCount, maxMaterialRefCount,
                          m_IgnorLayerMask, combineInMaterialGroup, m_On, Cleanup),
                         (), ())
};

class R4OSystemBatchingUtils {
public:
    static inline int maxVertexCount = 2000;    // larger meshes aren't merged
    static inline int maxMaterialRefCount = 8;  // only materials that are used more often than this are worth merging

    class IMaterialCounting {
    public:
        virtual void OnMaterialCountBegin() = 0;
        virtual void OnMaterialCount(Material& material, Renderer& renderer, int count, int rendererCount,
                                     std::string& reason) = 0;
        virtual void OnMaterialCountEnd() = 0;

    protected:
        ~IMaterialCounting() = default;
    };

    // Return whether a renderer can be merged, and whether it should be. They may append an explanation to `reason`.
    static bool CanBatching(Renderer& renderer, std::string& reason);
    static bool ShouldBatching(Renderer& renderer, std::string& reason);
    static bool ShouldBatching(const Material& material, Renderer& renderer, int materialRefCount, std::string& reason);
    // whether it is mirrored, which gives wrong lighting with a normal map
    static bool IsNegtiveScale(const Renderer& renderer);
    static void CountMaterial(const Transform& transform, IMaterialCounting& counting);
    // Reports to `counting` how often each material is used below `transform`. The last two arguments permanently
    // replace the limits `maxVertexCount` and `maxMaterialRefCount`.
    static void CountMaterial(const Transform& transform, IMaterialCounting& counting, int maxVertexCount,
                              int maxMaterialRefCount);
};

}  // namespace client
