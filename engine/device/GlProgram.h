// A pair of shaders in OpenGL, and where its constants go.
#pragma once

#include <epoxy/gl.h>

#include "engine/device/Device.h"

namespace engine {

struct GlProgram {
    static constexpr GLuint frameBlock = 0, bonesBlock = 1;

    GLuint name = 0;

    // 0, and what the driver says, when the source is wrong.
    static GLuint Link(const ProgramSource& source, std::string& problem);
    // Whoever calls these has it in use.
    void Prepare(const ProgramSource& source);
    void SendMaterial(const Constants& constants) { material_.Send(constants); }
    void SendObject(const Constants& constants) { object_.Send(constants); }

private:
    struct Place {
        GLint location = -1;
        int size = 0;
        uint64_t stamp = 0;  // of what was sent last
        void Find(GLuint program, const char* name);
        void Send(const Constants& constants);
    };
    Place material_, object_;
};

}  // namespace engine
