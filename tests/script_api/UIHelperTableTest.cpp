// Calls every operation of UIHelper, the scripts' helper for the user interface. Each line of the tables contains a
// call and its expected result. The test fails for operations without a line, so add one for each new operation.
#include "engine/animation/Animator.h"
#include "engine/content/Template.h"
#include "engine/render/Camera.h"
#include "engine/render/RenderTypes.h"
#include "engine/tween/Tween.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/events/EventSystem.h"
#include "tests/script/ScriptWorld.h"

namespace client {
namespace {

// Two functions that return the same component: `finds` takes an object above it and a path, `gets` takes the object
// itself.
struct Finder {
    // An empty string in finds or gets means that the row has no function of that kind; the test
    // sees the terminating zero as its first character and skips the call. The component is a type
    // name that Type::Find must know, since the test adds the component by it.
    const char *finds, *gets, *component;
};
// The column follows the way a function is called, not its name: FindCSGUIEllipseList stands under
// gets because it is given the object itself. Several functions may expect the same component, as
// FindInputField and FindTMPInputField do.
constexpr Finder finders[] = {
    {"FindRectTransform", "GetRectTransform", "RectTransform"},
    {"FindButton", "GetButton", "Button"},
    {"FindInputField", "GetInputField", "InputField"},
    {"FindTMPInputField", "GetTMPInputField", "InputField"},
    {"FindImage", "GetImage", "Image"},
    {"FindSlider", "GetSlider", "Slider"},
    {"FindToggle", "", "Toggle"},
    {"FindToggleGroup", "", "ToggleGroup"},
    {"", "GetCanvasGroup", "CanvasGroup"},
    {"FindTMP_Text", "", "TextMeshGraphic"},
    {"FindCSGUIProgressbar", "", "CSGUI.CSGUIProgressbar"},
    {"FindCSUISkillSlot", "", "CSGUI.CSUISkillSlot"},
    {"", "GetCSGUIWidgetBase", "CSGUI.CSGUIWidgetBase"},
    {"FindCSGUIImage", "GetCSGUIImage", "CSGUI.CSGUIImage"},
    {"", "GetCSGUIWindowBase", "Lua.CSGUIWindowLua"},
    {"FindBaseScrollView", "", "BaseScrollView"},
    {"FindWindowLua", "", "Lua.CSGUIWindowLua"},
    {"FindEnhancedScrollerLua", "", "Lua.EnhancedScrollerLua"},
    {"FindImageEx", "", "ImageEx"},
    {"", "CSGUI_GetSingleItem", "CSGUI.UIMapSystem.SingleItem"},
    {"", "FindCSGUIEllipseList", "CSGUI.CSGUIEllipseList"},
    {"FindCSGUIFollowTarget", "", "CSGUI.CSGUIFollowTarget"},
    {"", "GetScratchCardOspreyCompoment", "ScratchCardOspreyCompoment"},
    {"", "GetNumberScroll", "NumberScroll"},
    {"FindRollNumText", "", "RollNumText"},
    {"FindGradient", "GetGradient", "GradientMeshEffect"},
    {"FindCircleRoulette", "GetCircleRoulette", "CircleRoulette"},
    {"FindCircleRoulette2023", "GetCircleRoulette2023", "CircleRoulette2023"},
    {"", "GetFriendChatWindow", "FriendChatWindow"},
    {"FindDOTweenAnimation", "", "TweenAnimation"},
    {"", "GetDOTweenOneByOne", "DOTweenOneByOne"},
    {"", "GetSafeAreaAdapterCompoment", "SafeAreaAdapter"},
};

// The window that the cases work on. Its object names serve as their paths, so renaming one breaks
// the lines that use it. Two starts with two children, which one case counts before another
// destroys them. The TweenAnimation of Mover has autoPlay off and a duration of 0, so a z of 50
// shows that the case played it, without any waiting.
constexpr const char* windowTemplate =
    R"({"name": "W", "components": {"RectTransform": {}, "Lua.CSGUIWindowLua": {}}, "children": [
    {"name": "Label", "components": {"RectTransform": {}, "Text": {}, "Outline": {}}},
    {"name": "Area", "components": {"RectTransform": {}, "Text": {}, "CSGUI.CSGUITextArea": {"mTextComp": "."}}},
    {"name": "Field", "components": {"RectTransform": {}, "InputField": {}}},
    {"name": "Mover", "components": {"RectTransform": {}, "Animator": {}, "Animation": {}, "TweenUITransition": {},
        "TweenAnimation": {"animationType": "LocalMove", "endValue": [0, 0, 50], "duration": 0, "autoPlay": false}}},
    {"name": "Drag", "components": {"RectTransform": {}, "CSGUI.CSGUIDragListeners": {}}},
    {"name": "Cell", "components": {"RectTransform": {}, "Lua.EnhancedScrollerClickCellViewLua": {}}},
    {"name": "Picture", "components": {"RectTransform": {}, "Image": {}, "CSGUI.CSGUIImage": {}}},
    {"name": "Person", "components": {"RectTransform": {}, "ChatWindowActorListItem": {"NameText": "Name"}},
        "children": [{"name": "Name", "components": {"Text": {}}}]},
    {"name": "Two", "components": {"RectTransform": {}},
        "children": [{"name": "First", "components": {"Text": {}}}, {"name": "Second"}]}]})";

