#include <SDL_keyboard.h>

#include "client/gamestate/GameStateTypes.h"
#include "client/gamestate/input/DefaultKeys.h"
#include "client/gamestate/input/PCKeyBoard.h"
#include "client/gamestate/input/PCKeyBoard_Set.h"
#include "client/gui/windows/CSGUIVisibleModule.h"
#include "engine/files/Files.h"
#include "engine/platform/Platform.h"
#include "tests/engine/core/TestWorld.h"

// The keyboard of these tests is a French one: this is what its keys type where others have A to Z.
extern "C" SDL_Keycode SDL_GetKeyFromScancode(SDL_Scancode place) {
    return "qbcdefghijkl,noparstuvzxyw"[place - SDL_SCANCODE_A];
}

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

const std::string table = R"json([
{"key":"goforward","keycode":119,"showName":"前进","keyDownFuncType":2,"keyDownFunc":"PlayerMoveDown","keyUpFuncType":2,"keyUpFunc":"PlayerMoveUp","keyPressFuncType":2,"keyPressFunc":"PlayerMovePress"},
{"key":"goleft","keycode":97,"showName":"左","keyDownFuncType":2,"keyDownFunc":"PlayerMoveDown","keyUpFuncType":2,"keyUpFunc":"PlayerMoveUp","keyPressFuncType":2,"keyPressFunc":"PlayerMovePress"},
{"key":"bag","keycode":98,"showName":"背包","keyDownFuncType":1,"keyDownFunc":"OpenBag()"},
{"key":"map","keycode":0,"showName":"地图","keyDownFuncType":1,"keyDownFunc":"OpenMap()"}])json";

struct Label : Component, AnyText {
    std::string shown;
    TextLayout none;
    std::string text() const override { return shown; }
    void SetText(const std::string& text) override { shown = text; }
    TextAnchor alignment() const override { return {}; }
    const TextLayout& layout() override { return none; }
    void Measure(const std::string&, TextLayout&) override {}
    void SetRichText(bool) override {}
    void TextChanged() override {}
    void PlacesChanged() override {}
    BOOST_DESCRIBE_CLASS(Label, (Component), (), (), ())
};

struct KeyBoardTest : testing::Test {
    TestWorld world;
    ScratchFolder folder;
    std::vector<std::string> calls;
    KeyBoardTest() {
        RegisterGameStateTypes();
        Register<Label>("Label");
        Input::Install(world);
        Platform::persistentData = folder.path().string();
        PCKeyBoard_PCZuJian::runLua = [this](const std::string& chunk) { calls.push_back(chunk); };
        PCKeyBoard::SetDefaultConfigJson(table);
        PCKeyBoard::RefreshKeyCodeMap();
    }
    ~KeyBoardTest() {
        Input::Reset();
        PCKeyBoard_PCZuJian::runLua = [](const std::string&) {};
    }
    // Adds a keyboard table on which the key B runs `call` when pressed and "End" + `call` when released.
    static SceneObject& AddBoard(const char* call) {
        SceneObject& keys = SceneObject::Create("keys");
        keys.AddComponent<PCKeyBoard_PCZuJian>([&](PCKeyBoard_PCZuJian& made) {
            made.defaultConfigJson = new TextAsset(
                ToBytes(fmt::format(R"json([{{"key":"bag","keycode":98,"keyDownFuncType":1,"keyDownFunc":"{0}",
                                  "keyUpFuncType":1,"keyUpFunc":"End{0}"}}])json",
                                    call)));
        });
        return keys;
    }
    std::vector<std::string> Press(bool down) {
        Key(KeyCode::B, down);
        world.Frame(0.1f);
        return std::exchange(calls, {});
    }
    static void Key(KeyCode code, bool down) {
        Input::Take(InputEvent{.kind = down ? InputEvent::KeyDown : InputEvent::KeyUp, .id = int(code)});
    }
};

}  // namespace

