// Lets an animation change shader properties: the animation changes the slots of this component, which are copied to a
// material in each frame. The slots of each type are used from 0 on, up to the first one without a name.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/render/Material.h"

namespace client {

class MaterialPropertyProxy : public Component {
public:
    Strong<Material> m_TargetMaterial;
    bool m_UseMaterialInstance = false;  // animate a private copy of the material
    Strong<Material> m_AnimatedMaterial;

    std::string m_FloatPropertyName0, m_FloatPropertyName1, m_FloatPropertyName2, m_FloatPropertyName3,
        m_FloatPropertyName4, m_FloatPropertyName5, m_FloatPropertyName6, m_FloatPropertyName7;
    float m_FloatProperty0 = 0, m_FloatProperty1 = 0, m_FloatProperty2 = 0, m_FloatProperty3 = 0, m_FloatProperty4 = 0,
          m_FloatProperty5 = 0, m_FloatProperty6 = 0, m_FloatProperty7 = 0;

    Material* animatedMaterial() const { return m_AnimatedMaterial.get(); }
    void InitialzeMaterial();
    virtual void OnInstanceMaterialCreate();  // creates a new private copy of the material
    void OnMaterialChange();
    virtual void InitProperty();
    virtual void UpdateProps();

    void Awake() override;
    void LateUpdate() override { UpdateProps(); }
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(MaterialPropertyProxy, (Component),
                         (m_TargetMaterial, m_UseMaterialInstance, m_AnimatedMaterial, m_FloatPropertyName0,
                          m_FloatPropertyName1, m_FloatPropertyName2, m_FloatPropertyName3, m_FloatPropertyName4,
                          m_FloatPropertyName5, m_FloatPropertyName6, m_FloatPropertyName7, m_FloatProperty0,
                          m_FloatProperty1, m_FloatProperty2, m_FloatProperty3, m_FloatProperty4, m_FloatProperty5,
                          m_FloatProperty6, m_FloatProperty7),
                         (), ())

protected:
    // Resolves the property ids of the slot names, up to the first empty one. The remaining ids keep their values.
    static void Resolve(std::vector<int>& ids, std::initializer_list<const std::string*> names);

private:
    Strong<Material> m_TargetMaterialInstance;
    std::vector<int> floats_;
};

class MaterialPropertyAdvanceProxy : public MaterialPropertyProxy {
public:
    std::string m_ColorPropertyName0, m_ColorPropertyName1, m_ColorPropertyName2, m_ColorPropertyName3;
    Color m_ColorProperty0, m_ColorProperty1, m_ColorProperty2, m_ColorProperty3;
    std::string m_VectorPropertyName0, m_VectorPropertyName1, m_VectorPropertyName2, m_VectorPropertyName3,
        m_VectorPropertyName4;
    Vec4 m_VectorProperty0, m_VectorProperty1, m_VectorProperty2, m_VectorProperty3, m_VectorProperty4;

    void InitProperty() override;
    void UpdateProps() override;

    BOOST_DESCRIBE_CLASS(MaterialPropertyAdvanceProxy, (MaterialPropertyProxy),
                         (m_ColorPropertyName0, m_ColorPropertyName1, m_ColorPropertyName2, m_ColorPropertyName3,
                          m_ColorProperty0, m_ColorProperty1, m_ColorProperty2, m_ColorProperty3, m_VectorPropertyName0,
                          m_VectorPropertyName1, m_VectorPropertyName2, m_VectorPropertyName3, m_VectorPropertyName4,
                          m_VectorProperty0, m_VectorProperty1, m_VectorProperty2, m_VectorProperty3,
                          m_VectorProperty4),
                         (), ())

private:
    std::vector<int> colors_, vectors_;
};

}  // namespace client