// Runs `call`; the expression after "return" is evaluated a frame later and must give `answer`. O, T and C return an
// object, its transform and one of its components, by a path.
struct Case {
    // The answer is compared with the text from Lua's tostring, so numbers, booleans and nil are
    // written as strings. Each call has to contain "return " with its space, and the first
    // occurrence must be the one before the result, because the test cuts the text there.
    const char *call, *answer;
};
// The lines run from top to bottom in one world and build on each other. Two/First is looked up
// before the children of Two are destroyed, the Button is added before it is removed, and
// GetEventSystemInfo reports Field because the line before it moved the focus there. Put a new
// line where the state suits it. Lines that return the result of pcall check only whether the
// operation raises an error; the answer "false" means that it must.
constexpr Case cases[] = {
    // ---- windows and children
    {"return UI.GetWindowLua(O'Label', -1):sceneObject():name()", "W"},
    {"return UI.GetWindowBase(root):sceneObject():name()", "W"},
    {"return #UI.GetAllChildren(T'Two')", "2"},
    {"return UI.FindTransform(root, 'Two/First'):sceneObject():name()", "First"},
    {"return UI.FindComponent(root, 'Label', 'Text') == C('Label', 'Text')", "true"},
    {"UI.DestoryAllChildren(O'Two') return T'Two':childCount()", "0"},
    // ---- components
    {"UI.AddComponent(O'Two', 'Button') return C('Two', 'Button') ~= nil", "true"},
    {"UI.DestoryCompoment(O'Two', 'Button') return C('Two', 'Button')", "nil"},
    {"UI.RemoveCSGUIImage(O'Picture') return C('Picture', 'CSGUI.CSGUIImage')", "nil"},
    {"UI.RemoveImage(O'Picture') return C('Picture', 'Image')", "nil"},
    {"return UI.AddCSGUIUISkinLoaderCompoment(O'Two'):sceneObject():name()", "Two"},
    {"return UI.AddCircleRoulette2023(O'Two') == C('Two', 'CircleRoulette2023')", "true"},
    {"return UI.AddSafeAreaAdapterCompoment(O'Two') == C('Two', 'SafeAreaAdapter')", "true"},
    {"UI.RemoveSafeAreaAdapterCompoment(O'Two') return C('Two', 'SafeAreaAdapter')", "nil"},
    {"return pcall(UI.AddActorSceneScreenSnapContainSafeAreaCompoment)", "false"},
    {"UI.SetGraphicMaterialKeyword(O'Label', '_HOT', true) return C('Label', 'SetGraphicMaterialProperty') ~= nil",
     "true"},
    {"UI.ChatActorItem_Initialize(T'Person', 'Ann', '7', '', '', -1) return UI.FindText(root, 'Person/Name').text",
     "Ann"},
    {"return pcall(UI.ChatActorItem_RefreshState, T'Two', '', -1)", "false"},
    {"return pcall(UI.ChatActorItem_SetMarker, T'Two', true)", "false"},
    // ---- writing and the selection
    {"UI.SetInputFieldSelected(C('Field', 'InputField')) return UI.GetFocusOn():name()", "Field"},
    {"UI.SetFocusOn(O'Label') return UI.GetFocusOn():name()", "Label"},
    {"UI.SetInputFieldFocus(O'Field') return UI.GetFocusOn():name()", "Field"},
    {"return UI.GetEventSystemInfo():match('selected: (%a+)')", "Field"},
    {"UI.SetInputFieldCharacterLimit(C('Field', 'InputField'), 5) return C('Field', 'InputField').characterLimit", "5"},
    // ---- movements
    {"UI.SetUITransitionEnable(O'Mover', false, 0) return C('Mover', 'TweenUITransition'):enabled()", "false"},
    {"return pcall(UI.SetAnimatorInteger, O'Mover', 'nStateID', 3)", "true"},
    {"UI.PlayDoTweenAnimation(O'Mover') return T'Mover':localPosition().z", "50"},
    {"return pcall(UI.FindAnimatorAndActive, O'Mover', 'walk')", "true"},
    {"return pcall(UI.FindAnimationAndActive, O'Mover', 'walk')", "true"},
    {"return pcall(UI.FindAnimationAndStop, O'Mover')", "true"},
    {"C('Drag', 'CSGUI.CSGUIDragListeners').OnClick:AddListener(function() n = 'dragged' end) "
     "UI.CallDragClick(O'Drag') return n",
     "dragged"},
    {"return UI.CallEnhancedScrollerCellViewLuaCellFunc(O'Label', 'x')", "false"},
    // ---- texts
    {"return UI.HTMLRGBTOColor('#ff0000').r", "1"},
    {"return UI.HTMLRGBAToColor('#ff000000').a", "0"},
    {"UI.ChangeTextColor(O'Label', '#00ff00') return C('Label', 'Text').color.g", "1"},
    {"return pcall(UI.ChangeOutLineColor, O'Label', 'red')", "false"},
    {"UI.TransformSetText(T'Label', '', 'A') return UI.GetText(O'Label').text", "A"},
    {"UI.FindSetTextArea(root, 'Area', 'B') return UI.FindText(root, 'Area').text", "B"},
    {"return UI.FormatToThousands(1234)", "1,234"},
    {"return UI.GetStrIndex('剑与盾', 1)", "与"},
    {"return UI.GetStrLen('剑与') + UI.GetStringLength('盾')", "3"},
    {"return UI.SubString('剑与盾', 1, 2)", "与盾"},
    {"return UI.RegexIsMatch('ab', '^a')", "true"},
    {"return UI.RegexMatch('ab12', '(\\\\d+)')[1]", "12"},
    {"return UI.SortByKey('[]')", "[]"},
    {"UI.SubmitViewTable(root, {{'Label', 8, 'C'}}) return UI.GetText(O'Label').text", "C"},
    // ---- positions on the screen and in the world
    {"return #UI.GetScreenSafeArea() + #UI.GetScreenInfo()", "8"},
    {"return pcall(UI.WorldToScreenPoint, 'nobody', root)", "false"},
    {"return pcall(UI.ScreenToWorldPoint, 'nobody', Vector3.New(0, 0, 0))", "false"},
    {"return UI.TransferWorldPosition(0, 0, Vector3.New(0, 0, 5)).z", "5"},
    {"return UI.WorldToAnchoredPoint(0, Vector3.New(0, 0, 0), 0, C('Label', 'RectTransform')).x", "0"},
    {"return UI.TargetToLocalPoint(T'Label', root).x", "0"},
    {"return UI.GetGuideItemLocalPoint(T'Label', root).x", "0"},
    // ---- services
    {"return pcall(UI.SpawnSpriteText, 1, '5', 0, 0, 0, 0, 0, 0, 0)", "true"},
    {"return pcall(UI.ChangeFlowCalculateCamera, 0, true, 1)", "true"},
    {"return pcall(UI.ClearFlow)", "true"},
    {"return pcall(UI.PlayExpGetEffect, 0, 0, 0, true)", "true"},
    {"UI.DoLuaStr('said = 7') return said", "7"},
    {"UI.CreateDirectory(folder .. '/new') return UI.CheckDirectionExists(folder .. '/new')", "true"},
    {"UI.DeleteDirectory(folder .. '/new', true) return UI.CheckDirectionExists(folder .. '/new')", "false"},
    {"UI.DeleteLocalFile() return io.open(folder .. '/version.json')", "nil"},
    {"return UI.GetPlatform()", "Windows"},
    {"return type(UI.GetBatteryLevel())", "number"},
    {"return pcall(UI.SaveModeChange, 0, 1)", "true"},
    {"return pcall(UI.OpenGameWebForWinPC, root, 'x')", "true"},
    {"return type(UI.Reboot)", "function"},  // Calling it would end the test.
    {"return type(UI.Exit)", "function"},
};

