// Animates the material of a UI image or text.
#pragma once

#include "client/common/components/MaterialPropertyProxy.h"
#include "engine/ui/Graphic.h"

namespace client {

class UIGraphicMaterialProperty : public MaterialPropertyAdvanceProxy {
public:
    Ref<Graphic> m_Graphic;  // defaults to the image or text of its own object

    // From this call on, the element uses a new copy of the material.
    void OnGraphicChanged() {
        InitialzeMaterial();
        m_Graphic->SetMaterial(animatedMaterial());
    }

    void Awake() override {
        MaterialPropertyAdvanceProxy::Awake();
        if (!m_Graphic) m_Graphic = GetComponent<Graphic>();
        OnGraphicChanged();
    }

    BOOST_DESCRIBE_CLASS(UIGraphicMaterialProperty, (MaterialPropertyAdvanceProxy), (m_Graphic, OnGraphicChanged), (),
                         ())
};

}  // namespace client
