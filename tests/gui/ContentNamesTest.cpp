// Every component, field and operation that window templates and saved events may name must exist.
#include "client/Common.h"
#include "client/effects/EffectTypes.h"
#include "client/gui/GUITypes.h"
#include "client/ui/UITypes.h"
#include "engine/content/Template.h"
#include "engine/core/SavedEvent.h"
#include "engine/render/RenderTypes.h"
#include "engine/ui/InterfaceTypes.h"
#include "tests/engine/ui/TestScreen.h"

namespace client {
namespace {

struct Names {
    const char* component;
    const char* fields = "";
    std::vector<const char*> operations = {};
};

const Names names[] = {
    {"CSGUI.CSGUIWindowBase", "", {"CloseSelf"}},
    {"CSGUI.CSGUIWidgetResourceChecker", R"("invalidSpriteImages": ["Knob"], "errorText": "Knob")"},
    {"CSGUI.CSGUIListClipper", R"("mNeedUpdateClip": true)"},
    {"CSGUI.CSGUIProgressbar", R"("progressRectTransform": ".", "MinValueOfChangeSize": 3)"},
    {"CSGUI.SpriteAnimationPlayer", R"("currentFrames": null)"},
    {"CSGUI.UIMapSystem.SingleItem", R"("groupIndex": 2, "groupID": 3, "mapPosX": 4, "mapPosY": 5)"},
    {"CSGUIMultiProgressbar", "", {"InitBarStatues", "ReverseProcess"}},
    {"CircleRoulette", R"("m_Pointer": "Knob")", {"StartTheRoulette", "ChangeTheDirection"}},
    {"CircleRoulette2023", R"("ID": "wheel")"},
    {"FollowCamera", R"("_testSize": 2, "_testPostion": [1, 2, 3], "_testRotaion": [0, 90, 0])"},
    {"LoginBGImage", R"("skinLoader": "Skin")"},
    {"OspreyStyledText", R"("m_RawRichText": "<t1>Hello</t1>")"},
    {"SpriteFontComponent", R"("name": "digits")"},
    {"UIPolygon", R"("uiCameraIndex": 1)"},
    {"ClickZoom", R"("uiCamera": "Knob")"},
    {"CSGUI.CSGUIDragMoveItem", R"("m_CameraIdx": 1)"},
};

TEST(ContentNamesTest, TemplatesCanUseAllComponentsFieldsAndOperations) {
    TestScreen screen;
    RegisterRenderTypes();
    RegisterInterfaceTypes();
    RegisterGUITypes();
    RegisterUITypes();
    RegisterEffectTypes();
    for (const Names& each : names) {
        const Strong<Template> made =
            Template::FromJson(fmt::format(R"({{"components": {{"RectTransform": {{}}, "{}": {{{}}}}}, "children": [
                {{"name": "Knob", "components": {{"RectTransform": {{}}, "Image": {{}}}}}},
                {{"name": "Skin", "components": {{"RectTransform": {{}}, "CSGUI.CSGUIUISkinLoader": {{}}}}}}]}})",
                                           each.component, each.fields));
        SceneObject& object = Instantiate(*made, {.parent = &screen.canvas->transform()});
        for (const char* operation : each.operations) {
            SavedEvent event;
            event.calls = {{&object, operation, {}}};
            event.Invoke();
        }
        EXPECT_THAT(screen.world.TakeComplaints(), testing::IsEmpty()) << each.component;
        DestroyImmediate(object);
    }
}

}  // namespace
}  // namespace client
