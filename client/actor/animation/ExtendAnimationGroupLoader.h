// Loads animation clips of a model when they are needed. The clips are divided into groups; a table maps each
// combination of pose and animation to its group.
//
//     ExtendAnimationGroupLoaderImpl clips(*loader, [&](int group, AnimationClipList& list) { ... });
//     if (clips.IsAnimationReady(pose, state, false)) Play(state);          // otherwise it is now loading
#pragma once

#include "client/assets/loaders/AssetRefLoader.h"
#include "client/files/ConfigHolders.h"
#include "engine/animation/AnimatorController.h"

namespace client {

struct ExtendAnimationLoader {
    std::string assetbundleName, assetName;
    int groupID = -1;
    // true: the animator's idle parameter is only set when the clips of this group have been loaded
    bool idleWeight = false;
    BOOST_DESCRIBE_CLASS(ExtendAnimationLoader, (), (assetbundleName, assetName, groupID, idleWeight), (), ())
};

// Defines, for one kind of model, which clips exist and which animations need them.
class ExtendAnimationGroupLoader : public Asset {
public:
    Strong<AnimatorOverrideController> m_AnimatorOverrideController;
    std::vector<uint32_t> m_GroupKeyValue;  // alternating: the id of an animation (see GetID), and its group
    std::vector<ExtendAnimationLoader> m_GroupLoaders;

    static uint32_t GetID(int pose, int state) { return uint32_t(state) + uint32_t(pose) * 100000u + 1000000000u; }
    int GetGroupID(int pose, int state);  // returns the group of an animation; 0 if the table has no entry for it

    BOOST_DESCRIBE_CLASS(ExtendAnimationGroupLoader, (Asset),
                         (m_AnimatorOverrideController, m_GroupKeyValue, m_GroupLoaders), (), ())

private:
    std::optional<std::unordered_map<uint32_t, uint32_t>> m_GroupDict;
};

// The loader of a single model.
class ExtendAnimationGroupLoaderImpl {
public:
    using OnLoaded = std::function<void(int group, AnimationClipList& clips)>;

    ExtendAnimationGroupLoaderImpl(ExtendAnimationGroupLoader& config, OnLoaded onLoaded);
    bool IsAnimationReady(int pose, int state, bool checkIdleWeight);
    void PreloadExtendAnimations();

private:
    struct List {
        const ExtendAnimationLoader* config;
        AssetRefLoaderGeneric<AnimationClipList> loader{};
        bool isStarted = false, isLoaded = false;
    };
    void Load(List& list);

    Strong<ExtendAnimationGroupLoader> m_Config;
    OnLoaded m_ExtendAnimationsLoadCallback;
    std::deque<List> m_GroupLoaders;
};

}  // namespace client
