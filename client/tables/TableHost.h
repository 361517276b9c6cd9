// What table rows ask of the game around them. Owners set these when they start; until then nobody knows an answer.
#pragma once

#include "client/Common.h"

namespace client {

struct skillaction;
struct buffconfig;

struct TableHost {
    // The scripts' configuration.
    static inline std::function<std::optional<std::string>(const std::string& key)> GetLanguage;
    static inline std::function<std::optional<std::vector<int>>(int skill, int resultType, int level)>
        GetSkillActionValue;

    // Skills. Distances in metres.
    static inline std::function<skillaction*(int id)> GetSkillAction;
    static inline std::vector<int> s_AIHarmTags, s_AIHealTags;
    static inline bool supportChannelSkill = false, supportComboSkill = false;
    static inline float AICastAndAffectDistanceScale = 1, AICastAndAffectDistanceOffest = 0,
                        AICastAndAffectDistanceMin = 0;

    static inline std::function<buffconfig*(int id)> GetBuff;

    // Asks a look-up that may not be there yet.
    template <class R, class... A>
    static R Ask(const std::function<R(A...)>& lookup, const std::type_identity_t<A>&... arguments) {
        return lookup ? lookup(arguments...) : R();
    }
};

}  // namespace client
