#include "engine/device/GlState.h"

namespace engine {
namespace {

constexpr GLenum compares[] = {GL_ALWAYS,  GL_NEVER,    GL_LESS,   GL_EQUAL, GL_LEQUAL,
                               GL_GREATER, GL_NOTEQUAL, GL_GEQUAL, GL_ALWAYS};
constexpr GLenum factors[] = {GL_ZERO,
                              GL_ONE,
                              GL_DST_COLOR,
                              GL_SRC_COLOR,
                              GL_ONE_MINUS_DST_COLOR,
                              GL_SRC_ALPHA,
                              GL_ONE_MINUS_SRC_COLOR,
                              GL_DST_ALPHA,
                              GL_ONE_MINUS_DST_ALPHA,
                              GL_SRC_ALPHA_SATURATE,
                              GL_ONE_MINUS_SRC_ALPHA};
constexpr GLenum blends[] = {GL_FUNC_ADD, GL_FUNC_SUBTRACT, GL_FUNC_REVERSE_SUBTRACT, GL_MIN, GL_MAX};
constexpr GLenum stencilOps[] = {GL_KEEP, GL_ZERO, GL_REPLACE, GL_INCR, GL_DECR, GL_INVERT};

void Switch(GLenum what, bool on) {
    on ? glEnable(what) : glDisable(what);
}

}  // namespace

void GlState::UseProgram(GLuint name) {
    if (usedProgram_ == name) return;
    usedProgram_ = name;
    glUseProgram(name);
}

void GlState::BindGeometry(GLuint name) {
    if (boundGeometry_ == name) return;
    boundGeometry_ = name;
    glBindVertexArray(name);
}

void GlState::BindTexture(size_t unit, GLuint texture) {
    if (unit >= bound_.size() || (bound_[unit] == texture && texture)) return;
    bound_[unit] = texture;
    glActiveTexture(GLenum(GL_TEXTURE0 + unit));
    glBindTexture(GL_TEXTURE_2D, texture);
}

void GlState::SelectTexture(GLuint texture) {
    BindTexture(0, texture);
    glActiveTexture(GL_TEXTURE0);
}

void GlState::Apply(const DrawState& state, bool mirrored) {
    if (mirrored != mirrored_) {
        mirrored_ = mirrored;
        glFrontFace(mirrored ? GL_CCW : GL_CW);
    }
    if (stateKnown_ && state == state_) return;
    state_ = state;
    stateKnown_ = true;
    Switch(GL_CULL_FACE, state.cull != CullMode::Off);
    if (state.cull != CullMode::Off) glCullFace(state.cull == CullMode::Front ? GL_FRONT : GL_BACK);
    Switch(GL_DEPTH_TEST, state.depthTest != DepthTest::Off || state.depthWrite);
    glDepthFunc(compares[int(state.depthTest)]);
    glDepthMask(state.depthWrite);
    bool blend =
        !(state.source == BlendFactor::One && state.destination == BlendFactor::Zero && state.blend == BlendOp::Add);
    Switch(GL_BLEND, blend);
    glBlendFuncSeparate(factors[int(state.source)], factors[int(state.destination)], factors[int(state.sourceAlpha)],
                        factors[int(state.destinationAlpha)]);
    glBlendEquation(blends[int(state.blend)]);
    glColorMask(state.colorMask & 8, state.colorMask & 4, state.colorMask & 2, state.colorMask & 1);
    Switch(GL_POLYGON_OFFSET_FILL, state.depthOffset != 0);
    glPolygonOffset(state.depthOffset, state.depthOffset);
    Switch(GL_STENCIL_TEST, state.stencilTest != DepthTest::Always || state.stencilPass != StencilOp::Keep);
    glStencilFunc(compares[int(state.stencilTest)], state.stencilValue, state.stencilReadMask);
    glStencilOp(GL_KEEP, GL_KEEP, stencilOps[int(state.stencilPass)]);
    glStencilMask(state.stencilWriteMask);
}

}  // namespace engine
