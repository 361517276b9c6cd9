// Numbers that run from right to left as bars, such as what the connection carries.
#pragma once

#include "client/Common.h"
#include "engine/render/Texture.h"
#include "engine/ui/immediate/ImmediateDrawer.h"

namespace client {

class DebugGraphBase : public ImmediateDrawer {
public:
    struct Sample {
        float timestamp, value;  // unscaled seconds
        Color color;
    };
    std::vector<Sample> Samples;  // oldest first
    float TimeLength = 5;         // seconds shown
    float ValueRate = 8;          // of the value for a pixel
    float ValueWidth = 32;        // pixels for a second
    float SampleTime = 0.03f;     // seconds
    Ref<Texture> lineTex;         // none: plain

    void OnGUI() override;

    BOOST_DESCRIBE_CLASS(DebugGraphBase, (ImmediateDrawer), (TimeLength, ValueRate, ValueWidth, SampleTime, lineTex),
                         (), ())
};

// Received in white, sent in yellow.
class DebugNetworkGraph : public DebugGraphBase {
public:
    void Awake() override { StartSequence(SampleFunction()); }
    BOOST_DESCRIBE_CLASS(DebugNetworkGraph, (DebugGraphBase), (), (), ())

private:
    Sequence SampleFunction();
    int64_t LAST_S_UPLOADED = 0, LAST_S_DOWNLOADED = 0;
};

}  // namespace client
