// A shader defines how materials are drawn. ShaderSource.h describes the files.
//
//     Strong<Shader> shader = Shader::From(text, "Lit.glsl");
//     Material glass(Shader::Find("Scene/Glass"));
//     Shader::globals().SetVector("_Wind", {1, 0, 0, 0});    // for every shader that declares it
//     Shader::EnableKeyword("_RAIN");
//
// Programs are compiled when they are first needed. If one doesn't compile, the shader's name and the compiler's
// message are logged once, and everything that uses it is drawn in bright magenta.
#pragma once

#include "engine/core/Asset.h"
#include "engine/render/PropertySheet.h"
#include "engine/render/ShaderSource.h"
#include "engine/render/Texture.h"

namespace engine {

class Shader : public Asset {
public:
    explicit Shader(ShaderSource source);
    ~Shader() override;
    // Parses a shader. If its #pragma lines are invalid, logs the error and returns a shader that draws in magenta.
    static Strong<Shader> From(std::string_view text, std::string_view fileName = "shader");
    // Returns the loaded shader of that name, or null.
    static Shader* Find(std::string_view name);
    // Loads every .glsl file in a folder and its subfolders. The shaders stay loaded as long as the caller keeps the
    // result.
    static std::vector<Strong<Shader>> LoadFolder(const std::filesystem::path& folder);
    static Shader& error();

    static PropertySheet& globals();
    static void EnableKeyword(const std::string& keyword);
    static void DisableKeyword(const std::string& keyword);
    static bool IsKeywordEnabled(const std::string& keyword);
    static uint64_t globalKeywordsStamp();

    const std::vector<ShaderProperty>& properties() const { return source_.properties; }
    // Returns whether materials can set the property. Global properties don't count.
    bool HasProperty(Property property) const;
    const ShaderProperty* FindProperty(int id) const;
    const std::string& Tag(std::string_view name) const { return source_.subShaders[0].Tag(name); }
    int queue() const { return source_.subShaders[0].queue; }
    int passCount() const { return int(source_.subShaders[0].passes.size()); }
    bool isSupported() const { return !broken_; }

    // Internal, for drawing. A program is compiled for each combination of these bits.
    enum Kind : uint32_t { Plain = 0, Skinned = 1, Instanced = 2, Lightmapped = 4, Shadowed = 8, Kinds = 16 };
    const ShaderSource& source() const { return source_; }
    uint32_t KeywordBits(const std::vector<int>& materialKeywords) const;
    GpuId Program(int subShader, int pass, uint32_t keywordBits, uint32_t kind);

    BOOST_DESCRIBE_CLASS(Shader, (Asset), (), (), ())

private:
    struct Compiled {
        uint64_t key;
        GpuHandle program;
        bool failed;
    };
    ShaderSource source_;
    std::vector<int> keywordIds_;
    std::vector<Compiled> programs_;
    bool broken_ = false;
};

}  // namespace engine
