#include "engine/render/ShaderSource.h"

#include <charconv>
#include <sstream>

#include "engine/core/Errors.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/render/PropertySheet.h"

namespace engine {
namespace {

using Words = std::vector<std::string>;
constexpr int maxConstants = 200;  // vectors; every phone supports that many
constexpr size_t maxTextures = 16;
const char* const holesKeyword = "_ALPHA_GRID";

Words Split(const std::string& line) {
    std::istringstream in(line);
    Words words;
    for (std::string word; in >> word && !word.starts_with("//");) words.push_back(word);
    return words;
}

class Parser {
public:
    Parser(std::string_view text, std::string_view file) : file_(file) {
        source_.subShaders.emplace_back();
        std::istringstream in{std::string(text)};
        for (std::string line; std::getline(in, line); ++number_) {
            Words words = Split(line);
            if (words.size() >= 2 && words[0] == "#") {  // "# pragma", which GLSL allows
                words[1].insert(0, "#");
                words.erase(words.begin());
            }
            const bool isPragma = words.size() >= 2 && words[0] == "#pragma";
            if (isPragma && Directive(words)) {
                *code_ += '\n';  // an empty line, to keep the line numbers
                continue;
            }
            *code_ += line + '\n';
            if (isPragma) TellUnknown(words[1]);
        }
    }

    ShaderSource Finish() {
        if (source_.name.empty()) Fail("the shader has no name: #pragma shader NAME");
        for (SubShader& sub : source_.subShaders)
            if (sub.passes.empty()) Fail("nothing to draw: #pragma vertex and #pragma fragment are missing");
        LayOut();
        return std::move(source_);
    }

private:
    [[noreturn]] void Fail(const std::string& what) const {
        throw FormatError(fmt::format("{}:{}: {}", file_, number_, what));
    }

    // Logs an unknown #pragma, but only once, since a shader may be parsed again. Doesn't log those that are meant for
    // the graphics driver, such as "#pragma optimize(off)".
    void TellUnknown(const std::string& pragma) const {
        if (pragma.starts_with("optimize") || pragma.starts_with("debug") || pragma == "STDGL") return;
        static auto* told = new std::set<std::string>;
        if (const std::string place = fmt::format("{}:{}", file_, number_); told->insert(place).second)
            LogWarning("{}: unknown #pragma {}, which is ignored", place, pragma);
    }

    float Number(const std::string& word) const {
        float value = 0;
        auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), value);
        if (error != std::errc() || end != word.data() + word.size()) Fail(fmt::format("\"{}\" is no number", word));
        return value;
    }

    int Whole(const std::string& word, int low, int high) const {
        const float value = Number(word);
        if (!(value >= float(low) && value <= float(high)))
            Fail(fmt::format("{} is not between {} and {}", word, low, high));
        return int(value);
    }

    template <class T>
    T Choice(const std::string& word, std::initializer_list<std::pair<const char*, T>> choices) const {
        for (auto& [name, value] : choices)
            if (word == name) return value;
        std::string known;
        for (auto& [name, value] : choices) known += fmt::format("{}{}", known.empty() ? "" : ", ", name);
        Fail(fmt::format("\"{}\" is none of: {}", word, known));
    }

    // Applies one #pragma line to the parsed source. Returns false for an unknown #pragma, which then stays in the
    // code.
    bool Directive(const Words& w) {
        const std::string& what = w[1];
        auto need = [&](size_t count) {
            if (w.size() < count + 2) Fail(fmt::format("#pragma {} needs at least {} arguments", what, count));
        };
        if (what == "shader") {
            need(1);
            source_.name = w[2];
            for (size_t i = 3; i < w.size(); ++i) source_.name += " " + w[i];
        } else if (what == "queue") {
            need(1);
            sub().queue = std::isdigit(static_cast<unsigned char>(w[2][0])) ? Whole(w[2], 0, 8191)
                                                                            : Choice<int>(w[2], {{"background", 1000},
                                                                                                 {"geometry", 2000},
                                                                                                 {"cutout", 2450},
                                                                                                 {"transparent", 3000},
                                                                                                 {"overlay", 4000}});
        } else if (what == "tag") {
            need(2);
            sub().tags.emplace_back(w[2], w[3]);
        } else if (what == "grab") {
            need(1);
            sub().grab = w[2];
        } else if (what == "property" || what == "global") {
            need(2);
            AddProperty(w);
        } else if (what == "instanced") {
            need(1);
            for (size_t i = 2; i < std::min<size_t>(w.size(), 4); ++i) Known(w[i]).instanced = int(i) - 2;
        } else if (what == "keywords") {
            source_.keywords.insert(source_.keywords.end(), w.begin() + 2, w.end());
            if (source_.keywords.size() > 28) Fail("more than 28 keywords");
        } else if (what == "holes") {
            source_.hasHoles = true;
            Directive({"#pragma", "keywords", holesKeyword});
            Directive({"#pragma", "property", "float", "_gridAlpha", "1"});
        } else if (what == "subshader") {
            source_.subShaders.emplace_back();
            state_ = {};
            code_ = &source_.shared;
            *code_ += fmt::format("#line {}\n", number_);
        } else if (what == "pass") {
            passName_ = w.size() > 2 ? w[2] : "";
            code_ = &unused_;
        } else if (what == "vertex") {
            ShaderPass& pass = sub().passes.emplace_back();
            pass.name = passName_;
            pass.state = state_;
            pass.vertexLine = number_;
            code_ = &pass.vertex;
            if (w.size() > 2) {
                const bool standard = Choice<bool>(w[2], {{"standard", true}, {"screen", false}});
                pass.varyings = standard ? standardVaryings : screenVaryings;
                pass.vertex = standard ? standardVertex : screenVertex;
                if (!standard) {
                    pass.state.cull = CullMode::Off;
                    pass.state.depthTest = DepthTest::Off;
                    pass.state.depthWrite = false;
                }
            }
        } else if (what == "fragment") {
            if (sub().passes.empty()) Fail("#pragma fragment comes after #pragma vertex");
            code_ = &sub().passes.back().fragment;
            sub().passes.back().fragmentLine = number_;
        } else {
            return State(w);
        }
        return true;
    }

