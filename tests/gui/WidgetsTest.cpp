// Progress bars, text areas and graphic styles.
#include "client/gui/GUITypes.h"
#include "client/gui/display/SpriteMaterials.h"
#include "client/gui/kit/CSGUIWidgetBase.h"
#include "client/gui/widgets/CSGUIProgressbar.h"
#include "client/gui/widgets/CSGUITextArea.h"
#include "engine/core/Errors.h"
#include "engine/render/RenderTypes.h"
#include "engine/ui/InterfaceTypes.h"
#include "tests/engine/ui/TestScreen.h"

namespace client {
namespace {

struct WidgetsTest : testing::Test {
    TestScreen screen;
    WidgetsTest() {
        RegisterRenderTypes();
        RegisterInterfaceTypes();
        RegisterGUITypes();
    }
    void Pass(float seconds) {
        for (float passed = 0; passed < seconds - 0.01f; passed += 0.05f) screen.world.Frame(0.05f);
    }
};

TEST_F(WidgetsTest, ProgressBarRunsAtItsSpeedAndReportsItsEndOnce) {
    UIImage& fill = screen.Add<UIImage>("fill", {0, 0, 100, 10});
    CSGUIProgressbar& bar = SceneObject::Create("bar").AddComponent<CSGUIProgressbar>();
    bar.progressImage = &fill;
    int told = 0;
    bar.OnAnimateFinish.listeners.Add([&] {
        if (++told == 1) bar.Animate(90, 0);  // Starts the next animation inside the callback for the end of the first.
    });
    Pass(0.1f);
    EXPECT_EQ(bar.Value(), -1);
    EXPECT_EQ(told, 0) << "no animation was running";
    bar.OnValueChanged = [](Text*, float share, float) {
        if (share == 0.8f) throw BadArgument("no room for 80");
    };
    bar.Animate(20, 0);
    EXPECT_EQ(bar.Value(), 20) << "the first value must be set at once";
    bar.Animate(80, 0);
    Pass(0.55f);
    EXPECT_LT(bar.Value(), 80);
    Pass(0.1f);
    EXPECT_EQ(told, 1) << "the end must be reported although a listener failed";
    EXPECT_THAT(screen.world.TakeComplaints(),
                testing::ElementsAre("OnValueChanged of a progress bar: no room for 80"));
    Pass(0.2f);
    EXPECT_EQ(bar.Value(), 90);
    EXPECT_FLOAT_EQ(fill.fillAmount(), 0.9f);
    bar.Animate(150, 0);
    Pass(0.3f);
    EXPECT_EQ(bar.Value(), 100);
    bar.Max = 0;
    bar.SetValue(5);
    EXPECT_EQ(fill.fillAmount(), 0);
}

TEST_F(WidgetsTest, SecondBarFollowsAFallingValue) {
    CSGUIProgressbar& slow = SceneObject::Create("slow").AddComponent<CSGUIProgressbar>();
    auto& bar = SceneObject::Create("bar").AddComponent<CSGUIProgressbarMultiLayer>([&](auto& made) {
        made.SubLayerCSGUIProgressbar = &slow;
        made.m_SubProgressbarDelay = 0.5f;
    });
    int arrived = 0;
    bar.SetSlowBarProcessFinishedDelegate([&] { ++arrived; });
    bar.SetValue(100);
    bar.Animate(40, -1);
    Pass(0.4f);
    EXPECT_LT(bar.Value(), 70);
    EXPECT_EQ(slow.Value(), 100);
    Pass(1);
    EXPECT_EQ(slow.Value(), 40);
    EXPECT_EQ(arrived, 1);
    bar.Animate(60, -1);
    Pass(1);
    EXPECT_EQ(arrived, 1) << "a rising value must not be reported";
}

TEST_F(WidgetsTest, TextAreaBackgroundFitsItsText) {
    Text& text = screen.Add<Text>("text", {0, 0, 300, 40});
    auto& area = SceneObject::Create("area").AddComponent<CSGUITextArea>();
    area.mTextComp = &text;
    area.mBackgroundRect = &RectTransform::Of(SceneObject::Create("background"));
    area.SetText("Good morning");
    Pass(0.05f);
    const float wanted = text.layoutSize(0).preferred;
    EXPECT_FLOAT_EQ(area.GetContentSize().x, wanted + 1);
    EXPECT_FLOAT_EQ(area.GetContentSize().y, text.layoutSize(1).preferred + 1);
    area.SetDialogueBGParam(20, 1, 25);
    Pass(0.05f);
    EXPECT_FLOAT_EQ(area.GetContentSize().x, wanted + 20) << "another bubble has another border";
    area.SetText(std::string(200, 'w'));
    Pass(0.05f);
    EXPECT_FLOAT_EQ(area.GetContentSize().x, 325) << "wrapped text must be as wide as its area and the padding";
    EXPECT_GT(text.layoutSize(1).preferred, 40);
    EXPECT_FLOAT_EQ(text.rectTransform().size().y, text.layoutSize(1).preferred) << "all lines must be visible";
    area.SetText("Good night");
    Pass(0.05f);
    EXPECT_EQ(text.rectTransform().size().y, 40) << "a short text must restore the height";
}

TEST_F(WidgetsTest, FirstActiveImageOfAChildIsFound) {
    auto& widget = SceneObject::Create("widget").AddComponent<CSGUIWidgetBase>();
    SceneObject& child = SceneObject::Create("child", &widget.transform());
    SceneObject::Create("frame", &child.transform()).AddComponent<UIImage>().sceneObject().SetActive(false);
    const UIImage& face = SceneObject::Create("face", &child.transform()).AddComponent<UIImage>();
    child.SetActive(false);
    widget.ChildTransformArray = {&child.transform()};
    EXPECT_EQ(widget.GetChildImage(0), &face);
}

TEST_F(WidgetsTest, SpriteMaterialsAreFoundByNumberAndName) {
    EXPECT_EQ(CSGUISpriteMaterial::Hash(""), 371857150);
    EXPECT_EQ(CSGUISpriteMaterial::Hash("a"), 372029373);
    EXPECT_EQ(CSGUISpriteMaterial::Hash("abc"), 1099313834);

    UIImage& image = screen.Add<UIImage>("icon", {0, 0, 10, 10});
    const auto group = MakeAsset<CSGUISpriteMaterialGroup>();
    const auto set = MakeAsset<CSGUISpriteMaterial>();
    set->SetName("Frames");
    set->stringID = "abc";
    group->m_Materials = {set};
    for (const char* name : {"a", "-1", "b", "-1"}) {
        const auto material = MakeAsset<Material>(nullptr);
        material->SetName(std::to_string(set->m_Materials.size()));
        set->m_Materials.push_back({name, nullptr, material});
    }
    auto worn = [&] { return image.material()->name(); };
    group->Apply(1099313834, 0, image);
    EXPECT_EQ(worn(), "0");
    group->Apply("Frames", std::string("b"), image);
    EXPECT_EQ(worn(), "2");
    group->Apply("", std::string("x"), image);
    EXPECT_EQ(worn(), "3") << "the last \"-1\" must be the default";
    EXPECT_THROW(group->Apply("Frames", 4, image), OutOfRange);
    EXPECT_THAT(group->luaTable(), testing::HasSubstr("id = 1099313834,\n")) << "Lua separates fields by commas";
    group->Apply("Hats", 0, image);
    EXPECT_EQ(worn(), "3");
    EXPECT_THAT(screen.world.TakeComplaints(), testing::ElementsAre("No CSGUISpriteMaterial Hats is Found"));
}

}  // namespace
}  // namespace client
