// Makes a picture of a cast that the server has decided: a small graph of waits, effects and hits, as the tables tell
// them. It plays beside everything else, in the world where the cast happens.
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

    // True for a cast that would show nothing. Who is gone, or shows no effects, is no target any more.
    static bool FilterProtocol(SkillControllProtocolData& data);
    static void Play(SkillDataPtr data, Builder build);

    // What each of the messages shows.
    static void Protocol_8_recv(ParentAction& parent, SkillControllProtocolData& data);
    static void Protocol_9_recv(ParentAction& parent, SkillControllProtocolData& data);
    static void Protocol_14_recv(ParentAction& parent, SkillControllProtocolData& data);

    // The area in which it will land, when the action warns of it.
    static bool CreateAlarm(const SkillControllProtocolData& data);
    static void DisplayAlarm(const SkillControllProtocolData& data);  // ahead of a delayed action

private:
    static void ParseDelay(ParentAction& parent, SkillControllProtocolData& data, Builder build);
    static void ParseSkillActionEffectWithHitEffectAndHitReaction(ParentAction& parent,
                                                                  SkillControllProtocolData& data);
    static void ParseHitEffectAndHitReactionWithDelaySupport(ParentAction& parent, SkillControllProtocolData& data);
};

}  // namespace client