TEST_F(KeyBoardTest, FrenchPlayersWalkWithTheSameFingers) {
    std::string keys;
    for (const PCKeyBoard::Model& each : PCKeyBoard::ParseModels(DefaultKeys()))
        if (each.keyDownFunc == "PlayerMoveDown") keys += char(each.keycode);
    EXPECT_EQ(keys, "zsqd") << "forward, back, left, right";
}

TEST_F(KeyBoardTest, KeysRunTheirFunctionsAndMoveThePlayer) {
    WriteAtomically(folder / PCKeyBoard::configName,
                    R"json([{"key":"bag","keycode":105,"showName":"包","keyDownFunc":"Cheat()"}])json");
    PCKeyBoard::RefreshKeyCodeMap();
    auto move = std::make_shared<PCKeyBoardPCZuJian_CMD_Move>();
    move->Register();
    const auto usualMove = PCKeyBoardPCZuJian_CMD_Move::onJoystickMove;
    const auto usualEnd = PCKeyBoardPCZuJian_CMD_Move::onJoystickMoveEnd;
    PCKeyBoardPCZuJian_CMD_Move::onJoystickMove = [&](float x, float y) {
        calls.push_back(fmt::format("move {} {}", x, y));
    };
    PCKeyBoardPCZuJian_CMD_Move::onJoystickMoveEnd = [&] { calls.push_back("end"); };
    SceneObject::Create("keys").AddComponent<PCKeyBoard_PCZuJian>([&](PCKeyBoard_PCZuJian& made) {
        made.defaultConfigJson = new TextAsset(ToBytes(table));
        made.Cmds = {move};
    });
    world.Frame(0.1f);
    Key(KeyCode::I, true);
    Key(KeyCode::B, true);
    world.Frame(0.1f);
    EXPECT_THAT(calls, ElementsAre("OpenBag()")) << "the player's settings may change the key, but not its function";
    calls.clear();
    Key(KeyCode::W, true);
    Key(KeyCode::A, true);
    world.Frame(0.1f);
    Key(KeyCode::A, false);
    world.Frame(0.1f);
    Key(KeyCode::W, false);
    world.Frame(0.1f);
    EXPECT_THAT(calls, ElementsAre("move -0.5 0.5", "move 0 0.5", "end"));
    PCKeyBoardPCZuJian_CMD_Move::onJoystickMove = usualMove;
    PCKeyBoardPCZuJian_CMD_Move::onJoystickMoveEnd = usualEnd;
}

TEST_F(KeyBoardTest, EachKeyPressCallsItsReleaseScriptExactlyOnce) {
    SceneObject& keys = SceneObject::Create("keys");
    keys.AddComponent<PCKeyBoard_PCZuJian>([](PCKeyBoard_PCZuJian& made) {
        made.defaultConfigJson =
            new TextAsset(ToBytes(R"json([{"key":"bag","keycode":98,"keyDownFuncType":1,"keyDownFunc":"OpenBag()"},
                                         {"key":"attack","keycode":32,"keyDownFuncType":1,"keyDownFunc":"Strike()",
                                          "keyUpFuncType":1,"keyUpFunc":"Rest()"}])json"));
    });
    PCKeyBoard::RefreshKeyCodeMap();
    // Returns the script calls of the next frame.
    const auto heard = [&] {
        world.Frame(0.1f);
        return std::exchange(calls, {});
    };
    Key(KeyCode::Space, true);
    EXPECT_THAT(heard(), ElementsAre("Strike()"));
    Input::StartTyping();
    EXPECT_THAT(heard(), ElementsAre("Rest()"));
    Input::StopTyping();
    Key(KeyCode::Space, false);
    EXPECT_THAT(heard(), testing::IsEmpty());

    for (bool down : {true, false}) Key(KeyCode::Space, down);
    EXPECT_THAT(heard(), ElementsAre("Strike()", "Rest()")) << "a press within a single slow frame must be reported";
    Key(KeyCode::Space, true);
    heard();
    for (bool down : {false, true}) Key(KeyCode::Space, down);
    EXPECT_THAT(heard(), ElementsAre("Rest()", "Strike()")) << "the key is held again";
    for (bool down : {false, true, false}) Key(KeyCode::Space, down);
    EXPECT_THAT(heard(), ElementsAre("Rest()", "Strike()"));
    EXPECT_THAT(heard(), ElementsAre("Rest()")) << "the key was released again";

    Key(KeyCode::Space, true);
    heard();
    WriteAtomically(folder / PCKeyBoard::configName, R"json([{"key":"attack","keycode":102}])json");
    PCKeyBoard::RefreshKeyCodeMap();
    Key(KeyCode::Space, false);
    EXPECT_THAT(heard(), ElementsAre("Rest()"))
        << "the function that started must be ended although the key has changed";

    PCKeyBoard_PCZuJian::runLua = [this](const std::string& chunk) {
        calls.push_back(chunk);
        if (chunk == "OpenBag()") throw Failure("a script's");
    };
    Key(KeyCode::F, true);
    heard();
    Key(KeyCode::B, true);
    Key(KeyCode::F, false);
    EXPECT_THAT(heard(), ElementsAre("OpenBag()", "Rest()"));
    EXPECT_EQ(world.TakeComplaints().size(), 1u);
    Key(KeyCode::F, true);
    heard();
    DestroyImmediate(keys);
    EXPECT_THAT(heard(), ElementsAre("Rest()"));
}

