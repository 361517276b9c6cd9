// Which buffs change a body's looks, and which of them stay when it hides or takes another shape.
#include "client/frame/config/CSTRING.h"
#include "client/tables/BuffEffectTables.h"
#include "engine/core/Log.h"
#include "engine/json/Records.h"
#include "engine/text/Format.h"

namespace client {

bool buffconfig::ShowsStateEffect() const {
    for (int value : {scale, behavior, headeff, groundeff, footeff, anyeff_id, starteff, haloeff, runeeff, effectId})
        if (value > 0) return true;
    return transform.size() == 4 || !shader.empty() || !material.empty() || replaceanim || changeMat || runanim;
}

void buffconfig::DoneRead(const std::string&) {
    if (ShowsStateEffect()) {
        hasStateEffect = true;
        if (transform) remainWhenStealth = remainWhenChangeBody = true;
        // What hangs on the body can't outlast a change of it.
        if (remainWhenChangeBody && (!anyeff_HP.empty() || footeff > 0 || headeff > 0)) {
            LogError("Buff配置错误，{}{}", id, CSTRING::GET_CN(BuiltInText::LostWithBody));
            remainWhenChangeBody = false;
        }
    }
    if (runanim && behavior != 0) LogError("{}", FormatText(CSTRING::GET_CN(BuiltInText::AnimationOrBehaviour), id));
    if (jsonData.empty()) return;
    buffJsonData = ReadJson<BuffJsonData>(jsonData, fmt::format("buff {}", id));
    buffFlowName = buffJsonData->buffFlowName;
}

}  // namespace client
