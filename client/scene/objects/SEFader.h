// Fades all renderers below an object. Usually an animation clip changes `m_Alpha`.
#pragma once

#include "client/Common.h"
#include "engine/core/ClaimsByObject.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Renderer.h"

namespace client {

class SEFader : public Component {
public:
    float m_Alpha = 1;
    Ref<Transform> m_Target;  // if not set, its own object

    // Sets the opacity: 0 hides the renderers, 1 restores their original state.
    void SetFade(float fade);

    void Awake() override;
    void Update() override;
    BOOST_DESCRIBE_CLASS(SEFader, (Component), (m_Alpha, m_Target, SetFade), (), ())

private:
    struct Part {
        Ref<Renderer> renderer;
        Materials materials;  // the renderer's original materials
    };
    static void Restore(Renderer& renderer, const Materials& found);
    static void Fade(Renderer& renderer, const Materials& found, float alpha);

    float m_CurrentAlpha = -1;
    std::vector<Part> parts_;
    std::vector<Claim<bool>> hidden_;
};

}  // namespace client
