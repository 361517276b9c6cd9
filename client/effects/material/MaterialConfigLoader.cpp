#include "client/effects/material/MaterialConfigLoader.h"

#include "engine/core/Log.h"
#include "engine/text/Text.h"
#include "engine/ui/Graphic.h"

namespace client {

void MaterialConfigLoader::Awake() {
    instance_ = this;
    for (const Strong<Material>& each : materials)
        if (each && !m_MaterialSource.try_emplace(each->name(), each).second)
            LogError("two materials are named \"{}\"; the first one counts", each->name());
}

const Material* MaterialConfigLoader::GetMaterial(const std::string& name) {
    if (!instance_) return nullptr;
    auto found = instance_->m_MaterialSource.find(name);
    return found == instance_->m_MaterialSource.end() ? nullptr : found->second.get();
}
const Material* MaterialConfigLoader::GetMaterial(const std::string& name, const std::string& variant) {
    const Material* own = GetMaterial(name + variant);
    return own || variant.empty() ? own : GetMaterial(variant);
}

bool MaterialConfigLoader::CopyFromMaterial(const std::string& name, Material& target) {
    const Material* source = GetMaterial(name);
    if (!source) return false;
    target.SetShader(source->shader());
    target.CopyPropertiesFrom(*source);
    return true;
}
void MaterialConfigLoader::SetMaterial(Graphic& image, const std::string& name) {
    if (const Material* source = GetMaterial(name)) image.SetMaterial(const_cast<Material*>(source));
}

std::string MaterialConfigLoader::GetMaterialConfigPath(const std::string& materialName) {
    return fmt::format("materialconfig/sharedres/{}.ab", ToLower(materialName));
}

}  // namespace client