    bool State(const Words& w) {
        const std::string word = w.size() > 2 ? w[2] : "";
        if (w[1] == "cull")
            state_.cull =
                Choice<CullMode>(word, {{"off", CullMode::Off}, {"front", CullMode::Front}, {"back", CullMode::Back}});
        else if (w[1] == "zwrite")
            state_.depthWrite = Choice<bool>(word, {{"on", true}, {"off", false}});
        else if (w[1] == "ztest")
            state_.depthTest = Choice<DepthTest>(word, {{"less", DepthTest::Less},
                                                        {"lequal", DepthTest::LessEqual},
                                                        {"equal", DepthTest::Equal},
                                                        {"greater", DepthTest::Greater},
                                                        {"always", DepthTest::Always},
                                                        {"off", DepthTest::Off}});
        else if (w[1] == "colormask")
            state_.colorMask = uint8_t(Whole(word, 0, 15));
        else if (w[1] == "offset")
            state_.depthOffset = int8_t(Whole(word, -100, 100));
        else if (w[1] == "blend")
            Blend(word);
        else
            return false;
        return true;
    }

    void Blend(const std::string& word) {
        using F = BlendFactor;
        // Alpha has its own factors: drawing something translucent onto an opaque surface leaves the surface's alpha
        // opaque.
        auto factors = Choice<std::array<F, 4>>(
            word, {{"none", {F::One, F::Zero, F::One, F::Zero}},
                   {"alpha", {F::SrcAlpha, F::OneMinusSrcAlpha, F::One, F::OneMinusSrcAlpha}},
                   {"premultiplied", {F::One, F::OneMinusSrcAlpha, F::One, F::OneMinusSrcAlpha}},
                   {"add", {F::SrcAlpha, F::One, F::Zero, F::One}},
                   {"screen", {F::One, F::OneMinusSrcColor, F::Zero, F::One}},
                   {"multiply", {F::DstColor, F::Zero, F::Zero, F::One}}});
        state_.source = factors[0];
        state_.destination = factors[1];
        state_.sourceAlpha = factors[2];
        state_.destinationAlpha = factors[3];
    }

    void AddProperty(const Words& w) {
        ShaderProperty property;
        property.global = w[1] == "global";
        property.kind = Choice<PropertyKind>(w[2], {{"float", PropertyKind::Float},
                                                    {"color", PropertyKind::Color},
                                                    {"vector", PropertyKind::Vector},
                                                    {"matrix", PropertyKind::Matrix},
                                                    {"vectors", PropertyKind::Vectors},
                                                    {"texture", PropertyKind::Texture}});
        property.name = w[3];
        property.id = PropertyId(w[3]);
        if (property.kind == PropertyKind::Color) property.initial = Vec4::one;
        if (property.kind == PropertyKind::Matrix) property.count = 4;
        if (property.kind == PropertyKind::Texture) {
            if (w.size() > 4 && w[4] != "exact") property.plainTexture = w[4];
            property.isExact = std::find(w.begin() + 4, w.end(), "exact") != w.end();
        } else if (property.kind == PropertyKind::Vectors) {
            if (w.size() > 4) property.count = Whole(w[4], 1, maxConstants);
        } else {
            float* parts[] = {&property.initial.x, &property.initial.y, &property.initial.z, &property.initial.w};
            for (size_t i = 4; i < std::min<size_t>(w.size(), 8); ++i) *parts[i - 4] = Number(w[i]);
        }
        source_.properties.push_back(std::move(property));
    }

    ShaderProperty& Known(const std::string& name) {
        for (ShaderProperty& property : source_.properties)
            if (property.name == name) return property;
        Fail(fmt::format("no property \"{}\" above this line", name));
    }

