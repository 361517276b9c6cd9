// Remembers OpenGL's current state, to skip calls that would change nothing.
#pragma once

#include <epoxy/gl.h>

#include "engine/device/Device.h"

namespace engine {

class GlState {
public:
    void UseProgram(GLuint name);
    void BindGeometry(GLuint name);
    void BindTexture(size_t unit, GLuint texture);
    // Binds the texture to unit 0 and makes that unit active, as calls that modify a texture require.
    void SelectTexture(GLuint texture);
    void Apply(const DrawState& state, bool mirrored);

    // Forget a resource. Must be called before it is deleted, because OpenGL may give its name to a new one.
    void ForgetTexture(GLuint name) { std::replace(bound_.begin(), bound_.end(), name, 0u); }
    void ForgetGeometry(GLuint name) {
        if (boundGeometry_ == name) boundGeometry_ = 0;
    }
    void ForgetProgram(GLuint name) {
        if (usedProgram_ == name) UseProgram(0);
    }
    // Makes the next `Apply` set the whole state. Must be called when other code has changed the colour, depth or
    // stencil write masks.
    void ForgetMasks() { stateKnown_ = false; }

private:
    GLuint usedProgram_ = 0, boundGeometry_ = 0;
    std::array<GLuint, 16> bound_{};
    DrawState state_;
    bool stateKnown_ = false, mirrored_ = false;
};

}  // namespace engine
