// Interpolates one colour property of one renderer through a property block, without touching its material.
//
//     std::unique_ptr<MaterialPropertyBlockColor> fade = MaterialPropertyBlockColor::Get();
//     fade->nameId = PropertyId("_Color"); fade->endColor = Color::red; fade->renderer = &renderer;
//     fade->SetLerpColor(MaterialPropertyBlockUtlis::emptyMaterialPropertyBlock(), 0.5f);
#pragma once

#include "client/assets/pools/ObjectPool.h"
#include "engine/render/Renderer.h"

namespace client {

class MaterialPropertyBlockColor final : public IRecyclable {
public:
    int nameId = 0;  // 0: not set
    Color startColor, endColor;
    Ref<Renderer> renderer;

    static std::unique_ptr<MaterialPropertyBlockColor> Get() {
        return ObjectRecyclablePool<MaterialPropertyBlockColor>::Get();
    }
    static void Recycle(std::unique_ptr<MaterialPropertyBlockColor> setter) {
        ObjectRecyclablePool<MaterialPropertyBlockColor>::Recycle(std::move(setter));
    }
    void OnRecycle() override {
        renderer = nullptr;
        nameId = 0;
    }

    // Sets the property to this colour for the renderer. Returns false if the renderer is gone or no property has been
    // chosen. `block` is only used during the call.
    bool SetColor(PropertyBlock& block, const Color& color) {
        if (!renderer) nameId = 0;
        if (nameId == 0) return false;
        renderer->GetPropertyBlock(block);
        block.SetColor(nameId, color);
        renderer->SetPropertyBlock(&block);
        return true;
    }
    bool SetLerpColor(PropertyBlock& block, float t) { return SetColor(block, Lerp(startColor, endColor, Clamp01(t))); }
};

}  // namespace client