    bool Mentions(const std::string& word) const {
        auto has = [&](const std::string& code) { return code.find(word) != std::string::npos; };
        if (has(source_.shared)) return true;
        for (const SubShader& sub : source_.subShaders)
            for (const ShaderPass& pass : sub.passes)
                if (has(pass.vertex) || has(pass.fragment)) return true;
        return false;
    }

    void LayOut() {
        // Shaders that read the object's own values can't be instanced: these would be the same for all instances.
        if (Mentions("_Object"))
            for (SubShader& sub : source_.subShaders) sub.tags.emplace_back("Instances", "No");
        for (ShaderProperty& property : source_.properties) {
            if (property.kind == PropertyKind::Texture) {
                property.place = int(source_.textures.size());
                source_.textures.push_back(property.name);
                if (Mentions(property.name + "_ST")) property.tiling = source_.constantCount++;
            } else {
                property.place = source_.constantCount;
                source_.constantCount += property.count;
            }
        }
        if (source_.textures.size() > maxTextures) Fail(fmt::format("more than {} textures", maxTextures));
        // The tags tell which shaders need the camera's depth, and which ones a shadow map, an additional texture.
        const bool showsShadows = Mentions("Lit(") && source_.textures.size() < maxTextures;
        for (SubShader& sub : source_.subShaders) {
            if (Mentions("Softened(")) sub.tags.emplace_back("SoftParticles", "Yes");
            if (showsShadows) sub.tags.emplace_back("Shadows", "Yes");
        }
        if (source_.constantCount > maxConstants)
            Fail(fmt::format("its properties need {} vectors, but only {} are available", source_.constantCount,
                             maxConstants));
    }

    SubShader& sub() { return source_.subShaders.back(); }

    std::string file_;
    ShaderSource source_;
    DrawState state_;
    std::string passName_, unused_;
    std::string* code_ = &source_.shared;
    int number_ = 1;
};

void Declare(std::string& text, const ShaderProperty& p, bool instances) {
    if (p.kind == PropertyKind::Texture) {
        text += fmt::format("uniform sampler2D {};\n", p.name);
        if (p.tiling >= 0) text += fmt::format("#define {}_ST _Material[{}]\n", p.name, p.tiling);
    } else if (instances && p.instanced >= 0) {
        text += fmt::format("#define {} {}{}\n", p.name, p.instanced ? "aInstanceVector" : "aInstanceColor",
                            p.kind == PropertyKind::Float ? ".x" : "");
    } else if (p.kind == PropertyKind::Matrix) {
        text += fmt::format("#define {} mat4(_Material[{}], _Material[{}], _Material[{}], _Material[{}])\n", p.name,
                            p.place, p.place + 1, p.place + 2, p.place + 3);
    } else if (p.kind == PropertyKind::Vectors) {
        text += fmt::format("#define {}(i) _Material[{} + (i)]\n", p.name, p.place);
    } else {
        text += fmt::format("#define {} _Material[{}]{}\n", p.name, p.place, p.kind == PropertyKind::Float ? ".x" : "");
    }
}

// Renames the shader's main function, and calls it only for the pixels that aren't discarded.
std::string WithHoles(std::string fragment) {
    return fragment.insert(fragment.find("#define"), "#define main Solid\n") +
           "\n#undef main\nvoid main() {\n    if (GridHides(_gridAlpha)) discard;\n    Solid();\n}\n";
}

}  // namespace

const std::string& SubShader::Tag(std::string_view name) const {
    static const std::string none;
    for (auto& [tag, value] : tags)
        if (tag == name) return value;
    return none;
}

ShaderSource ShaderSource::Parse(std::string_view text, std::string_view fileName) {
    return Parser(WithoutByteOrderMark(text), fileName).Finish();
}

ProgramSource ShaderSource::Program(const ShaderPass& pass, const std::vector<std::string>& defines) const {
    std::string head = fmt::format("#version 300 es\n//{} {}\n", name, fmt::join(defines, " "));
    for (const std::string& define : defines) head += fmt::format("#define {} 1\n", define);
    const auto isOn = [&](const char* define) { return Contains(defines, define); };
    auto stage = [&](const char* kind, const std::string& code, int line) {
        bool instances = kind[0] == 'V' && isOn("INSTANCED");
        std::string text = head + fmt::format("#define {} 1\n", kind) + shaderPrelude;
        if (constantCount) text += fmt::format("uniform vec4 _Material[{}];\n", constantCount);
        for (const ShaderProperty& property : properties) Declare(text, property, instances);
        return text + pass.varyings + "#line 1\n" + shared + fmt::format("#line {}\n", line) + code;
    };
    std::string fragment = stage("FRAGMENT", pass.fragment, pass.fragmentLine);
    if (hasHoles && isOn(holesKeyword)) fragment = WithHoles(fragment);
    ProgramSource program{stage("VERTEX", pass.vertex, pass.vertexLine), std::move(fragment), textures};
    if (isOn("SHADOWED")) program.textures.emplace_back("_LightShadowMap");
    return program;
}

}  // namespace engine
