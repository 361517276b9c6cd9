// Effects on pictures in windows: grey while locked, a gleam, flowing water, borders that stretch, animated icons; and
// a level-up effect.
#include "client/ui/UITypes.h"
#include "client/ui/controls/ImageEx.h"
#include "client/ui/controls/SmallMotions.h"
#include "client/ui/display/GraphicMaterials.h"
#include "client/ui/display/MirrorUVImage.h"
#include "client/ui/display/NumberScroll.h"
#include "client/ui/sprites/SpriteAnimation.h"
#include "client/ui/text/StyledTexts.h"
#include "client/ui/transitions/tweens/EnableTweens.h"
#include "sample/scenes/Controls.h"

namespace sample {
namespace {

using namespace client;

// T needs SetSprite and must be a component that Lay accepts. The sprite may be null, as for the
// stars in AddSlider.
template <class T>
T& Shown(Transform& parent, const Rect& place, Sprite* sprite) {
    T& image = SceneObject::Create("Image", &parent).AddComponent<T>();
    Lay(image, place);
    image.SetSprite(sprite);
    return image;
}

void AddLocked(Transform& panel) {
    // The three pictures share this material; the grey of one of them is switched through its own
    // SetGray, not by a change to the material.
    const Strong<Material> look = Paint("Interface/Effect");
    std::vector<ImageEx*> things;
    for (int i = 0; i < 3; ++i) {
        ImageEx& thing = Shown<ImageEx>(panel, {24 + float(i) * 82, 62, 72, 72}, Skin::signs().GetSprite(i));
        thing.renderMode = RenderMode::MaterialMode;
        thing.SetMaterial(look.get());
        things.push_back(&thing);
    }
    TextEx& words = SceneObject::Create("Words", &panel).AddComponent<TextEx>();
    Lay(words, {24, 150, 240, 40});
    words.SetText("<color=#f2c46d>From level 9</color>  九级开启");
    words.SetFontSize(18);
    // The words get a copy, because setting _Gray on the shared material would reach the pictures
    // too. It is filled in before the first call of SetGray.
    words._grayMat = look->Copy();
    words._grayMat->SetFloat("_Gray", 1);
    // The vector is captured by value, since the local one ends with this function. The words are
    // a component and are captured by reference.
    EachFrame(panel.sceneObject(), [things, &words](float time) {
        // Counts 0, 1, 2, 3 and starts again, with 1.25 seconds for each step. At 2 the pictures 0
        // and 1 are coloured and picture 2 is grey; at 3 all are coloured.
        const int open = int(time * 0.8f) % 4;
        for (int i = 0; i < 3; ++i) things[size_t(i)]->SetGray(i >= open);
        // The words stay grey until all three pictures are open. The comparison avoids setting the
        // same state again in every frame.
        if (words._gray != (open < 3)) words.SetGray(open < 3);
    });
}

void AddGleam(Transform& panel) {
    const Strong<Material> look = Paint("Interface/Effect");
    for (int i = 0; i < 2; ++i) {
        UIImage& card = Box(panel, {24 + float(i) * 126, 62, 116, 130}, i ? Skin::gold : Skin::slate);
        card.SetMaterial(look.get());
        Box(card.transform(), {34, 40, 48, 48}, Color::white, Skin::signs().GetSprite("gem"));
        // Both cards share one material, so the keyword is set through a component on the second
        // card. That keeps the gleam off the first one, which shows the difference.
        if (i == 1) card.sceneObject().AddComponent<SetGraphicMaterialProperty>().SetKeyword("GLOW", true);
    }
}

void AddWater(Transform& panel) {
    const Strong<Material> look = Paint("Interface/Effect");
    RawImage& water = SceneObject::Create("Water", &panel).AddComponent<RawImage>();
    Lay(water, {20, 58, 260, 140});
    water.SetTexture(&Noise());
    water.SetMaterial(look.get());
    auto& flow = water.sceneObject().AddComponent<Custom_UIEffect_CommonCtrl>([](Custom_UIEffect_CommonCtrl& made) {
        // Names the seven properties that this function sets: five right here, and the colour and
        // the brightness in the callback below. Keep the list in step with the values.
        made.changedList = {"_MainColor",     "_Brightness",   "_Contrast", "_MainPannerX",
                            "_TurbulenceTex", "_DistortPower", "_PowerY"};
        made._Contrast = 1.6f;
        made._MainPannerX = 0.05f;
        made._TurbulenceTex = &Noise();
        made._DistortPower = 0.2f;
        made._PowerY = 0.08f;
    });
    EachFrame(water.sceneObject(), [&flow](float time) {
        flow._MainColor = {0.35f, 0.75f, 0.95f, 1};
        // Swings between 1 and 1.5, one wave in about 3.1 seconds.
        flow._Brightness = 1.25f + 0.25f * std::sin(time * 2);
    });
}

void AddBorders(Transform& panel) {
    Image frame(60, 60);  // a cross in the middle, stripes at the borders
    for (int y = 0; y < 60; ++y)
        for (int x = 0; x < 60; ++x) {
            // The distance to the nearest border, from 0 at the rim. The stripes are 4 pixels
            // wide: 0 to 3 is slate, 4 to 7 jade, and so on up to 19. From 20 on begins the middle
            // square of 20 x 20 pixels.
            const int edge = std::min({x, y, 59 - x, 59 - y});
            const bool cross = std::abs(x - 30) < 3 || std::abs(y - 30) < 3;
            frame.Set(x, y, edge >= 20 ? (cross ? Skin::rose : Skin::paper) : edge / 4 % 2 ? Skin::jade : Skin::slate);
        }
    const Strong<Texture> texture = Texture::From(frame, false);
    // The borders of 20 are exactly where the stripes end, so the slices separate the stripes from
    // the cross.
    const Strong<Sprite> sprite = Sprite::Make(texture.get(), {0, 0, 60, 60}, {.border = {20, 20, 20, 20}});
    // The same sprite, size and image type twice, so any difference on the screen comes from the
    // class of the image.
    Shown<UIImage>(panel, {20, 62, 260, 60}, sprite.get()).SetImageType(ImageType::Sliced);
    Shown<ReverseSlicedImage>(panel, {20, 134, 260, 60}, sprite.get()).SetImageType(ImageType::Sliced);
}

void AddSlider(Transform& panel) {
    Slider& slider = MakeSlider(panel, {24, 74, 250, 14}, 0.4f);
    Text& words = Words(panel, {24, 92, 250, 30}, "", 16, Skin::mist, TextAnchor::MiddleCenter);
    auto& told = slider.sceneObject().AddComponent<SliderWithText>([&](SliderWithText& made) {
        made._slider = &slider;
        made._numText = &words;
        made._format = "{0:N0} of {1:N0} coins";
        made.showMaxNum = true;
    });
    // Connects the two parts: each change of the slider makes the component write its text anew.
    slider.onValueChanged.Add([&told](float) { told.OnSliderValueChange(); });
    EachFrame(panel.sceneObject(), [&told, begun = false](float) mutable {
        // Puts Init off until the first frame and runs it once: std::exchange returns the old
        // false and stores true, so later frames skip it.
        if (!std::exchange(begun, true)) told.Init(1800, 0, 5000);
    });

    // All stars share one material, which animates them.
    const Strong<SpriteAnimation> turning = MakeAsset<SpriteAnimation>();
    turning->renderMode = SpriteAnimation::MaterialMode;
    turning->material = Paint("Interface/SpriteAnimation");
    // The frames are the signs 3 to 10, eight pictures in all.
    for (int i = 3; i < 11; ++i) turning->spriteFrames.push_back({0.1f, Skin::signs().GetSprite(i)});
    // The images get no sprite of their own; what they show comes from the shared animation.
    for (int i = 0; i < 4; ++i)
        Shown<UIImage>(panel, {24 + float(i) * 66, 134, 52, 52}, nullptr)
            .sceneObject()
            .AddComponent<SpriteAnimationMaterial>(
                [&](SpriteAnimationMaterial& made) { made.spriteAnimation = turning; });
}

// A level-up effect: rays that grow and turn, and a text that rises.
void AddLevelUp(Transform& panel) {
    // A common parent for the rays and the text, so that switching this one object off and on
    // restarts both.
    SceneObject& flourish = SceneObject::Create("Flourish", &panel);
    RectTransform& place = RectTransform::Of(flourish);
    place.SetAnchors({0, 1}, {0, 1});
    place.SetAnchoredPosition({150, -128});
    RectTransform& rays = SceneObject::Create("Rays", &flourish.transform()).AddComponent<RectTransform>();
    for (int i = 0; i < 12; ++i) {
        UIImage& ray = Box(rays, {}, Skin::gold.withAlpha(0.3f), nullptr);
        ray.raycastTarget = false;
        ray.rectTransform().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        // The pivot is the middle of the ray's lower end and sits at the common centre, so the
        // rotation below fans the rays out: 12 rays at steps of 30 degrees close the circle. Size
        // and position are set after the anchors and the pivot, since they are measured from them.
        ray.rectTransform().SetPivot({0.5f, 0});
        ray.rectTransform().SetSizeDelta({10, 64});
        ray.rectTransform().SetAnchoredPosition({});
        ray.rectTransform().SetLocalEulerAngles({0, 0, float(i) * 30});
    }
    rays.sceneObject().AddComponent<AutoRotation>().EulerAngleSpeed = {0, 0, 40};
    const Strong<UITransitionDOTweenConfig> grow = MakeAsset<UITransitionDOTweenConfig>();
    grow->fromValue = Vec3::one * 0.2f;
    grow->toValue = Vec3::one;
    // OutBack shoots a little past the end value before it settles, so the rays briefly grow
    // beyond their full size.
    grow->easeFunc = Ease::OutBack;
    rays.sceneObject().AddComponent<UITransitionDOTweenScale>([&](auto& made) { made.config = grow; });
    Text& words = Words(flourish.transform(), {}, "Level 10!  升级", 26, Skin::paper, TextAnchor::MiddleCenter);
    words.rectTransform().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    words.rectTransform().SetPivot({0.5f, 0.5f});
    words.rectTransform().SetSizeDelta({260, 40});
    words.rectTransform().SetAnchoredPosition({0, -10});
    words.sceneObject().AddComponent<UpgradeFlow>([](UpgradeFlow& made) { made.flowLength = 20; });
    // The callback sits on the panel, not on the flourish that it switches off. The turn starts at
    // 1 because the effect plays by itself when it is created; the first repeat comes after 3
    // seconds.
    EachFrame(panel.sceneObject(), [&flourish, turn = 1](float time) mutable {
        if (time < float(turn) * 3) return;
        ++turn;
        // Off and on within one frame: the object stays visible, and the components that start
        // when they are enabled begin again.
        flourish.SetActive(false);
        flourish.SetActive(true);
    });
}

void Build() {
    RegisterUITypes();
    Eye({0, 3, -9}, {0, 1.2f, 0});
    Transform& screen = Screen();
    Box(screen, {}, {0.2f, 0.26f, 0.36f, 1}, nullptr).rectTransform().Fill();
    constexpr std::pair<const char*, void (*)(Transform&)> panels[] = {
        {"Locked 灰", AddLocked},     {"A gleam 光", AddGleam},   {"Water 水", AddWater},
        {"Borders 边框", AddBorders}, {"Values 数值", AddSlider}, {"A level 升级", AddLevelUp}};
    // Three columns and two rows: panel 4 is in the middle of the second row, at x = 24 + 306 =
    // 330 and y = 50 + 262 = 312.
    for (size_t i = 0; i < std::size(panels); ++i)
        panels[i].second(Panel(screen, {24 + float(i % 3) * 306, 50 + float(i / 3) * 262, 296, 220}, panels[i].first));
}

}  // namespace

// Only hands over Build under the name "looks"; no objects are created here.
void AddLooksScene() {
    SampleScenes::Add("looks", "Image effects: grey, a gleam, water, borders that stretch; and a level-up message",
                      Build);
}

}  // namespace sample
