// A coloured rectangle in an overhead display in the scene. Its alpha depends on the distance.
#pragma once

#include "client/hud/world/HUD3DBillboard.h"
#include "client/hud/world/HUD3DElementInfo.h"
#include "engine/render/Material.h"

namespace client {

class HUD3DQuad : public HUD3DElementInfo, public IHUD3DDistanceAlpha {
public:
    Strong<Material> material;

    // Sets the colour, but keeps the present alpha.
    void SetColor(const Color& color) {
        _color = color.withAlpha(_color.a);
        Paint();
    }
    void SetDisanceAplha(float distanceAlpha) override {
        if (distanceAlpha == _color.a) return;
        _color.a = distanceAlpha;
        if (sceneObject().activeInHierarchy()) Paint();
    }

    void OnEnable() override { Paint(); }

    BOOST_DESCRIBE_CLASS(HUD3DQuad, (HUD3DElementInfo), (material), (), ())

private:
    void Paint();
    Color _color = Color::white;
};

}  // namespace client
