// Materials that can be found by name, and the bundle paths of model appearances. This component is part of the start
// scene.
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

    // These functions return null or false, or do nothing, if the name is unknown or the start scene has no
    // MaterialConfigLoader.
    static const Material* GetMaterial(const std::string& name);
    // Returns the material `name + variant` if there is one, otherwise the material `variant`.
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
