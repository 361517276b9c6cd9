#include "engine/device/GlProgram.h"

namespace engine {

static GLuint Compile(GLenum kind, const std::string& source, std::string& problem) {
    GLuint shader = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint compiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
    if (compiled) return shader;
    char log[1024] = "";
    glGetShaderInfoLog(shader, sizeof log, nullptr, log);
    problem = log;
    glDeleteShader(shader);
    return 0;
}

GLuint GlProgram::Link(const ProgramSource& source, std::string& problem) {
    GLuint vertex = Compile(GL_VERTEX_SHADER, source.vertex, problem);
    GLuint fragment = vertex ? Compile(GL_FRAGMENT_SHADER, source.fragment, problem) : 0;
    if (!fragment) {
        glDeleteShader(vertex);
        return 0;
    }
    GLuint program = glCreateProgram();
    glAttachShader(program, vertex);
    glAttachShader(program, fragment);
    glLinkProgram(program);
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    GLint linked = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &linked);
    if (!linked) {
        char text[1024] = "";
        glGetProgramInfoLog(program, sizeof text, nullptr, text);
        problem = text;
        glDeleteProgram(program);
        return 0;
    }
    return program;
}

void GlProgram::Prepare(const ProgramSource& source) {
    material_.Find(name, "_Material");
    object_.Find(name, "_Object");
    for (auto [block, index] : {std::pair("Frame", frameBlock), std::pair("Bones", bonesBlock)})
        if (GLuint found = glGetUniformBlockIndex(name, block); found != GL_INVALID_INDEX)
            glUniformBlockBinding(name, found, index);
    for (size_t i = 0; i < source.textures.size(); ++i)
        glUniform1i(glGetUniformLocation(name, source.textures[i].c_str()), GLint(i));
}

void GlProgram::Place::Find(GLuint program, const char* name) {
    location = glGetUniformLocation(program, name);
    GLuint index = GL_INVALID_INDEX;
    glGetUniformIndices(program, 1, &name, &index);
    if (index != GL_INVALID_INDEX) glGetActiveUniformsiv(program, 1, &index, GL_UNIFORM_SIZE, &size);
}

void GlProgram::Place::Send(const Constants& constants) {
    if (location < 0 || constants.values.empty() || (constants.stamp && stamp == constants.stamp)) return;
    stamp = constants.stamp;
    glUniform4fv(location, std::min(size, int(constants.values.size())), &constants.values[0].x);
}

}  // namespace engine
