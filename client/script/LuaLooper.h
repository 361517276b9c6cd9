// Calls the scripts' per-frame functions: UpdateBeat(delta, unscaled delta), LateUpdateBeat() and FixedUpdateBeat(fixed
// delta). If a function throws, the error is logged with its stack trace, and the others still run.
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
