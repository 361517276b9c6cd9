// UIHelper, the scripts' helper for the user interface, and two controls that show the game's state: skill slots and
// the temperature panel.
#include "client/common/components/ScreenSnap.h"
#include "client/gui/images/CSGUIRawImageLoader.h"
#include "client/gui/screen/SafeAreaAdapter.h"
#include "client/gui/widgets/CSGUITextArea.h"
#include "client/render/quality/R4OQualityGlobalSettings.h"
#include "client/render/quality/R4OQualitySettingsBriskBehaviour.h"
#include "client/script_api/ui/CSUISkillSlot.h"
#include "client/script_api/ui/UITemperatureSettingWindow.h"
#include "client/ui/controls/CircleRoulette2023.h"
#include "engine/content/Template.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/text/TextEffects.h"
#include "tests/script/ScriptWorld.h"

namespace client {
namespace {

// Builds a small window, Bag, with an image, a text and a button, and gives scripts the global
// root. Note appends a value and a space to the global log, so a test can check in which order
// things happened.
struct UIHelperTest : testing::Test {
    ScriptWorld client;
    SceneObject* root;
    UIHelperTest() {
        RegisterInterfaceTypes();
        client.Start();
        const auto window = Template::FromJson(R"({"name": "Bag", "components": {"CSGUI.CSGUIWidgetBase": {}},
            "children": [{"name": "Head", "components": {"Image": {}}, "children": [
                {"name": "Name", "components": {"Text": {}, "Outline": {}}}, {"name": "Buy", "components": {"Button": {}}}]}]})");
        root = &Instantiate(*window);
        ScriptState::current().Set("root", root);
        client.Run("UI = Lua.UIHelper log = '' function Note(what) log = log .. tostring(what) .. ' ' end");
    }
    // Looks the text up anew on each call and needs Head/Name to exist with its Text.
    Text& name() { return *root->transform().Find("Head/Name")->GetComponent<Text>(); }
    // Runs a call that is expected to fail and returns its error message. If the call succeeds,
    // pcall returns no second value, problem becomes nil and the result is "nil", so a check for
    // part of a message fails as it should.
    std::string Error(const std::string& call) {
        client.Run("_, problem = pcall(function() " + call + " end)");
        return client.Eval("tostring(problem)");
    }
};

TEST_F(UIHelperTest, ViewTableChangesManyElementsByPath) {
    // Each entry holds a path, the number of an operation and its value. The unknown path
    // Head/Nobody and the bare values 12 and false must not stop the table: the entries for Buy
    // and Head come after them and are still checked.
    client.Run(R"(UI.SubmitViewTable(root, {
        {"Head/Name", 8, "Anna"}, {"Head/Name", 9, Color.New(1, 0, 0, 1)}, {"Head/Nobody", 8, "x"}, 12, false,
        {"Head/Buy", 14, "Button"}, {"Head/Buy", 61, function(o) Note(o:name()) end}, {"Head", 2, false}}))");
    EXPECT_EQ(name().text(), "Anna");
    EXPECT_EQ(name().color(), Color::red);
    EXPECT_FALSE(root->transform().Find("Head")->sceneObject().activeSelf());
    client.Run("button = UI.FindButton(root, 'Head/Buy') Note(button:enabled()) UI.GetWindowLua(root, 1)");
    // The template gives Buy no TouchEvent; the entry with the function has to bring it. The click
    // then passes the object to the function, which notes its name.
    client.Run("root:transform():Find('Head/Buy'):sceneObject():GetComponent('TouchEvent'):ClickInvoke()");
    EXPECT_EQ(client.Eval("log"), "false Buy ");
    // Head/Name exists but has no Button, so the finder gives nil. FindText differs: for an
    // unknown path it returns an object that accepts a text and reports isDestroy as true.
    EXPECT_EQ(client.Eval("tostring(UI.FindButton(root, 'Head/Name'))"), "nil");
    client.Run("text = UI.FindText(root, 'Head/Name') text.text = text.text .. ' B.' text.fontSize = 20");
    EXPECT_EQ(client.Eval("text.text .. text.fontSize .. text.gameObject:name()"), "Anna B.20Name");
    client.Run("UI.FindText(root, 'Nobody').text = 'x'");
    EXPECT_EQ(client.Eval("tostring(UI.FindText(root, 'Nobody').isDestroy)"), "true");
}

