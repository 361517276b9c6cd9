// Shows a cast decided by the server. Builds a small graph of waits, effects and hits from the tables and plays it in
// the world to which the cast belongs.
//
//     if (!SkillControlActionParser::FilterProtocol(*cast))
//         SkillControlActionParser::Play(std::move(cast), SkillControlActionParser::Protocol_9_recv);
#pragma once

#include "client/action/Composites.h"
#include "client/entity/casts/SkillControllProtocolData.h"

namespace client {

class SkillControlActionParser {
public:
    using Builder = void (*)(ParentAction& parent, SkillControllProtocolData& data);

    // Returns true if the cast would show nothing. Removes targets that are gone or whose effects are disabled.
    static bool FilterProtocol(SkillControllProtocolData& data);
    static void Play(SkillDataPtr data, Builder build);

    // Build the graph for each type of message.
    static void Protocol_8_recv(ParentAction& parent, SkillControllProtocolData& data);
    static void Protocol_9_recv(ParentAction& parent, SkillControllProtocolData& data);
    static void Protocol_14_recv(ParentAction& parent, SkillControllProtocolData& data);

    // Shows the area that will be hit. Returns false if the action has no warning.
    static bool CreateAlarm(const SkillControllProtocolData& data);
    // If the action is delayed (`delayType` 1), shows the area that it will hit.
    static void DisplayAlarm(const SkillControllProtocolData& data);

private:
    static void ParseDelay(ParentAction& parent, SkillControllProtocolData& data, Builder build);
    static void ParseSkillActionEffectWithHitEffectAndHitReaction(ParentAction& parent,
                                                                  SkillControllProtocolData& data);
    static void ParseHitEffectAndHitReactionWithDelaySupport(ParentAction& parent, SkillControllProtocolData& data);
};

}  // namespace client