TEST_F(KeyBoardTest, NewestKeyTableIsActiveUntilItIsDisabled) {
    AddBoard("Bag()");
    EXPECT_THAT(Press(true), ElementsAre("Bag()"));
    SceneObject::Create("keys").AddComponent<PCKeyBoard_PCZuJian>();
    EXPECT_THAT(Press(false), ElementsAre("EndBag()")) << "a component without a table must not take the keys";
    EXPECT_THAT(Press(true), ElementsAre("Bag()"));
    SceneObject& house = AddBoard("House()");
    EXPECT_THAT(Press(false), ElementsAre("EndBag()"));
    EXPECT_THAT(Press(true), ElementsAre("House()")) << "only the newest table must react";
    house.SetActive(false);
    EXPECT_THAT(Press(false), ElementsAre("EndHouse()"));
    EXPECT_THAT(Press(true), ElementsAre("Bag()"));
}

TEST_F(KeyBoardTest, OneKeyOpensAndClosesAPanelWithItsOwnTable) {
    for (const bool houseIsOlder : {false, true}) {
        SceneObject& first = AddBoard(houseIsOlder ? "Close()" : "Open()");
        SceneObject& second = AddBoard(houseIsOlder ? "Open()" : "Close()");
        SceneObject& house = houseIsOlder ? first : second;
        world.Frame(0.1f);
        house.SetActive(false);
        PCKeyBoard_PCZuJian::runLua = [&](const std::string& chunk) {
            calls.push_back(chunk);
            if (!chunk.starts_with("End")) house.SetActive(chunk == "Open()");
        };
        for (const int round : {1, 2}) {
            EXPECT_THAT(Press(true), ElementsAre("Open()")) << round;
            EXPECT_THAT(Press(false), ElementsAre("EndOpen()"));
            EXPECT_THAT(Press(true), ElementsAre("Close()", "EndClose()"));
            EXPECT_THAT(Press(false), testing::IsEmpty());
        }
        for (SceneObject* each : {&first, &second}) DestroyImmediate(*each);
    }
}

