// Burns a graphic away. The fields are animated, and copied into a private copy of the material.
#pragma once

#include "client/Common.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/Graphic.h"

namespace client {

class CSGUIRenderTextureBurn : public Component {
public:
    Strong<Material> m_SrcMaterial;
    Ref<Graphic> m_TargetGraphic;  // defaults to the graphic on the same object
    Color m_Color = Color::white;
    float m_LineWidth = 0, m_SmokeLineWidth = 0, m_BurnSmokeIntensity = 0, m_BurnAmount = 0, m_BurnIntensity = 0;

    void Init();
    void OnEnable() override { Init(); }
    void Update() override;

    BOOST_DESCRIBE_CLASS(CSGUIRenderTextureBurn, (Component),
                         (m_SrcMaterial, m_TargetGraphic, m_Color, m_LineWidth, m_SmokeLineWidth, m_BurnSmokeIntensity,
                          m_BurnAmount, m_BurnIntensity, Init),
                         (), ())

private:
    struct Value {
        const char* property;
        float CSGUIRenderTextureBurn::* field;
    };
    static const std::array<Value, 5> values;
    Strong<Material> m_TargetMaterial;
};

class CSGUIBlurScreenShotMapCameraController : public Component {
public:
    void Awake() override { LogError("This Script Should Be Deleted"); }
    BOOST_DESCRIBE_CLASS(CSGUIBlurScreenShotMapCameraController, (Component), (), (), ())
};

}  // namespace client
