// Gives the scripts their beat: UpdateBeat(delta, unscaled delta), LateUpdateBeat() and FixedUpdateBeat(fixed delta).
// A function that throws is logged with its stack, and all others still get their turn.
#pragma once

#include "engine/core/Component.h"
#include "engine/lua/ScriptCall.h"

namespace client {
using namespace engine;

class LuaLooper : public Component {
public:
    void Start() override;
    void FixedUpdate() override;
    void Update() override;
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(LuaLooper, (Component), (), (), ())

private:
    struct Beat {
        ScriptTable table;
        ScriptFunction fire;
    };
    std::array<Beat, 3> beats_;
    template <class... A>
    void Fire(int beat, A... arguments) {
        if (Beat& each = beats_[size_t(beat)]; each.fire) each.fire(each.table, arguments...);
    }
};

}  // namespace client
