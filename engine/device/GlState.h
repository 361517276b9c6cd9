// What OpenGL is set to, so that nothing is set twice.
#pragma once

#include <epoxy/gl.h>

#include "engine/device/Device.h"

namespace engine {

class GlState {
public:
    void UseProgram(GLuint name);
    void BindGeometry(GLuint name);
    void BindTexture(size_t unit, GLuint texture);
    // For the calls that change a texture: they reach the one at the active unit.
    void SelectTexture(GLuint texture);
    void Apply(const DrawState& state, bool mirrored);

    // For what is about to be deleted: its number may come again.
    void ForgetTexture(GLuint name) { std::replace(bound_.begin(), bound_.end(), name, 0u); }
    void ForgetGeometry(GLuint name) {
        if (boundGeometry_ == name) boundGeometry_ = 0;
    }
    void ForgetProgram(GLuint name) {
        if (usedProgram_ == name) UseProgram(0);
    }
    // Somebody else has set what is written of colour, depth and stencil.
    void ForgetMasks() { stateKnown_ = false; }

private:
    GLuint usedProgram_ = 0, boundGeometry_ = 0;
    std::array<GLuint, 16> bound_{};
    DrawState state_;
    bool stateKnown_ = false, mirrored_ = false;
};

}  // namespace engine
