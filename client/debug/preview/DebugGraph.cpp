#include "client/debug/preview/DebugGraph.h"

#include "client/net/NetTCP.h"
#include "engine/core/Time.h"

namespace client {

void DebugGraphBase::OnGUI() {
    const float now = Time::unscaledTime();
    size_t expired = 0;
    for (size_t i = 0; i < Samples.size(); ++i) {
        const float offset = Samples[i].timestamp + TimeLength - now;
        if (offset < 0) {
            expired = i + 1;
            continue;
        }
        color = Samples[i].color;
        Picture(lineTex.get(), Rect{offset * ValueWidth, 0, SampleTime * ValueWidth, Samples[i].value / ValueRate});
    }
    Samples.erase(Samples.begin(), Samples.begin() + ptrdiff_t(expired));
}

Sequence DebugNetworkGraph::SampleFunction() {
    for (;;) {
        co_await Seconds(SampleTime);
        const int64_t received = NetTCP::S_DOWNLOADED, sent = NetTCP::S_UPLOADED;
        const float now = Time::unscaledTime();
        Samples.push_back({now, float(received - LAST_S_DOWNLOADED), Color::white});
        Samples.push_back({now, float(sent - LAST_S_UPLOADED), Color::yellow});
        LAST_S_DOWNLOADED = received;
        LAST_S_UPLOADED = sent;
    }
}

}  // namespace client
