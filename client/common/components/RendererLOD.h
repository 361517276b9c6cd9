// Parts of a model that are shown from a certain level of detail on. The level is set globally or by the model's owner.
// Higher levels show more.
//
//     RendererLODManager::Instance().SetGlobalLOD(3);
//     lod.SetLOD(20);             // level 2 as a preview in a UI window; calls with levels 1 to 9 are now ignored
//     lod.SetLOD(0);              // ends the preview and applies the global level again
#pragma once

#include "client/frame/base/Singleton.h"
#include "engine/core/OrderedMap.h"
#include "engine/render/Renderer.h"

namespace client {

class LODBase;

class RendererLODManager : public Singleton<RendererLODManager> {
public:
    void AddRendererLOD(LODBase& lod);
    void RemoveRendererLOD(const LODBase& lod);
    void SetGlobalLOD(int LODLevel);
    // sets the level for components that start later; existing ones keep theirs
    void SetGlobalLODDefaultValue(int LODLevel) { globalLODVaule = LODLevel; }
    int GetCurrentGlobalLODValue() const { return globalLODVaule; }
    static void SetGameObjectInPreviewRendering(SceneObject* go, bool isInPreview);

private:
    int globalLODVaule = 2;
    OrderedMap<int, Ref<LODBase>> m_rendererLODDic;
};

class ILODBase {
public:
    virtual void SetLOD(int level) = 0;
    virtual void SetIsPreview(bool isPreview) = 0;
    virtual void OnDespawn() = 0;
    virtual void OnRespawn() = 0;

protected:
    ~ILODBase() = default;
};

class LODBase : public Component, public ILODBase {
public:
    static constexpr int PreviewLODBase = 10;

    // The highest level in the scene and in a preview; higher levels are clamped to it. Components that show or hide
    // parts show them only at this level.
    int m_maxSceneViewLOD = 1, m_maxPreviewLOD = 1;
    bool m_setLODInStart = false;

    void SetLOD(int LODLevel) override;
    void SetIsPreview(bool isPreview) override { m_isPreview = isPreview; }
    void OnDespawn() override;
    void OnRespawn() override { SetEnabled(true); }
    bool CanDoLOD(int LODLevel) const { return LODLevel != m_currentLOD; }

    void Start() override;
    void OnEnable() override { RendererLODManager::Instance().AddRendererLOD(*this); }
    void OnDisable() override { RendererLODManager::Instance().RemoveRendererLOD(*this); }
    void OnDestroy() override { RendererLODManager::Instance().RemoveRendererLOD(*this); }

    BOOST_DESCRIBE_CLASS(LODBase, (Component), (m_maxSceneViewLOD, m_maxPreviewLOD, m_setLODInStart), (), ())

protected:
    virtual void _SetLOD(int LODLevel) = 0;
    int threshold() const { return m_isPreview ? m_maxPreviewLOD : m_maxSceneViewLOD; }

    int m_currentLOD = -1;

private:
    void SetPreview(bool isPreview);
    bool m_isPreview = false;
};

// Shows or hides objects by level. Reacts to level changes even while it is disabled, since it may have disabled
// itself.
class GameObjectStateByLOD : public LODBase {
public:
    std::vector<Ref<SceneObject>> gameObjects;
    void OnDisable() override {}
    BOOST_DESCRIBE_CLASS(GameObjectStateByLOD, (LODBase), (gameObjects), (), ())
protected:
    void _SetLOD(int LODLevel) override;
};

class MeshRendererStateByLOD : public LODBase {
public:
    std::vector<Ref<MeshRenderer>> renderers;
    BOOST_DESCRIBE_CLASS(MeshRendererStateByLOD, (LODBase), (renderers), (), ())
protected:
    void _SetLOD(int LODLevel) override;
};

struct RendererLODConfig {
    Ref<Renderer> m_renderer;
    Materials m_materials;
    bool m_enable = false;
    int m_LODLevel = 0;
};
BOOST_DESCRIBE_STRUCT(RendererLODConfig, (), (m_renderer, m_materials, m_enable, m_LODLevel))

// Replaces materials by level. A level without an entry changes nothing.
class RendererLOD : public LODBase {
public:
    std::vector<RendererLODConfig> m_config;
    BOOST_DESCRIBE_CLASS(RendererLOD, (LODBase), (m_config), (), ())
protected:
    void _SetLOD(int LODLevel) override;
};

// Stores the original materials of all renderers on and below its object. Revert() restores them.
class RendererDefault : public Component {
public:
    void Revert();
    void Awake() override;
    BOOST_DESCRIBE_CLASS(RendererDefault, (Component), (Revert), (), ())
private:
    std::vector<std::pair<Ref<Renderer>, Materials>> m_config;
};

class RendererSetter : public Component {
public:
    std::vector<Ref<Renderer>> AttachedRenderer;
    int SortingLayerID = 0;
    std::string SortingLayerName;  // information for designers; not used
    int SortingOrder = 0;          // information for designers; not used
    void GatherInfo();
    void SetLayer();
    void Awake() override { SetLayer(); }
    BOOST_DESCRIBE_CLASS(RendererSetter, (Component),
                         (AttachedRenderer, SortingLayerID, SortingLayerName, SortingOrder), (), ())
};

}  // namespace client
