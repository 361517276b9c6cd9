// Movements of the interface as data, one or a sequence of them.
//
//     DOTweenConfig pop = ReadJson<DOTweenConfig>(R"({"tweenType":6,"tweenFloats":[0,20,0,0.5,10,1]})");
//     pop.Apply(window.transform());
#pragma once

#include "client/Common.h"
#include "client/files/BriskJsonData.h"
#include "engine/tween/Tween.h"

namespace client {

enum class enumTweenType {
    Sequence = 0,
    Scale = 1,
    ShakeScale = 2,
    PunchScale = 3,
    LocalMove = 4,
    Move = 5,
    PunchPosition = 6,
    ShakePosition = 7,
    LocalRotation = 8,
    Rotation = 9,
    PunchRotation = 10,
    ShakeRotation = 11,
    Color = 12,
    Fade = 13,
    AnchorPos = 14
};

struct DOTweenConfig {
    std::string tweenID;
    int tweenType = 0, tweenEase = 0;
    std::vector<float> tweenFloats;  // by type: three numbers of a vector, then seconds and the rest
    float tweenDelay = 0;
    bool tweenFrom = false, tweenIsRelative = false;
    float tweenPosition = -100;  // in a sequence: -100 behind the others, below 0 beside the last, else at that second
    std::vector<DOTweenConfig> tweenSequence;

    const std::string& id() const { return tweenID; }
    // Starts it. An empty tween when the type moves nothing, or numbers are missing.
    Tween Apply(Component& component) const;

    BOOST_DESCRIBE_CLASS(DOTweenConfig, (),
                         (tweenID, tweenType, tweenEase, tweenFloats, tweenDelay, tweenFrom, tweenIsRelative,
                          tweenPosition, tweenSequence),
                         (), ())

private:
    Tween MakeSequence(Component& component) const;
    Tween MakeMove(Transform& transform) const;
};

class EvalUtils {
public:
    // Hands over the operations that match, up to the first that doesn't want the next to be tried.
    template <class Operation, class Number, class Callback>
    static void Eval(const std::vector<Operation>& operations, Number input, Callback callback) {
        for (const Operation& operation : operations) {
            if (!operation.Eval(input)) continue;
            callback(operation);
            if (!operation.evalNext) return;
        }
    }
};

}  // namespace client
