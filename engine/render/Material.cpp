/*
 * Keeps a material's property values, keyword ids, tags and queue on top of a shader. Replacing
 * the shader, changing keywords or copying values calls Touch, while a new shader or queue raises
 * the global orderChanges, which tells that the drawing order may be outdated. Tags and initial
 * vectors come from the shader where the material has none.
 */
#include "engine/render/Material.h"

#include "engine/core/Lists.h"

namespace engine {

uint64_t Material::orderChanges = 1;

Material::Material(Shader* shader) : shader_(shader) {
    if (shader) SetName(shader->name());
    Touch();
}
Material::~Material() = default;

// The copy refers to the same shader but starts with bindings of its own.
Strong<Material> Material::Copy() const {
    Strong<Material> copy = MakeAsset<Material>(shader_.get());
    copy->SetName(name());
    copy->CopyPropertiesFrom(*this);
    copy->tags_ = tags_;
    copy->queue_ = queue_;
    copy->instancing = instancing;
    return copy;
}

void Material::CopyPropertiesFrom(const Material& other) {
    PropertySheet::operator=(other);
    keywords_ = other.keywords_;
    Touch();
}

void Material::SetShader(Shader* shader) {
    if (shader_.held() == shader) return;
    shader_ = shader;
    ++orderChanges;
    Touch();
}

void Material::EnableKeyword(const std::string& keyword) {
    // Keeps each id in the list once and avoids a Touch when nothing changes.
    if (IsKeywordEnabled(keyword)) return;
    keywords_.push_back(PropertyId(keyword));
    Touch();
}
void Material::DisableKeyword(const std::string& keyword) {
    if (std::erase(keywords_, PropertyId(keyword))) Touch();
}
bool Material::IsKeywordEnabled(const std::string& keyword) const {
    return Contains(keywords_, PropertyId(keyword));
}
std::vector<std::string> Material::keywords() const {
    std::vector<std::string> names;
    for (int id : keywords_) names.push_back(PropertyName(id));
    return names;
}

void Material::SetQueue(int queue) {
    queue_ = queue;
    ++orderChanges;
}

std::string Material::Tag(const std::string& name) const {
    for (auto& [tag, value] : tags_)
        if (tag == name) return value;
    return shader_ ? shader_->Tag(name) : "";
}
void Material::SetTag(const std::string& name, const std::string& value) {
    // Erasing first replaces an old value. An empty value only removes the tag, so that Tag falls
    // back to the shader's.
    std::erase_if(tags_, [&](auto& tag) { return tag.first == name; });
    if (!value.empty()) tags_.emplace_back(name, value);
}

// Scale and offset share one vector: (2, 3, 0.5, 0) in "_MainTex_ST" means scale (2, 3) and offset
// (0.5, 0).
static Vec4 Tiling(const Material& material, const std::string& name) {
    const Vec4* tiling = material.FindVector(PropertyId(name + "_ST"));
    return tiling ? *tiling : Vec4{1, 1, 0, 0};
}
Vec2 Material::textureScale(const std::string& name) const {
    return {Tiling(*this, name).x, Tiling(*this, name).y};
}
Vec2 Material::textureOffset(const std::string& name) const {
    return {Tiling(*this, name).z, Tiling(*this, name).w};
}
void Material::SetTextureScale(const std::string& name, Vec2 scale) {
    // Reads the offset first, since writing the vector replaces both halves.
    Vec2 offset = textureOffset(name);
    SetVector(name + "_ST", {scale.x, scale.y, offset.x, offset.y});
}
void Material::SetTextureOffset(const std::string& name, Vec2 offset) {
    Vec2 scale = textureScale(name);
    SetVector(name + "_ST", {scale.x, scale.y, offset.x, offset.y});
}

const Vec4* Material::InitialVector(int id) const {
    const ShaderProperty* property = shader_ ? shader_->FindProperty(id) : nullptr;
    return property && property->kind != PropertyKind::Texture ? &property->initial : nullptr;
}

}  // namespace engine
