// Callbacks through which table rows get data from modules of higher layers, such as translated texts. Those modules
// set the callbacks at start-up.
#pragma once

#include "client/Common.h"

namespace client {

struct skillaction;
struct buffconfig;

struct TableHost {
    // Return a text in the player's language, and the values of a skill's action. Both come from the scripts.
    static inline std::function<std::optional<std::string>(const std::string& key)> GetLanguage;
    static inline std::function<std::optional<std::vector<int>>(int skill, int resultType, int level)>
        GetSkillActionValue;

    // Data and settings for skills. Distances are in metres.
    static inline std::function<skillaction*(int id)> GetSkillAction;
    static inline std::vector<int> s_AIHarmTags, s_AIHealTags;
    static inline bool supportChannelSkill = false, supportComboSkill = false;
    static inline float AICastAndAffectDistanceScale = 1, AICastAndAffectDistanceOffest = 0,
                        AICastAndAffectDistanceMin = 0;

    static inline std::function<buffconfig*(int id)> GetBuff;

    // Calls `lookup`, or returns an empty value if it isn't set yet.
    template <class R, class... A>
    static R Ask(const std::function<R(A...)>& lookup, const std::type_identity_t<A>&... arguments) {
        return lookup ? lookup(arguments...) : R();
    }
};

}  // namespace client
