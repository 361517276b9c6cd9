// Results of the map tools: objects grouped by mesh and material, and clumps of plants. A group can be switched off to
// see what belongs to it.
#pragma once

#include "client/Common.h"
#include "engine/core/Asset.h"
#include "engine/core/SceneObject.h"

namespace client {

struct MaterialGroup {
    bool m_Enabled = true;
    std::string name;
    std::vector<Ref<SceneObject>> gameObjects;
    void SetEnabled(bool enabled) {
        m_Enabled = enabled;
        for (const Ref<SceneObject>& object : gameObjects)
            if (object) object->SetActive(enabled);
    }
    BOOST_DESCRIBE_CLASS(MaterialGroup, (), (m_Enabled, name, gameObjects), (), ())
};
struct MeshGroup {
    bool m_Enabled = true;
    std::string name;
    std::vector<MaterialGroup> materialGroup;
    void SetEnabled(bool enabled) {
        m_Enabled = enabled;
        for (MaterialGroup& group : materialGroup) group.SetEnabled(enabled);
    }
    BOOST_DESCRIBE_CLASS(MeshGroup, (), (m_Enabled, name, materialGroup), (), ())
};

class R4ONodeSortTree : public Component {
public:
    std::vector<MeshGroup> meshGroup;
    BOOST_DESCRIBE_CLASS(R4ONodeSortTree, (Component), (meshGroup), (), ())
};

// The parts of a scene that the optimiser skips.
class R4OMapOptimizationProfile : public Asset {
public:
    std::vector<std::string> ignoreSceneRootNames{"landscape", "skybox", "reflective-water", "Animation_Root"};
    std::vector<std::string> ignoreAssetLabels;
    BOOST_DESCRIBE_CLASS(R4OMapOptimizationProfile, (Asset), (ignoreSceneRootNames, ignoreAssetLabels), (), ())
};
class R4OMapOptimization : public Component {
public:
    Ref<Transform> m_TargetRoot;
    Strong<R4OMapOptimizationProfile> m_OptimizationProfile;
    BOOST_DESCRIBE_CLASS(R4OMapOptimization, (Component), (m_TargetRoot, m_OptimizationProfile), (), ())
};

}  // namespace client
