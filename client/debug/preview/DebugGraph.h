// Draws values as bars that move from right to left, such as the network traffic.
#pragma once

#include "client/Common.h"
#include "engine/render/Texture.h"
#include "engine/ui/immediate/ImmediateDrawer.h"

namespace client {

class DebugGraphBase : public ImmediateDrawer {
public:
    struct Sample {
        float timestamp, value;  // the timestamp is in unscaled seconds
        Color color;
    };
    std::vector<Sample> Samples;  // oldest first
    float TimeLength = 5;         // seconds shown
    float ValueRate = 8;          // value per pixel of height
    float ValueWidth = 32;        // pixels per second
    float SampleTime = 0.03f;     // seconds between samples
    Ref<Texture> lineTex;         // null: a plain colour

    void OnGUI() override;

    BOOST_DESCRIBE_CLASS(DebugGraphBase, (ImmediateDrawer), (TimeLength, ValueRate, ValueWidth, SampleTime, lineTex),
                         (), ())
};

// Shows received bytes in white and sent bytes in yellow.
class DebugNetworkGraph : public DebugGraphBase {
public:
    void Awake() override { StartSequence(SampleFunction()); }
    BOOST_DESCRIBE_CLASS(DebugNetworkGraph, (DebugGraphBase), (), (), ())

private:
    Sequence SampleFunction();
    int64_t LAST_S_UPLOADED = 0, LAST_S_DOWNLOADED = 0;
};

}  // namespace client