TEST_F(UIHelperTest, ScriptsReadColoursAndTexts) {
    ScriptState::current().Set("label", &name().sceneObject());
    client.Run("UI.ChangeTextColor(label, '#ff000080') UI.ChangeOutLineColor(label, '#00ff00')");
    // The last two digits are the alpha: hexadecimal 80 is 128, or about 0.502. The tolerance is
    // smaller than one step of 1/255, so a neighbouring value would fail.
    EXPECT_NEAR(name().color().a, 128 / 255.0f, 0.001f);
    EXPECT_EQ(name().GetComponent<Outline>()->effectColor(), Color::green);
    // Two different errors: a code without the # is not recognised at all, while one with it fails
    // on digits that are not hexadecimal.
    EXPECT_THAT(Error("UI.ChangeTextColor(label, 'ff0000')"), testing::HasSubstr("未识别的颜色编码:ff0000"));
    EXPECT_THAT(Error("UI.ChangeTextColor(label, '#gg0000')"), testing::HasSubstr("is no colour code"));
    // The first element spells out std::pair so that the type of the list can be deduced; the
    // others convert to it.
    for (const auto& [language, number] : {std::pair("de_DE.UTF-8", "1.234.567"),
                                           {"de_CH", "1’234’567"},
                                           {"fr_FR.UTF-8", "1\u00A0234\u00A0567"},
                                           {"ja_JP.UTF-8", "1,234,567"}}) {
        // The variable changes within one process, so FormatToThousands may not keep the separator
        // of an earlier call.
        setenv("LC_ALL", language, 1);
        EXPECT_EQ(client.Eval("UI.FormatToThousands(1234567)"), number) << language;
    }
    // SubString counts from 0 and takes a length: from position 1, two characters. GetStrLen
    // counts UTF-16 units, so the emoji counts as two and the sum is 3.
    EXPECT_EQ(client.Eval("UI.SubString('剑与盾', 1, 2) .. UI.GetStrLen('剑😀')"), "与盾3");
    // The pattern passes two levels of escapes: four backslashes here are two in the Lua source
    // and one in the expression. Index 0 is the whole match ab12, followed by the groups ab and
    // 12.
    client.Run("match = UI.RegexMatch('ab12', '([a-z]+)(\\\\d+)')");
    EXPECT_EQ(client.Eval("match[0] .. match[1] .. match[2]"), "ab12ab12");
    // Besides sorting, this writes the field names with capitals and turns the number 1 into the
    // string "1".
    EXPECT_EQ(client.Eval(R"(UI.SortByKey('[{"key":"b","value":1},{"key":"a","value":"2"}]'))"),
              R"([{"Key":"a","Value":"2"},{"Key":"b","Value":"1"}])");
}

