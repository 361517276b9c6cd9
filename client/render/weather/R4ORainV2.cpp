#include "client/render/weather/R4ORainV2.h"

#include "client/render/ShownCamera.h"
#include "client/render/weather/R4OEnvironmentV2.h"
#include "engine/core/Instantiate.h"
#include "engine/core/Time.h"
#include "engine/files/Files.h"
#include "engine/platform/Application.h"
#include "engine/platform/Platform.h"
#include "engine/render/Render.h"

namespace client {

void R4ORainV2::Start() {
    if (!m_RaindropMat) return SetEnabled(false);
    CreateResources();
    Publish();
}

void R4ORainV2::CreateResources() {
    const int size = std::max(1, RainTextureSize);
    m_RaindropGenerated = MakeAsset<RenderTexture>(size, size, m_Depth);
    m_RaindropGenerated->SetName("Raindrop");
    m_RaindropGenerated->SetWrap(TextureWrap::Repeat);
    m_RaindropMatRuntime = m_RaindropMat->Copy();
    SetRippleLevel(m_RippleLevel);
    SetRippleHeight(m_RippleHeight);
    if (m_RawImage) m_RawImage->SetTexture(m_RaindropGenerated.get());
    if (!m_R4OEnvironmentV2) m_R4OEnvironmentV2 = sceneObject().GetComponentInParent<R4OEnvironmentV2>(true);
    if (m_RainDropParticleSystemPrefab)
        m_RainDropParticleSystemTransform =
            &Instantiate(m_RainDropParticleSystemPrefab->root(), {.parent = &transform()}).transform();
}

void R4ORainV2::OnEnable() {
    if (m_RaindropGenerated) Publish();
}
void R4ORainV2::EnableRainDropScreenEffect(bool flag) {
    RainDropRTSpace* drops = RainDropRTSpace::Instance();
    if (flag && rains_ && m_ActiveRainDrop && drops)
        lens_.Set(drops->shown, m_ActiveRainDrop);
    else
        lens_.End();
}
void R4ORainV2::Publish() {
    values_.SetKeyword("WEATHER_RAIN", true);
    values_.SetTexture("_RippleTex", m_RaindropGenerated.get());
    values_.SetTexture("_ReflectionTex", m_ReflectionTex.get());
}

void R4ORainV2::OnDisable() {
    values_.Release();
    lens_.End();
    daylight_.End();
    rains_ = false;
}

void R4ORainV2::SetRippleHeight(float height) {
    m_RippleHeight = height;
    if (m_RaindropMatRuntime) m_RaindropMatRuntime->SetFloat("_RippleHeight", height);
}
void R4ORainV2::SetRippleLevel(int level) {
    m_RippleLevel = level;
    for (int i = 1; m_RaindropMatRuntime && i <= 4; ++i)
        m_RaindropMatRuntime->SetKeyword(fmt::format("RIPPLE_L{}", i), i == level);
}

void R4ORainV2::Update() {
    const bool rains = m_Rain > 0 && m_RaindropGenerated;
    if (std::exchange(rains_, rains) != rains) EnableRainDropScreenEffect(rains);
    if (!rains) return;
    if (!Time::IsDue(m_UpdatePass, m_UpdateInterval)) return;
    DrawRipples();
    if (m_R4OEnvironmentV2) daylight_.Set(m_R4OEnvironmentV2->weatherAmbient, m_RainAmbientCurve.Evaluate(m_Rain));
    PlaceParticles();
}

void R4ORainV2::DrawRipples() {
    static const int rainTime = PropertyId("_RainTime"), intensity = PropertyId("_RainIntensity");
    const double now = Time::exactTime();
    auto phase = [&](double speed, double offset) {
        return float(std::fmod((speed * now + offset) * m_TimeMultiply, 1));
    };
    m_RaindropMatRuntime->SetVector(
        rainTime, {phase(tMul.x, tAdd.x), phase(tMul.y, tAdd.y), phase(tMul.z, tAdd.z), phase(tMul.w, tAdd.w)});
    values_.SetFloat(intensity, m_Rain);
    // a frame that isn't rendered needs no ripple texture; the next rendered frame draws it completely
    if (!Render::draws) return;
    Render::Blit(m_RaindropMap ? *m_RaindropMap : Texture::white(), *m_RaindropGenerated, m_RaindropMatRuntime.get());
    if (Application::isDebugBuild && SaveTexture && index < Count)
        WriteAtomically(fs::path(Platform::persistentData) / "Test" / fmt::format("{}.png", index++),
                        EncodePng(m_RaindropGenerated->Read()));
}

void R4ORainV2::PlaceParticles() {
    const Camera* camera = ShownCamera();
    if (!m_RainDropParticleSystemTransform || !camera) return;
    const Transform& eye = camera->transform();
    const Vec3 forward = eye.forward();
    m_RainDropParticleSystemTransform->SetRotation(Quat::Euler(0, eye.eulerAngles().y, 0));
    m_RainDropParticleSystemTransform->SetPosition(eye.position() +
                                                   Vec3{forward.x, 0, forward.z} * m_RainDropParticleSystemDistance);
}

}  // namespace client
