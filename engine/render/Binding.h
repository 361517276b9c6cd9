// The constants and textures of a material, packed for one shader, with the overrides of one renderer on top. Each
// value comes from the first of these that has it: the overrides, the material, the globals, the shader's defaults.
// Values are only packed again after one of these has changed.
#pragma once

#include "engine/render/Shader.h"

namespace engine {

class Material;

class Binding {
public:
    Binding(Material& material, Shader& shader, int subShader)
        : material_(material), shader_(&shader), subShader_(subShader) {}

    void Refresh(const PropertySheet* overrides);
    // Calls Refresh, but at most once in each round of drawing; see Painter::NewRound.
    void RefreshOnce(const PropertySheet* overrides, uint64_t round) {
        if (std::exchange(round_, round) != round) Refresh(overrides);
    }

    int passCount() const { return int(states_.size()); }
    const DrawState& state(int pass) const { return states_[size_t(pass)]; }
    GpuId Program(int pass, uint32_t kind) {
        GpuId& known = programs_[size_t(pass)][kind];
        return known ? known : known = shader_->Program(subShader_, pass, keywords_, kind);
    }
    Constants constants() const { return {constants_, stamp_}; }
    std::span<const GpuId> textures() const { return textures_; }
    int lightmapPlace() const { return lightmapPlace_; }
    bool Serves(const Material& material, const Shader& shader, int subShader) const {
        return &material_ == &material && shader_.get() == &shader && subShader_ == subShader;
    }

private:
    struct Seen {
        uint64_t material = 0, overrides = 0, globals = 0, keywords = 0, textures = 0;
        uint32_t generation = 0;
        bool operator==(const Seen&) const = default;
    };
    void Pack(const PropertySheet* overrides);
    void ReadStates(const PropertySheet* overrides);

    Material& material_;
    Strong<Shader> shader_;
    int subShader_;
    std::vector<Vec4> constants_, packed_;
    std::vector<GpuId> textures_;
    std::vector<DrawState> states_;
    std::vector<std::array<GpuId, Shader::Kinds>> programs_;
    uint64_t stamp_ = 0, round_ = 0;
    uint32_t keywords_ = 0;
    int lightmapPlace_ = -1;
    Seen seen_;
};

// The bindings of a material, or of a renderer with overrides: one for each sub-shader that they are drawn with.
class Bindings {
public:
    Binding& For(Material& material, Shader& shader, int subShader = 0);
    void Clear() { all_.clear(); }

private:
    std::vector<std::unique_ptr<Binding>> all_;
};

}  // namespace engine