TEST_F(UIHelperTest, ScriptsAddComponentsAndCallThem) {
    client.Run("skin = UI.AddCSGUIUISkinLoaderCompoment(root) skin:SetType(1, 'faces')");
    EXPECT_EQ(client.Eval("skin.m_SubPath"), "faces");
    EXPECT_EQ(root->GetComponent<CSGUIUISkinLoader>()->rawImage.get(), root->GetComponent<RawImage>());
    // The second call has to return the component that exists already, so the count stays at one.
    client.Run("UI.AddCircleRoulette2023(root) UI.AddCircleRoulette2023(root):SetMiniCircle(2)");
    EXPECT_EQ(root->GetComponents<CircleRoulette2023>().size(), 1u);
    client.Run("UI.AddSafeAreaAdapterCompoment(root) UI.RemoveSafeAreaAdapterCompoment(root)");
    // The adapter is looked for only after a frame. It must be gone by then, as the check of
    // IsFullScreen further down should see a new one.
    client.world.Frame(0.02f);
    EXPECT_FALSE(root->GetComponent<SafeAreaAdapter>());
    client.Run("UI.SetGraphicMaterialKeyword(UI.FindImage(root, 'Head'):sceneObject(), '_HOT', true)");
    EXPECT_TRUE(root->transform().Find("Head")->GetComponent<UIImage>()->drawnMaterial().IsKeywordEnabled("_HOT"));

    // This has to come before GUI_ROOT is created below, since the error depends on its absence.
    EXPECT_THAT(Error("UI.AddActorSceneScreenSnapContainSafeAreaCompoment()"),
                testing::HasSubstr("GUI_ROOT has no ScreenSnap"));
    SceneObject& stage = SceneObject::Create("GUI_ROOT");
    stage.AddComponent<ScreenSnap>().screenSnapContain = root;
    client.Run("UI.AddActorSceneScreenSnapContainSafeAreaCompoment()");
    EXPECT_TRUE(root->GetComponent<SafeAreaAdapter>()->IsFullScreen);
    EXPECT_THAT(Error("UI.ChatActorItem_SetMarker(root:transform(), true)"),
                testing::HasSubstr("has no ChatWindowActorListItem"));
    // These calls must do no harm while no elements fly.
    client.Run("UI.ClearFlow() UI.ChangeFlowCalculateCamera(0, true, 1)");
}

TEST_F(UIHelperTest, ScriptsCanOnlyDeleteFoldersOfTheClient) {
    ScratchFolder elsewhere;
    const fs::path own = client.folder.path(), outside = elsewhere.path();
    fs::create_directories(outside / "in");
    fs::create_directories(own / "cache/deep");
    // The path of the link lies in the client's folder but its target does not, so comparing the
    // text of paths is not enough to refuse folder/link/in.
    fs::create_directory_symlink(outside, own / "link");
    const std::string folder = own.string();
    // Without version.json the folder is not accepted as the client's own, so this check must run
    // before the file is written.
    EXPECT_THAT(Error("UI.DeleteLocalFile()"), testing::HasSubstr("is no folder of the client's own"));
    WriteAtomically(own / "version.json", std::string_view("{}"));
    EXPECT_THAT(Error("UI.DeleteDirectory('" + outside.string() + "', true)"), testing::HasSubstr("lies outside"));
    // The text begins with the client's folder, but the dots lead out of it again.
    EXPECT_THAT(Error("UI.DeleteDirectory('" + folder + "/../" + outside.filename().string() + "', true)"),
                testing::HasSubstr("lies outside"));
    // The client's folder itself is refused too; only what lies below it may be deleted this way.
    EXPECT_THAT(Error("UI.DeleteDirectory('" + folder + "', true)"), testing::HasSubstr("lies outside"));
    EXPECT_THAT(Error("UI.DeleteDirectory('" + folder + "/link/in', true)"), testing::HasSubstr("lies outside"));
    client.Run("UI.DeleteDirectory('" + folder + "/cache', true)");
    EXPECT_FALSE(fs::exists(own / "cache"));
    client.Run("UI.DeleteLocalFile()");
    // DeleteLocalFile empties the folder but leaves it in place. The link goes as well, and the
    // next check shows that its target was not emptied with it.
    EXPECT_TRUE(fs::is_empty(own));
    EXPECT_TRUE(fs::exists(outside / "in"));
}

