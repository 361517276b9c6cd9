// Finds the bone chains below it by the names of their bones and simulates them in parallel on all cores. The bones
// swing around their initial pose; animations of these bones are ignored.
//
//     runtime.settings = {{.keyWords = {"hair", "braid"}, .config = soft}};       // the chains are searched in Start
#pragma once

#include "client/actor/bones/DynamicBone.h"
#include "engine/core/Asset.h"

namespace client {

// Settings that define how the bones of a chain swing. The fields have the same meaning as in DynamicBone.
class DynamicBoneJobConfig : public Asset {
public:
    float damping = 0.1f, elasticity = 0.1f, stiffness = 0.1f, inert = 0, friction = 0, radius = 0;
    AnimationCurve dampingDistrib, elasticityDistrib, stiffnessDistrib, inertDistrib, frictionDistrib, radiusDistrib;
    float endLength = 0;
    Vec3 endOffset, gravity;
    BOOST_DESCRIBE_CLASS(DynamicBoneJobConfig, (Asset),
                         (damping, dampingDistrib, elasticity, elasticityDistrib, stiffness, stiffnessDistrib, inert,
                          inertDistrib, friction, frictionDistrib, radius, radiusDistrib, endLength, endOffset,
                          gravity),
                         (), ())
};

struct DynamicBoneJobSettingWithKeyWorld {
    std::vector<std::string> keyWords;  // matched against any part of a bone's name, ignoring case
    Strong<DynamicBoneJobConfig> config;
    BOOST_DESCRIBE_CLASS(DynamicBoneJobSettingWithKeyWorld, (), (keyWords, config), (), ())
};

class DynamicBoneJobRuntimeBrisk : public Component {
public:
    Ref<Transform> root;  // the chains are searched below this transform; null: below this object
    std::vector<Ref<Transform>> excludeTransforms;
    // for each bone, the first entry that matches its name is used
    std::vector<DynamicBoneJobSettingWithKeyWorld> settings;
    DynamicBone::UpdateMode updateMode = DynamicBone::UpdateMode::Normal;
    float updateRate = 60;

    DynamicBoneJobConfig* SearchSetting(const std::string& name) const;

    void Start() override;
    void LateUpdate() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(DynamicBoneJobRuntimeBrisk, (Component),
                         (root, excludeTransforms, settings, updateMode, updateRate), (), ())

private:
    struct Chain {
        std::vector<SpringPoint> points;
        SpringChain bones{};
        Vec3 gravity, localGravity;
        SpringChain::Forces forces{};
    };
    DynamicBoneJobConfig* ConfigFor(const Transform& bone) const;
    void FindChains(Transform& below);
    void AddChain(Transform& bone, const DynamicBoneJobConfig& config);

    std::vector<Chain> chains_;
    Vec3 m_ObjectPrevPosition;
    float time = 0;
    bool rests_ = true;
};

}  // namespace client
