// Animates the material of an image or a text.
#pragma once

#include "client/common/components/MaterialPropertyProxy.h"
#include "engine/ui/Graphic.h"

namespace client {

class UIGraphicMaterialProperty : public MaterialPropertyAdvanceProxy {
public:
    Ref<Graphic> m_Graphic;  // that of its own object when none is set

    // A fresh copy of the material is worn from this call on.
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
