#include "client/render/shader/GlobalShaderValues.h"

#include "engine/core/Lists.h"
#include "engine/render/Shader.h"

namespace client {

std::unordered_map<int, std::vector<GlobalShaderValues::Claim>>& GlobalShaderValues::claims() {
    static auto& claims = *new std::unordered_map<int, std::vector<Claim>>;
    return claims;
}
std::map<std::string, std::vector<const GlobalShaderValues*>>& GlobalShaderValues::keywords() {
    static auto& keywords = *new std::map<std::string, std::vector<const GlobalShaderValues*>>;
    return keywords;
}

void GlobalShaderValues::Apply(int property, const Value& value) {
    PropertySheet& globals = Shader::globals();
    if (auto* vector = std::get_if<Vec4>(&value))
        globals.SetVector(property, *vector);
    else if (auto* matrix = std::get_if<Matrix4>(&value))
        globals.SetMatrix(property, *matrix);
    else
        globals.SetTexture(property, std::get<Strong<Texture>>(value).get());
}

void GlobalShaderValues::Set(int property, Value value) {
    std::vector<Claim>& list = claims()[property];
    auto mine = std::find_if(list.begin(), list.end(), [this](const Claim& each) { return each.owner == this; });
    if (mine == list.end()) {
        properties_.push_back(property);
        mine = list.insert(mine, {this, {}});
    }
    mine->value = std::move(value);
    if (mine == list.end() - 1) Apply(property, mine->value);
}

void GlobalShaderValues::Remove(Property property) {
    if (!RemoveFirst(properties_, property.id)) return;
    std::vector<Claim>& list = claims()[property.id];
    const bool applied = list.back().owner == this;
    std::erase_if(list, [this](const Claim& each) { return each.owner == this; });
    if (!applied) return;
    if (list.empty())
        Shader::globals().Remove(property);
    else
        Apply(property.id, list.back().value);
}

void GlobalShaderValues::SetKeyword(const std::string& keyword, bool on) {
    if (keyword.empty() || Contains(keywords_, keyword) == on) return;
    std::vector<const GlobalShaderValues*>& owners = keywords()[keyword];
    if (on) {
        keywords_.push_back(keyword);
        owners.push_back(this);
        Shader::EnableKeyword(keyword);
    } else {
        RemoveFirst(owners, this);
        if (owners.empty()) Shader::DisableKeyword(keyword);
        RemoveFirst(keywords_, std::string(keyword));
    }
}

void GlobalShaderValues::Release() {
    while (!properties_.empty()) Remove(properties_.back());
    while (!keywords_.empty()) SetKeyword(std::string(keywords_.back()), false);
}

}  // namespace client