// Each test gets a fixture of its own, so whatever the cases destroy is back for the next test.
// The camera list of GameFrame and the LC_ALL variable live outside the fixture; the destructor
// resets only the former.
struct UIHelperTableTest : testing::Test {
    ScriptWorld client;
    std::string named;  // the operations that the tables above call

    UIHelperTableTest() {
        // FormatToThousands(1234) is expected to give "1,234" whatever the language of the
        // machine. The 1 replaces a value that is already set, and the setting stays in the
        // process after the test.
        setenv("LC_ALL", "en_GB.UTF-8", 1);
        RegisterRenderTypes();
        RegisterInterfaceTypes();
        Animator::Install(client.world);
        Tweens::Install(client.world);
        client.Start();
        SceneObject::Create("Events").AddComponent<EventSystem>();
        // This puts the address of an object of this test into state that outlives the fixture,
        // hence the reset in the destructor.
        GameFrame::UICamera.AddCamera(&SceneObject::Create("Eye").AddComponent<Camera>());
        const auto window = Template::FromJson(windowTemplate);
        SceneObject& root = Instantiate(*window);
        // Two cases expect the name W, so it is set here and does not depend on how Instantiate
        // names its copy.
        root.SetName("W");
        ScriptState::current().Set("root", &root);
        // One Lua assignment with two targets: UI gets the helper's table, folder gets the path.
        // The path is pasted between single quotes, so a quote or backslash in it would change the
        // script.
        client.Run("UI, folder = Lua.UIHelper, '" + client.folder.path().string() + "'");
        // O and C build on T and need a path that exists. C gives nil when the object lacks the
        // component, which the removal cases rely on.
        client.Run(R"(
            function T(path) return root:transform():Find(path) end
            function O(path) return T(path):sceneObject() end
            function C(path, kind) return O(path):GetComponent(kind) end)");
        // DeleteLocalFile refuses a folder without version.json, and its case then checks that the
        // file is gone, which proves something only if it existed before.
        WriteAtomically(client.folder / "version.json", std::string_view("{}"));
    }
    ~UIHelperTableTest() override {
        // The body of the destructor runs before the member client is destroyed, so the list is
        // emptied while the world still exists.
        GameFrame::UICamera = {};
        client.world.TakeComplaints();
    }
};

