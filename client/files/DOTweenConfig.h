// Tweens of UI elements as data: a single tween or a sequence.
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
    // depends on the type: a vector's three components, then the duration in seconds and further parameters
    std::vector<float> tweenFloats;
    float tweenDelay = 0;
    bool tweenFrom = false, tweenIsRelative = false;
    // When the tween starts within a sequence. -100: after the previous tween; any other negative value: together with
    // the previous tween; otherwise: start time in seconds.
    float tweenPosition = -100;
    std::vector<DOTweenConfig> tweenSequence;

    const std::string& id() const { return tweenID; }
    // Starts the tween. Returns an empty tween if the type animates nothing or if floats are missing.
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
    // Calls back with each operation that matches the input, up to the first match without `evalNext`.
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
