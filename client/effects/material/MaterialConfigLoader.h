// Materials that are asked for by name, and where the looks of whole bodies lie. It stands in the start scene.
//
//     MaterialConfigLoader::CopyFromMaterial("ice", *proxy.material());
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/render/Material.h"

namespace engine {
class Graphic;
}

namespace client {

class MaterialConfigLoader : public Component {
public:
    std::vector<Strong<Material>> materials;

    // All of these do nothing for an unknown name, and without a library.
    static const Material* GetMaterial(const std::string& name);
    // One made for this variant of it, else the variant's own.
    static const Material* GetMaterial(const std::string& name, const std::string& variant);
    static bool CopyFromMaterial(const std::string& name, Material& target);
    static void SetMaterial(Graphic& image, const std::string& name);

    static std::string GetMaterialConfigPath(const std::string& materialName);

    void Awake() override;
    BOOST_DESCRIBE_CLASS(MaterialConfigLoader, (Component), (materials), (), ())

private:
    static inline Ref<MaterialConfigLoader> instance_;
    std::unordered_map<std::string, Strong<Material>> m_MaterialSource;
};

}  // namespace client
