#include "client/render/quality/QualityUIControl.h"

#include "client/render/quality/CustomQuality.h"
#include "engine/render/Render.h"
#include "engine/text/Text.h"

namespace client {
namespace {

struct SliderRow {
    Ref<Slider> QualityUIControl::* control;
    int (*read)();
    void (*write)(int value);
};
constexpr SliderRow sliders[] = {
    {&QualityUIControl::m_TotalSlider, CustomQuality::totalQuality, CustomQuality::SetTotalQuality},
    {&QualityUIControl::m_BoneSlider, CustomQuality::skinWeights, CustomQuality::SetSkinWeights},
    {&QualityUIControl::m_TextureSlider, CustomQuality::textureQuality, CustomQuality::SetTextureQuality},
    {&QualityUIControl::m_VsyncSlider, CustomQuality::vSyncCount, CustomQuality::SetVSyncCount}};

struct ToggleRow {
    Ref<Toggle> QualityUIControl::* control;
    bool (*read)();
    void (*write)(bool isOn);
};
constexpr ToggleRow toggles[] = {
    {&QualityUIControl::m_AnisotropicToggle, CustomQuality::anisotropicFiltering,
     CustomQuality::SetAnisotropicFiltering},
    {&QualityUIControl::m_AliasingToggle, CustomQuality::antiAliasing, CustomQuality::SetAntiAliasing},
    {&QualityUIControl::m_BillboardToggle, [] { return Quality::current().billboardsFaceCameraPosition; },
     [](bool isOn) { Quality::current().billboardsFaceCameraPosition = isOn; }},
    {&QualityUIControl::m_ParticleToggle, [] { return Quality::current().softParticles; },
     [](bool isOn) { Quality::current().softParticles = isOn; }}};

}  // namespace

void QualityUIControl::Awake() {
    for (const SliderRow& row : sliders)
        if (Slider* slider = (this->*row.control).get())
            slider->onValueChanged.Add([this, &row](float value) {
                row.write(int(value));
                if (row.control == &QualityUIControl::m_TotalSlider)
                    Refresh();  // the level has changed the other
                                // settings
            });
    for (const ToggleRow& row : toggles)
        if (Toggle* toggle = (this->*row.control).get()) toggle->onValueChanged.Add(row.write);
}

void QualityUIControl::Refresh() {
    for (const SliderRow& row : sliders)
        if (const auto& slider = this->*row.control) slider->SetValue(float(row.read()));
    for (const ToggleRow& row : toggles)
        if (const auto& toggle = this->*row.control) toggle->SetIsOn(row.read());
    if (m_HorizontalInput) m_HorizontalInput->SetText(std::to_string(Render::screenWidth()));
    if (m_VerticalInput) m_VerticalInput->SetText(std::to_string(Render::screenHeight()));
}

void QualityUIControl::OnClose() {
    if (m_Root) m_Root->SetActive(false);
}
void QualityUIControl::OnConfirm() {
    if (!m_HorizontalInput || !m_VerticalInput) return;
    const std::optional<int> width = ParseNumber<int>(m_HorizontalInput->text()),
                             height = ParseNumber<int>(m_VerticalInput->text());
    if (width && height) CustomQuality::SetResolution(*width, *height);
}

}  // namespace client
