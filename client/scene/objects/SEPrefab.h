// Components for objects that were placed by a map's author: SEPrefab applies lightmaps and the level of detail,
// SEPrefabLoader loads whole bundles.
#pragma once

#include "client/Common.h"
#include "client/assets/bundles/AssetRef.h"
#include "engine/content/Template.h"
#include "engine/render/Renderer.h"

namespace client {

using namespace engine;

struct SEPrefabConfig {
    Ref<Renderer> meshRenderer;
    int lightmapIndex = -1;
    Vec4 lightmapScaleOffset{1, 1, 0, 0};
    BOOST_DESCRIBE_CLASS(SEPrefabConfig, (), (meshRenderer, lightmapIndex, lightmapScaleOffset), (), ())
};

class SEPrefab : public Component {
public:
    std::vector<SEPrefabConfig> m_PrefabConfig;
    bool m_IsBatchingStatic = false;  // merges the listed renderers into one mesh
    // the map's level of detail to which the object is moved; -1: it stays where it is
    int m_LODIndex = -1;

    void Awake() override;
    void Start() override;
    void Bake();

    BOOST_DESCRIBE_CLASS(SEPrefab, (Component), (m_PrefabConfig, m_IsBatchingStatic, m_LODIndex), (), ())

private:
    Sequence MoveToLOD();
};

class SEPrefabLoader : public Component {
public:
    std::vector<std::string> m_AssetBundleNames;

    void Awake() override;

    BOOST_DESCRIBE_CLASS(SEPrefabLoader, (Component), (m_AssetBundleNames), (), ())

private:
    void OnLoadSceneObject(Template* loaded, const AssetRefPtr& bundle);
};

// Groups objects with an SEPrefab in the map editor. The game ignores its values.
MARKER(SESceneEditorPrefabBaker)

}  // namespace client