TEST_F(UIHelperTest, SkillSlotShowsItsCoolDown) {
    const auto slot =
        Template::FromJson(R"({"components": {"CSGUI.CSUISkillSlot": {"CDImage": "Dark", "CDFontText": "Left",
        "LockImage": "Lock", "IconImage": "Icon"}}, "children": [{"name": "Dark", "components": {"Image": {}}},
        {"name": "Left", "components": {"Text": {}}}, {"name": "Lock", "components": {"Image": {}}},
        {"name": "Icon", "components": {"ImageEx": {}}}]})");
    auto& skill = *Instantiate(*slot).GetComponent<CSUISkillSlot>();
    client.world.Frame(0.02f);
    int ended = 0;
    // Both captured variables live until the end of the test, longer than the frames that call
    // this.
    skill.onCoolDownEnd.listeners.Add([&] {
        if (++ended == 1) skill.SetCoolDown(50);  // The next cool-down begins inside the callback of the first.
    });
    // A cool-down of 0 ends inside this call, so the callback has already started the one of 50
    // seconds when it returns. The checks below fail if the end of the first overwrites the state
    // of the second.
    skill.SetCoolDown(0);
    EXPECT_TRUE(skill.IsCoolingDown());
    EXPECT_EQ(skill.CDFontText->text(), "50");
    client.world.Frame(0.02f);
    EXPECT_GT(skill.CDImage->fillAmount(), 0.9f);
    const auto now = float(Time::realTime());
    // The first two arguments are begin and end on the clock of Time::realTime, so 7 seconds are
    // left.
    skill.SetCoolDownEX(now, now + 7, 7);
    EXPECT_EQ(skill.CDFontText->text(), "7");
    skill.SetCoolDownEX(-2, -1, 1);  // This cool-down ended long ago.
    client.world.Frame(0.02f);
    // Only the cool-downs of 0 and of the past have ended; those of 50 and 7 seconds were replaced
    // while running and do not count.
    EXPECT_EQ(ended, 2);
    EXPECT_EQ(skill.CDFontText->text(), "");
    EXPECT_EQ(skill.IsSkillUsable(), CSUISkillSlot::NotUsable) << "there is no player who could use the skill";
    skill.LoadIcon("");
    EXPECT_TRUE(skill.LockImage->sceneObject().activeSelf());
    // The icon disappears by its scale, so the check reads the scale and not activeSelf.
    EXPECT_EQ(skill.IconImage->transform().localScale(), Vec3::zero);
}

// Follows the settings in both directions: a change made elsewhere reaches the panel, and a choice
// in the panel reaches the global settings.
TEST_F(UIHelperTest, TemperaturePanelFollowsTheCurrentSettings) {
    const auto asset = MakeAsset<R4OQualitySettingsAsset>();
    asset->temperatureSettings = {{.name = "cool"}, {.name = "warm", .farClipPlanePercent = 0.5f}};
    SceneObject::Create("quality").AddComponent<R4OQualitySettingsBriskBehaviour>(
        [&](auto& made) { made.m_GlobalQualityAsset = asset; });
    const auto panel =
        Template::FromJson(R"({"components": {"Lua.UITemperatureSettingWindow": {"currentSettings": "List",
        "farClipPlaneRateText": "Far"}}, "children": [{"name": "List", "components": {"Dropdown": {}}},
        {"name": "Far", "components": {"Text": {}}}]})");
    auto& window = *Instantiate(*panel).GetComponent<UITemperatureSettingWindow>();
    client.world.Frame(0.02f);
    EXPECT_EQ(window.currentSettings->options.size(), 2u);
    EXPECT_EQ(window.currentIndex(), 0);
    R4OQualityGlobalSettings::SetTemperatureSettings(asset->temperatureSettings[1], 1);
    // Nothing tells the panel of the change directly; it has seven frames, 0.14 seconds in all, to
    // notice it. The factor 0.5 is then shown with two decimals.
    client.world.Frames(7, 0.02f);
    EXPECT_EQ(window.currentIndex(), 1);
    EXPECT_EQ(window.currentSettings->value(), 1);
    EXPECT_EQ(window.farClipPlaneRateText->text(), "0.50");
    window.SetOption(0);
    EXPECT_EQ(R4OQualityGlobalSettings::temperatureSettings().name, "cool");
}

}  // namespace
}  // namespace client
