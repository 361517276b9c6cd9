// Small components that set a global shader value, or change the order in which objects are drawn.
#include "client/render/shader/RenderOrder.h"
#include "client/render/shader/ShaderGlobals.h"
#include "sample/scenes/Landscape.h"

namespace sample {
namespace {

// One component holds one property, so an object that sets two values, like the lantern in Slides,
// gets two of them.
void Tell(SceneObject& object, const char* property, const Vec4& value) {
    object.AddComponent<client::ShaderGlobalVector>([&](client::ShaderGlobalVector& made) {
        made.m_PropertyName = property;
        made.m_PropertyValue = value;
    });
}

// A texture of 8 x 8 pixels, black where `isDark` returns true.
Strong<Texture> Slide(bool (*isDark)(int x, int y)) {
    Image slide(8, 8);
    // One index walks through the rows: 13 is x = 5, y = 1.
    for (int i = 0; i < 64; ++i) slide.Set(i % 8, i / 8, isDark(i % 8, i / 8) ? Color::black : Color::white);
    return Texture::From(slide);
}

void Slides() {
    Outside({0, 4, -9}, {0, 1, 0});
    Grove();
    SceneObject& lantern = SceneObject::Create("Magic lantern");
    Tell(lantern, "_R4O_CloudParam", {0.2f, 0.2f, 0, 0});
    Tell(lantern, "_R4O_CloudWeight", {0.8f, 0, 0, 0});
    lantern.AddComponent<client::GlobalTextureSequenceAnimation>([](client::GlobalTextureSequenceAnimation& made) {
        // Stripes two pixels wide, then squares of two by two, then lines along each fourth column
        // and row. The lambdas capture nothing, which is what lets them pass as plain function
        // pointers.
        made.m_GlobalTexture = {Slide([](int x, int) { return x % 4 < 2; }),
                                Slide([](int x, int y) { return (x / 2 + y / 2) % 2 == 0; }),
                                Slide([](int x, int y) { return x % 4 == 0 || y % 4 == 0; })};
        made.m_GlobalTextureName = "_R4O_CloudTex";
        made.m_Keyword = "R4O_CLOUD";
        made.m_FrameTime = 0.7f;
    });
}

void Carpet() {
    Outside({0, 4, -9}, {0, 1, 0});
    Grove();
    SceneObject& autumn = SceneObject::Create("Autumn");
    Tell(autumn, "_SnowGlobalIntensity", {0.8f, 0, 0, 0});
    autumn.AddComponent<client::ShaderGlobalTexture>([](client::ShaderGlobalTexture& made) {
        // The hues run from 0.02 to 0.02 + 15 / 130, about 0.135, so from red to yellow. Stepping
        // by 7 through 16 gives each pixel a hue of its own in a scattered order: pixel 3 gets 21
        // % 16 = 5.
        Image leaves(4, 4);
        for (int i = 0; i < 16; ++i)
            leaves.Set(i % 4, i / 4, Color::FromHsv(0.02f + float(i * 7 % 16) / 130, 0.75f, 0.85f));
        made.m_GlobalTexture = Texture::From(leaves);
        made.m_GlobalTextureName = "_SnowTexture";
        made.m_Keyword = "R4O_OVERLAYER_SNOW";
    });
}

void Panes() {
    Outside({0, 1.5f, -5}, {0, 1, 0});
    Ground();
    for (int i = 0; i < 4; ++i) {
        // The panes are made from the farthest to the nearest: pane 0 is at z = 1.5 and pane 3 at
        // z = 0, with the camera at z = -5.
        const float far = float(3 - i);
        Put(Mesh::quad(), Paint("Scene/Glass", Color::FromHsv(float(i) / 4, 0.7f, 0.9f) * Color{1, 1, 1, 0.85f}),
            {far * 0.45f - 0.7f, 1 + far * 0.15f, far * 0.5f}, Vec3::one * 1.3f)
            .sceneObject()
            .AddComponent<client::RenderOrder>([&](auto& made) { made.sortingOrder = i == 1; });
    }
}

}  // namespace

// Makes the three scenes known by name; their functions are passed on, not called.
void AddSignalScenes() {
    SampleScenes::Add("slides", "Three pictures, thrown over a grove in turn", Slides);
    SampleScenes::Add("carpet", "Autumn's colours on all that faces up", Carpet);
    SampleScenes::Add("panes", "Panes of glass, of which a far one is drawn over the nearer ones", Panes);
}

}  // namespace sample
