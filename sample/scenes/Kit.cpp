/*
 * Builds what the sample scenes are made of: a camera, a light, painted meshes, signs, generated
 * textures and a bell sound. Eye comes first, because through Prepare it loads the shaders that
 * Paint finds by name, declares the camera's tag and registers the component type that EachFrame
 * adds. A material then goes from Paint into Put, as Ground shows. Each generated texture is
 * painted by Painted on the first call and kept in a function static, so that later calls return
 * the same object.
 */
#include "sample/scenes/Kit.h"

#include "engine/core/Naming.h"
#include "engine/core/Time.h"
#include "engine/ui/text/TextMeshRenderer.h"

namespace sample {

void StockShaders() {
    // The static pointer makes later calls do nothing. The vector is never deleted, so its strong
    // references hold the shaders until the process ends and no destructor runs at exit.
    static const auto* shaders =
        new std::vector<Strong<Shader>>(Shader::LoadFolder("sample/content/preload/shaderloader_pak.ab"));
    (void)shaders;
}

static void Prepare() {
    StockShaders();
    Tags::Declare({"MainCamera"});
    Register<Everyframe>("sample.Everyframe");
    Shader::globals().Clear();  // removes values that the previous scene has left
    RenderSettings& settings = RenderSettings::active();
    settings.ambientMode = AmbientMode::Trilight;
    settings.ambientSkyColor = {0.46f, 0.52f, 0.62f, 1};
    settings.ambientEquatorColor = {0.40f, 0.40f, 0.42f, 1};
    settings.ambientGroundColor = {0.26f, 0.24f, 0.20f, 1};
}

Camera& Eye(const Vec3& from, const Vec3& to, float fieldOfView) {
    Prepare();
    SceneObject& object = SceneObject::Create("Eye");
    object.SetTag("MainCamera");
    object.transform().SetPosition(from);
    object.transform().LookAt(to);
    Camera& camera = object.AddComponent<Camera>();
    camera.fieldOfView = fieldOfView;
    camera.farPlane = 300;
    return camera;
}

Light& Sun(const Vec3& eulerAngles, float intensity) {
    SceneObject& object = SceneObject::Create("Sun");
    object.transform().SetEulerAngles(eulerAngles);
    Light& light = object.AddComponent<Light>();
    light.color = {1, 0.95f, 0.86f, 1};
    light.intensity = intensity;
    return light;
}

Strong<Material> Paint(const char* shader, const Color& color, Texture* texture) {
    Strong<Material> material = MakeAsset<Material>(Shader::Find(shader));
    // Shaders without a _Color property get the colour as _TintColor instead.
    material->SetColor(material->HasProperty("_Color") ? "_Color" : "_TintColor", color);
    if (texture) material->SetTexture("_MainTex", texture);
    return material;
}

MeshRenderer& Put(Mesh& mesh, const Strong<Material>& material, const Vec3& position, const Vec3& scale,
                  const Vec3& eulerAngles) {
    SceneObject& object = SceneObject::Create(mesh.name());
    object.transform().SetPosition(position);
    object.transform().SetEulerAngles(eulerAngles);
    object.transform().SetLocalScale(scale);
    MeshRenderer& renderer = object.AddComponent<MeshRenderer>();
    renderer.SetMesh(&mesh);
    renderer.SetSharedMaterial(material.get());
    return renderer;
}

MeshRenderer& Ground(const Color& color) {
    Strong<Material> material = Paint("Scene/Lit", color, &Checks());
    // One unit of texture coordinates then holds 60 copies of the 2 x 2 pattern of Checks, so 120
    // squares a side.
    material->SetTextureScale("_MainTex", {60, 60});
    return Put(Mesh::plane(), material, {}, {24, 1, 24});
}

TextMeshRenderer& Sign(const std::string& text, const Vec3& place, float size) {
    TextMeshRenderer& sign = SceneObject::Create("Sign").AddComponent<TextMeshRenderer>();
    RectTransform::Of(sign.sceneObject()).SetSizeDelta({600, 60});
    sign.SetFontSize(24);
    sign.SetText(text);
    sign.SetAlignment(TextAnchor::MiddleCenter);
    sign.SetOutline({0.08f, 0.09f, 0.14f, 1}, 0.5f);
    // The font size stays 24 and the scale does the rest: a size of 0.6 gives 0.6 / 24 = 0.025.
    sign.transform().SetLocalScale(Vec3::one * size / 24);
    sign.transform().SetPosition(place);
    // Takes over the camera's rotation instead of looking at its position, so the text stays
    // parallel to the picture. The captured reference is to a component of the object that also
    // carries the callback.
    EachFrame(sign.sceneObject(), [&sign](float) {
        if (Camera* eye = Camera::main()) sign.transform().SetRotation(eye->transform().rotation());
    });
    return sign;
}

// ---- textures

template <class Color4>
static Texture& Painted(const char* name, int size, Color4 color) {
    // The colour function gets the centres of the pixels: with 64 pixels, u runs from 0.5 / 64 to
    // 63.5 / 64 and never reaches 0 or 1.
    Image image(size, size);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x)
            image.Set(x, y, color((float(x) + 0.5f) / float(size), (float(y) + 0.5f) / float(size)));
    Strong<Texture> texture = Texture::From(image);
    texture->SetName(name);
    texture->SetFilter(TextureFilter::Trilinear);
    // The callers keep a plain reference in a static, so the texture has to outlive the local
    // strong reference.
    return KeepForever(texture);
}

