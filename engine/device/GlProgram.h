// A linked OpenGL shader program and the locations of its uniforms.
#pragma once

#include <epoxy/gl.h>

#include "engine/device/Device.h"

namespace engine {

struct GlProgram {
    static constexpr GLuint frameBlock = 0, bonesBlock = 1;

    GLuint name = 0;

    // Compiles and links a shader program. Returns 0 if that fails, with the driver's message in `problem`.
    static GLuint Link(const ProgramSource& source, std::string& problem);
    // Looks up the uniforms and assigns the texture units. For this function and the two below, the caller must have
    // made the program current (glUseProgram).
    void Prepare(const ProgramSource& source);
    void SendMaterial(const Constants& constants) { material_.Send(constants); }
    void SendObject(const Constants& constants) { object_.Send(constants); }

private:
    struct Place {
        GLint location = -1;
        int size = 0;
        uint64_t stamp = 0;  // stamp of the values that were uploaded last
        void Find(GLuint program, const char* name);
        void Send(const Constants& constants);
    };
    Place material_, object_;
};

}  // namespace engine
