// Parts of a model that show from a level of detail on. The level comes from outside: for all at once, or from a
// model's owner. Higher levels show more.
//
//     RendererLODManager::Instance().SetGlobalLOD(3);
//     lod.SetLOD(20);             // 10 and more: a preview in a window, here level 2; it ignores 1 to 9 until
//     lod.SetLOD(0);              // it goes back to the global level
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
    void SetGlobalLODDefaultValue(int LODLevel) { globalLODVaule = LODLevel; }  // for those to come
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

    int m_maxSceneViewLOD = 1, m_maxPreviewLOD = 1;  // higher levels count as these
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

// Hears of levels while it is disabled, too: it may have switched itself off.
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

// Other materials for a level. One that has no entry changes nothing.
class RendererLOD : public LODBase {
public:
    std::vector<RendererLODConfig> m_config;
    BOOST_DESCRIBE_CLASS(RendererLOD, (LODBase), (m_config), (), ())
protected:
    void _SetLOD(int LODLevel) override;
};

// Remembers the materials that its renderers had at first.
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
    std::string SortingLayerName;  // kept for designers
    int SortingOrder = 0;          // likewise
    void GatherInfo();
    void SetLayer();
    void Awake() override { SetLayer(); }
    BOOST_DESCRIBE_CLASS(RendererSetter, (Component),
                         (AttachedRenderer, SortingLayerID, SortingLayerName, SortingOrder), (), ())
};

}  // namespace client
