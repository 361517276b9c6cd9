// A motion as plain data: the file form of kind "clip", JSON by these names, written by the packer or by hand.
//
//     {"length": 1.2, "loop": true,
//      "bones": [{"path": "Hips/Spine", "rotation": {"times": [0, 1.2], "values": [0, 0, 0, 1, 0, 0.7, 0, 0.7]}}],
//      "fields": [{"path": "Lamp", "component": "Light", "field": "range", "curve": {"keys": [{"time": 0, "value": 5}]}}],
//      "events": [{"time": 0.4, "function": "OnStep", "argument": "left"}]}
//
// Paths lead down from the animator's object; an empty one is that object itself.
#pragma once

#include "engine/core/Variant.h"
#include "engine/math/Curve.h"

namespace engine {

struct ClipData {
    struct Track {
        std::vector<float> times, values;  // values: three numbers a key, four for rotations
        bool stepped = false;              // each value holds until the next key; else straight in between
        BOOST_DESCRIBE_CLASS(Track, (), (times, values, stepped), (), ())
    };
    struct Bone {
        std::string path;
        Track position, rotation, scale;  // in the parent's space; without times: not moved
        BOOST_DESCRIBE_CLASS(Bone, (), (path, position, rotation, scale), (), ())
    };
    struct FieldCurve {
        std::string path, component, field;  // "range", "color.r"
        AnimationCurve curve;
        BOOST_DESCRIBE_CLASS(FieldCurve, (), (path, component, field, curve), (), ())
    };
    struct Event {
        float time = 0;
        std::string function;
        Variant argument;
        BOOST_DESCRIBE_CLASS(Event, (), (time, function, argument), (), ())
    };

    float length = 0;
    bool loop = false;
    std::vector<Bone> bones;
    std::vector<FieldCurve> fields;
    std::vector<Event> events;

    BOOST_DESCRIBE_CLASS(ClipData, (), (length, loop, bones, fields, events), (), ())
};

}  // namespace engine
