#include "client/actor/slots/WingFaderAnimation.h"

namespace client {

void RendererFaderAnimation::Start() {
    if (!isPlayInStart || !fadeCfg) return;
    auto seconds = [](int milliseconds) { return float(milliseconds) * 0.001f; };
    Initialize({seconds(fadeCfg->appearTime), seconds(fadeCfg->showTime), seconds(fadeCfg->disappearTime),
                seconds(fadeCfg->hideTime)});
    Play(fadeCfg->isLoop);
}

}  // namespace client