// Puts a new component on a new object for each row and lets Lua compare it with what the function
// returns. The comparison is of identity, so a different component of the same type would not
// pass.
TEST_F(UIHelperTableTest, EachFinderReturnsItsComponent) {
    for (const Finder& each : finders) {
        SceneObject& object = SceneObject::Create("Object");
        object.transform().SetParent(&SceneObject::Create("Above").transform());
        Component& component = object.AddComponent(*Type::Find(each.component));
        ScriptState::current().Set("object", &object);
        ScriptState::current().Set("above", &object.transform().parent()->sceneObject());
        ScriptState::current().Set("component", &component);
        // For the row of FindImage this evaluates tostring(UI.FindImage(above, 'Object') ==
        // component).
        if (*each.finds)
            EXPECT_EQ(client.Eval(fmt::format("tostring(UI.{}(above, 'Object') == component)", each.finds)), "true")
                << each.finds;
        if (*each.gets)
            EXPECT_EQ(client.Eval(fmt::format("tostring(UI.{}(object) == component)", each.gets)), "true") << each.gets;
    }
}

// Works in two passes: the first runs the cases and gathers their text in all, the second looks up
// each key of the UI table in that text. Naming an operation is enough for the second pass, which
// is why Reboot and Exit can be listed without being called.
TEST_F(UIHelperTableTest, EachScriptOperationIsListedAndReturnsTheListedResult) {
    std::string all;
    for (const Case& each : cases) {
        const std::string text = each.call;
        // For "UI.SetFocusOn(O'Label') return UI.GetFocusOn():name()" the part before "return " is
        // run and the part after it evaluated. A call that begins with "return " gives position 0,
        // so an empty script is run.
        const size_t question = text.find("return ");
        // A failure is reported but does not stop the loop, so one broken line can make later
        // lines fail that build on its state.
        EXPECT_NO_THROW(client.Run(text.substr(0, question))) << text;
        // Results are judged after an update, so removals and the movement of Mover are seen as
        // they stand a frame later.
        client.world.Frame(0.05f);
        // The 7 is the length of "return ". The inner parentheses cut the result to exactly one
        // value: pcall gives just its success flag, and a function that returns nothing gives nil.
        EXPECT_EQ(client.Eval("tostring((" + text.substr(question + 7) + "))"), each.answer) << text;
        all += text + " ";
    }
    // The finders are tested above and count as listed. An empty name adds only "UI. ", which
    // names no operation.
    for (const Finder& each : finders) all += fmt::format("UI.{} UI.{} ", each.finds, each.gets);
    client.Run("names = {} for name in pairs(UI) do names[#names + 1] = name end");
    // The character after the name must not be a letter; otherwise FindImageEx would make
    // FindImage count as listed.
    for (const std::string& name : ScriptState::current().Table("_G").Get<std::vector<std::string>>("names"))
        EXPECT_THAT(all, testing::ContainsRegex("UI." + name + "[^a-zA-Z]"))
            << "this operation has no line in the table";
}

}  // namespace
}  // namespace client
