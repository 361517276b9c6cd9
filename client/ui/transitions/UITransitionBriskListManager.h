// Plays several transitions at once, there or back.
#pragma once

#include "client/ui/transitions/UITransitionBriskBehaviour.h"

namespace client {

class UITransitionBriskListManager : public Component {
public:
    static constexpr int reversed = 1;

    Strong<UITransitionConfig> config;  // for the first of them, at the first play
    std::vector<Ref<UITransitionBriskBehaviour>> transitionList;

    // All from their beginning, those that are off, too.
    void PlayUITransition(int playType);
    void ReSetUITransition();

    BOOST_DESCRIBE_CLASS(UITransitionBriskListManager, (Component),
                         (config, transitionList, PlayUITransition, ReSetUITransition), (), ())

private:
    bool m_HasInited = false;
};

}  // namespace client
