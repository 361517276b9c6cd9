// Plays several transitions at once, forwards or in reverse.
#pragma once

#include "client/ui/transitions/UITransitionBriskBehaviour.h"

namespace client {

class UITransitionBriskListManager : public Component {
public:
    static constexpr int reversed = 1;

    Strong<UITransitionConfig> config;  // config for the first transition in the list; set when that is first played
    std::vector<Ref<UITransitionBriskBehaviour>> transitionList;

    // Plays all transitions from the start. Inactive ones are activated.
    void PlayUITransition(int playType);
    void ReSetUITransition();

    BOOST_DESCRIBE_CLASS(UITransitionBriskListManager, (Component),
                         (config, transitionList, PlayUITransition, ReSetUITransition), (), ())

private:
    bool m_HasInited = false;
};

}  // namespace client
