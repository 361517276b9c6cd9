#include "engine/render/Shader.h"

#include "engine/core/Lists.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"

namespace engine {
namespace {

struct Shaders {
    std::vector<Ref<Shader>> all;
    PropertySheet globals;
    std::vector<int> keywords;
    uint64_t keywordsStamp = 1;
};
Shaders& shaders() {
    static Shaders* all = new Shaders;
    return *all;
}

const char* const errorShader = R"glsl(
#pragma shader Error
#pragma vertex
void main() { gl_Position = _ViewProjection * WorldPosition(); }
#pragma fragment
void main() { fragColor = vec4(1, 0, 1, 1); }
)glsl";

}  // namespace

Shader::Shader(ShaderSource source) : source_(std::move(source)) {
    SetName(source_.name);
    for (const std::string& keyword : source_.keywords) keywordIds_.push_back(PropertyId(keyword));
    shaders().all.push_back(this);
}

Shader::~Shader() {
    for (Compiled& each : programs_)
        if (each.program.id()) Device::current()->FreeProgram(each.program.id());
}

Strong<Shader> Shader::From(std::string_view text, std::string_view fileName) {
    try {
        return MakeAsset<Shader>(ShaderSource::Parse(text, fileName));
    } catch (const std::exception& e) {
        LogError("shader {}", e.what());
        ShaderSource standIn = ShaderSource::Parse(errorShader, "built in");
        standIn.name = fileName;
        Strong<Shader> shader = MakeAsset<Shader>(std::move(standIn));
        shader->broken_ = true;
        return shader;
    }
}

Shader& Shader::error() {
    static Shader& shader = KeepForever(From(errorShader, "built in"));
    return shader;
}

// If several shaders have the same name, returns the newest, so that a patched bundle can replace a shader.
Shader* Shader::Find(std::string_view name) {
    RemoveDead(shaders().all);
    for (size_t i = shaders().all.size(); i-- > 0;)
        if (shaders().all[i]->name() == name) return shaders().all[i].get();
    return nullptr;
}

std::vector<Strong<Shader>> Shader::LoadFolder(const fs::path& folder) {
    std::vector<Strong<Shader>> shaders;
    for (const fs::path& file : FilesBelow(folder))
        if (file.extension() == ".glsl" && !file.filename().string().starts_with('.'))
            shaders.push_back(From(ReadTextFile(file), file.filename().string()));
    return shaders;
}

PropertySheet& Shader::globals() {
    return shaders().globals;
}

void Shader::EnableKeyword(const std::string& keyword) {
    if (IsKeywordEnabled(keyword)) return;
    shaders().keywords.push_back(PropertyId(keyword));
    ++shaders().keywordsStamp;
}
void Shader::DisableKeyword(const std::string& keyword) {
    if (std::erase(shaders().keywords, PropertyId(keyword))) ++shaders().keywordsStamp;
}
bool Shader::IsKeywordEnabled(const std::string& keyword) {
    return Contains(shaders().keywords, PropertyId(keyword));
}
uint64_t Shader::globalKeywordsStamp() {
    return shaders().keywordsStamp;
}

bool Shader::HasProperty(Property property) const {
    const ShaderProperty* found = FindProperty(property.id);
    return found && !found->global;
}

const ShaderProperty* Shader::FindProperty(int id) const {
    for (const ShaderProperty& property : source_.properties)
        if (property.id == id) return &property;
    return nullptr;
}

uint32_t Shader::KeywordBits(const std::vector<int>& materialKeywords) const {
    uint32_t bits = 0;
    for (size_t i = 0; i < keywordIds_.size(); ++i)
        if (Contains(materialKeywords, keywordIds_[i]) || Contains(shaders().keywords, keywordIds_[i])) bits |= 1u << i;
    return bits;
}

GpuId Shader::Program(int subShader, int pass, uint32_t keywordBits, uint32_t kind) {
    const uint64_t key = uint64_t(keywordBits) << 32 | uint64_t(subShader) << 16 | uint64_t(pass) << 8 | kind;
    auto known =
        std::find_if(programs_.begin(), programs_.end(), [&](const Compiled& each) { return each.key == key; });
    auto standIn = [&] {
        return this == &error() ? 0 : error().Program(0, 0, 0, kind & uint32_t(Skinned | Instanced));
    };
    if (known != programs_.end() && known->program.id()) return known->program.id();
    Device* device = Device::current();
    if (!device) return 0;
    if (known != programs_.end() && known->failed) return standIn();
    std::vector<std::string> defines;
    if (kind & Skinned) defines.emplace_back("SKINNED");
    if (kind & Instanced) defines.emplace_back("INSTANCED");
    if (kind & Lightmapped) defines.emplace_back("LIGHTMAP_ON");
    if (kind & Shadowed) defines.emplace_back("SHADOWED");
    for (size_t i = 0; i < source_.keywords.size(); ++i)
        if (keywordBits & 1u << i) defines.push_back(source_.keywords[i]);
    std::string problem;
    const ShaderPass& code = source_.subShaders[size_t(subShader)].passes[size_t(pass)];
    GpuId program = device->MakeProgram(source_.Program(code, defines), problem);
    if (!program) {
        if (!std::exchange(broken_, true))
            LogError("shader \"{}\" doesn't compile: {}", name(), problem.substr(0, problem.find('\n')));
    }
    if (known == programs_.end()) known = programs_.insert(known, {key, {}, false});
    known->program.Set(program);
    known->failed = !program;
    return program ? program : standIn();
}

}  // namespace engine