Texture& Checks() {
    static Texture& texture = Painted("checks", 64, [](float u, float v) {
        return (u < 0.5f) == (v < 0.5f) ? Color::white : Color{0.9f, 0.9f, 0.9f, 1};
    });
    return texture;
}

Texture& SoftDot() {
    static Texture& texture = Painted("soft dot", 64, [](float u, float v) {
        // Falls from 1 in the middle to 0 on the circle that touches the sides; the clamp keeps
        // the corners at 0. The smooth curve below maps 0.5 to 0.5 and flattens both ends.
        float edge = Clamp01(1 - Vec2{u * 2 - 1, v * 2 - 1}.length());
        return Color::white.withAlpha(edge * edge * (3 - 2 * edge));
    });
    return texture;
}

// Tileable noise from 0 to 1, the sum of three grid sizes.
static float Clouds(float u, float v) {
    auto height = [](int x, int y, int size) {
        // The remainder makes the noise tileable: on the grid of 8, column 8 gives the same height
        // as column 0. The size is part of the hash, so that the three grids differ. Unsigned
        // overflow wraps and is intended.
        uint32_t h = uint32_t(x % size) * 374761393u + uint32_t(y % size) * 668265263u + uint32_t(size) * 2246822519u;
        for (int i = 0; i < 2; ++i) h = (h ^ h >> 15) * 2246822519u;
        return float((h ^ h >> 16) & 0xFFFF) / 65535;
    };
    float sum = 0, weight = 0.6f;
    for (int size = 8; size <= 32; size *= 2, weight /= 2) {
        const float x = u * float(size), y = v * float(size), fx = x - std::floor(x), fy = y - std::floor(y);
        const float sx = fx * fx * (3 - 2 * fx), sy = fy * fy * (3 - 2 * fy);
        // The cast equals floor only because u and v are not negative here.
        const int ix = int(x), iy = int(y);
        sum += weight * Lerp(Lerp(height(ix, iy, size), height(ix + 1, iy, size), sx),
                             Lerp(height(ix, iy + 1, size), height(ix + 1, iy + 1, size), sx), sy);
    }
    // The weights 0.6, 0.3 and 0.15 add up to 1.05. The factor 1.8 then raises the contrast around
    // 0.5: values below about 0.22 become 0 and those above about 0.78 become 1.
    return Clamp01((sum / 1.05f - 0.5f) * 1.8f + 0.5f);
}

Texture& Noise() {
    static Texture& texture = Painted("noise", 128, [](float u, float v) {
        float value = Clouds(u, v);
        return Color{value, value, value, 1};
    });
    return texture;
}

Texture& Blade() {
    static Texture& texture = Painted("blade", 64, [](float u, float v) {
        // The width shrinks with the root of 1 - v: full at v = 0, half at v = 0.75, and nearly
        // nothing at v = 1.
        return Color::white.withAlpha(std::fabs(u - 0.5f) < 0.5f * std::sqrt(1 - v) ? 1 : 0);
    });
    return texture;
}

Texture& Puffs() {
    static Texture& texture = Painted("puffs", 256, [](float u, float v) {
        // Frames count from the highest v downwards. For u = 0.3 and v = 0.9, the column is 1 and
        // the row 3 - 3 = 0, so the age is 1 / 16.
        const int column = int(u * 4), row = 3 - int(v * 4);
        const float age = float(row * 4 + column) / 16, x = u * 4 - std::floor(u * 4), y = v * 4 - std::floor(v * 4);
        // The puff grows with its age: the edge reaches 0 at a radius of 1.05 / 1.6 = 0.66 in the
        // first frame and at about 0.93 in the last, still inside the frame.
        const float edge = Clamp01(1.05f - Vec2{x * 2 - 1, y * 2 - 1}.length() * (1.6f - 0.5f * age));
        // Age raises the threshold for the clouds. In the last frame 1.03 is subtracted, so only
        // cloud values above about 0.61 leave anything visible.
        return Color::white.withAlpha(Clamp01(edge * 1.6f) *
                                      Clamp01(Clouds(x * 0.5f + age * 0.4f, y * 0.5f) * 1.7f - age * 1.1f));
    });
    return texture;
}

// ---- sounds

Strong<AudioClip> Bell(float pitch) {
    std::vector<float> samples(44100 * 3 / 2);
    for (size_t i = 0; i < samples.size(); ++i) {
        float time = float(i) / 44100;
        float tone = std::sin(time * pitch * 2 * kPi) + 0.5f * std::sin(time * pitch * 2.76f * 2 * kPi) +
                     0.25f * std::sin(time * pitch * 5.4f * 2 * kPi);
        // The three tones can add up to at most 1.75, so the factor 0.3 keeps the samples within
        // 0.525. After the 1.5 seconds the fade has come down to about 0.01, which avoids an
        // audible cut.
        samples[i] = 0.3f * tone * std::exp(-3 * time);
    }
    return AudioClip::FromSamples(samples, 1, 44100);
}

// ---- calling a function in every frame

void Everyframe::Update() {
    // Time is added before the call, so the first call already gets one frame's delta.
    time_ += Time::delta();
    if (action) action(time_);
}
void EachFrame(SceneObject& object, std::function<void(float)> action) {
    object.AddComponent<Everyframe>([&](Everyframe& each) { each.action = std::move(action); });
}

}  // namespace sample