TEST_F(KeyBoardTest, PlayersChooseKeysAndScriptsResolveConflicts) {
    SceneObject& object = SceneObject::Create("row");
    Label &name = object.AddComponent<Label>(), &key = object.AddComponent<Label>();
    auto& row = object.AddComponent<PCKeyBoard_Set_Child>([&](PCKeyBoard_Set_Child& made) {
        made.showName = &name;
        made.keyCodeName = &key;
    });
    Transform& rows = SceneObject::Create("rows").transform();
    const auto open = [&]() -> PCKeyBoard_Set& {
        return SceneObject::Create("panel").AddComponent<PCKeyBoard_Set>([&](PCKeyBoard_Set& made) {
            made.child = &row;
            made.contain = &rows;
            made.DefaultJson = new TextAsset(ToBytes(table));
            made.SkipCode = {int(KeyCode::Tab)};
        });
    };
    PCKeyBoard_Set& panel = open();
    auto& label = SceneObject::Create("label").AddComponent<Label>();
    label.sceneObject().AddComponent<PCKeyMapName>([](PCKeyMapName& made) { made.key = "map"; });
    world.Frames(3, 0.1f);
    ASSERT_EQ(rows.childCount(), 4);
    auto shown = [&](int index) { return rows.Child(index).sceneObject().GetComponents<Label>()[1]->shown; };
    EXPECT_EQ(shown(3), "未指定");

    auto press = [&](int index, KeyCode code) {
        panel.Click(index);
        Key(code, true);
        world.Frame(0.1f);
        Key(code, false);
        world.Frames(3, 0.1f);
    };
    press(0, KeyCode::N);  // No script has been bound that could accept another key for this action.
    panel.BindLua(
        [&](const std::string& what, const std::string& json) { calls.push_back(what + json.substr(0, 12)); });
    CSGUIVisibleModule window(panel.sceneObject(), HideType::scale);
    panel.Click(3);
    for (const bool isShown : {false, true}) {  // A panel that is hidden no longer waits for a key.
        window.SetVisible(isShown);
        Key(KeyCode::M, true);
        Key(KeyCode::M, false);
        world.Frames(3, 0.1f);
    }
    press(3, KeyCode::Escape);
    press(3, KeyCode::Tab);
    EXPECT_THAT(calls, testing::IsEmpty());
    press(3, KeyCode::M);
    EXPECT_EQ(shown(3), "M");
    press(3, KeyCode::N);
    for (const bool isShown : {false, true}) window.SetVisible(isShown);  // The question was closed with the panel.
    press(3, KeyCode::N);
    panel.SetIsInLua(false);
    EXPECT_EQ(shown(3), "M") << "the scripts have rejected the key";
    press(3, KeyCode::B);
    panel.OnKeyChangeExec();
    EXPECT_EQ(shown(3), "B");
    EXPECT_EQ(shown(2), "未指定");
    EXPECT_THAT(calls, ElementsAre("keyBind", "keyRplace", "keyRplace", "keyExists{\"key\":\"bag\""));

    EXPECT_TRUE(PCKeyBoard::KeyCodeMap().At(98).key == "bag") << "the change must not apply before it is saved";
    panel.SaveConfig();
    EXPECT_EQ(PCKeyBoard::KeyCodeMap().At(98).key, "map");
    EXPECT_EQ(label.shown, "B") << "labels in other windows must show the saved keys while the panel is open";
    PCKeyBoard_Set& next = open();  // The new panel opens while the old one fades out.
    DestroyImmediate(panel.sceneObject());
    world.Frame(0.1f);
    EXPECT_EQ(rows.childCount(), 8);
    next.SaveConfig();
    EXPECT_EQ(PCKeyBoard::KeyCodeMap().At(98).key, "map");

    // A player's house has a key table of its own.
    PCKeyBoard::SetDefaultConfigJson(R"([{"key": "leave", "keycode": 98}])");
    PCKeyBoard_Set& inside = open();
    inside.DefaultJson = new TextAsset(ToBytes(R"([{"key": "leave", "keycode": 99}])"));
    for (auto save : {&PCKeyBoard_Set::SaveConfig, &PCKeyBoard_Set::UseDefaultConfig}) {
        (inside.*save)();
        PCKeyBoard::SetDefaultConfigJson(table);
        PCKeyBoard::RefreshKeyCodeMap();
        EXPECT_EQ(PCKeyBoard::KeyCodeMap().At(98).key, "map") << "keys chosen outside the house must be kept";
    }
    open().UseDefaultConfig();
    EXPECT_EQ(PCKeyBoard::KeyCodeMap().At(98).key, "bag")
        << "the default must apply once the player resets the keys there, too";
}

}  // namespace client
