#include "client/actor/animation/ExtendAnimationGroupLoader.h"

#include "engine/core/Log.h"

namespace client {

int ExtendAnimationGroupLoader::GetGroupID(int pose, int state) {
    if (!m_GroupDict) {
        m_GroupDict.emplace();
        for (size_t i = 0; i + 1 < m_GroupKeyValue.size(); i += 2)
            if (!m_GroupDict->emplace(m_GroupKeyValue[i], m_GroupKeyValue[i + 1]).second)
                LogError("{}: {} is listed twice in the table of groups; only the first entry is used", name(),
                         m_GroupKeyValue[i]);
    }
    auto found = m_GroupDict->find(GetID(pose, state));
    return found == m_GroupDict->end() ? 0 : int(found->second);
}

ExtendAnimationGroupLoaderImpl::ExtendAnimationGroupLoaderImpl(ExtendAnimationGroupLoader& config, OnLoaded onLoaded)
    : m_Config(&config), m_ExtendAnimationsLoadCallback(std::move(onLoaded)) {
    for (const ExtendAnimationLoader& each : config.m_GroupLoaders) m_GroupLoaders.emplace_back(&each);
}

bool ExtendAnimationGroupLoaderImpl::IsAnimationReady(int pose, int state, bool checkIdleWeight) {
    const int group = m_Config->GetGroupID(pose, state);
    for (List& list : m_GroupLoaders) {
        if (list.isLoaded || !(list.config->groupID == group || (checkIdleWeight && list.config->idleWeight))) continue;
        Load(list);
        if (!list.isLoaded) return false;
    }
    return true;
}

void ExtendAnimationGroupLoaderImpl::PreloadExtendAnimations() {
    for (List& list : m_GroupLoaders) Load(list);
}

void ExtendAnimationGroupLoaderImpl::Load(List& list) {
    if (std::exchange(list.isStarted, true)) return;
    list.loader.LoadAsset(list.config->assetbundleName, list.config->assetName,
                          [this, &list](AnimationClipList* clips) {
                              list.isLoaded = true;
                              // If loading failed, animations that waited for the clips are played with the existing
                              // ones.
                              const Strong<AnimationClipList> brought =
                                  clips ? Strong<AnimationClipList>(clips) : MakeAsset<AnimationClipList>();
                              m_ExtendAnimationsLoadCallback(list.config->groupID, *brought);
                          },
                          {.syncLoad = true});
}

}  // namespace client
