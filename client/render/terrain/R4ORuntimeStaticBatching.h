// Marked scenery becomes common meshes once its map has loaded; and the rules by which those who prepare a map choose
// what is worth it.
#pragma once

#include "client/render/quality/IT4MSceneLoadedListener.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Renderer.h"

namespace client {

// Merged on its own.
class R4ORuntimeStaticBatchingBehavior : public Component {
public:
    Ref<SceneObject> m_Target;  // else its own object
    int m_MaterialCount = 0;
    bool batchingInMaterialGroup = false;
    SceneObject& target() const { return m_Target ? *m_Target : sceneObject(); }
    void OnAfterSceneLoadedFromGroup(bool isRuntimeScene);
    BOOST_DESCRIBE_CLASS(R4ORuntimeStaticBatchingBehavior, (Component),
                         (m_Target, m_MaterialCount, batchingInMaterialGroup), (), ())
};
class R4ORuntimeStaticBatchingConfig : public R4ORuntimeStaticBatchingBehavior {
    BOOST_DESCRIBE_CLASS(R4ORuntimeStaticBatchingConfig, (R4ORuntimeStaticBatchingBehavior), (), (), ())
};

// Merges all configs below it: each by itself, or all into one.
class R4ORuntimeStaticBatchingConfigGroup : public Component {
public:
    bool m_CombineInOneRoot = false;
    void OnAfterSceneLoaded(bool isRuntimeScene);
    BOOST_DESCRIBE_CLASS(R4ORuntimeStaticBatchingConfigGroup, (Component), (m_CombineInOneRoot), (), ())
};

class R4ORuntimeStaticBatchingBehaviorGroup : public Component, public IT4MSceneLoadedListener {
public:
    std::vector<Ref<SceneObject>> batchingRootGameObjects;
    Ref<SceneObject> m_AutoDetectRoot;  // this and the next line are for who prepares the map
    int maxVertexCount = 800, maxMaterialRefCount = 8, m_IgnorLayerMask = 0;
    bool combineInMaterialGroup = true;  // each child by itself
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
    static inline int maxVertexCount = 2000;    // larger meshes stay alone
    static inline int maxMaterialRefCount = 8;  // a material must be used more often than this

    class IMaterialCounting {
    public:
        virtual void OnMaterialCountBegin() = 0;
        virtual void OnMaterialCount(Material& material, Renderer& renderer, int count, int rendererCount,
                                     std::string& reason) = 0;
        virtual void OnMaterialCountEnd() = 0;

    protected:
        ~IMaterialCounting() = default;
    };

    // Each adds a line to `reason` for what it refuses or remarks.
    static bool CanBatching(Renderer& renderer, std::string& reason);
    static bool ShouldBatching(Renderer& renderer, std::string& reason);
    static bool ShouldBatching(const Material& material, Renderer& renderer, int materialRefCount, std::string& reason);
    static bool IsNegtiveScale(const Renderer& renderer);  // mirrored, which shows with a normal map
    static void CountMaterial(const Transform& transform, IMaterialCounting& counting);
    // With other limits, which stay.
    static void CountMaterial(const Transform& transform, IMaterialCounting& counting, int maxVertexCount,
                              int maxMaterialRefCount);
};

}  // namespace client
