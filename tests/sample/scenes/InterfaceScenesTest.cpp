// The sample scenes of the user interface, drawn off screen and used by simulated input.
#include "client/figures/windows/ScrollViewBuffList.h"
#include "client/gui/controls/CSGUIEllipseList.h"
#include "client/gui/controls/CSGUIRadioGroup.h"
#include "client/gui/effects/CSGUIEffect.h"
#include "client/gui/layout/CSGUIAutoLayout.h"
#include "client/gui/lists/BaseScrollView.h"
#include "client/gui/lists/CSGUIChatBoxList.h"
#include "client/gui/screen/SafeAreaAdapter.h"
#include "client/ui/controls/CircleRoulette2023.h"
#include "client/ui/models/UI3DWorldToUIPosition.h"
#include "client/ui/text/TextMeshProOspreyChatBox.h"
#include "client/ui/touch/ClickZoom.h"
#include "client/ui/touch/ScratchCard.h"
#include "client/ui/touch/UIPolygon.h"
#include "client/ui/transitions/UITransitionBriskListManager.h"
#include "engine/input/Gestures.h"
#include "engine/lua/ScriptState.h"
#include "engine/tween/Tween.h"
#include "engine/ui/controls/Dropdown.h"
#include "engine/ui/controls/RecyclingList.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/TextMeshGraphic.h"
#include "sample/scenes/SampleScenes.h"
#include "tests/engine/input/Hands.h"
#include "tests/engine/ui/TestScreen.h"

namespace engine {
namespace {

// Opens an interface scene, lets simulated fingers or the scene's own recorded input work it, and
// checks texts, component state and pixels. The constructor draws two frames, so layouts and lists
// exist before the test looks at them. Tests pass time with world.Frame and use Frame where they
// go on to read the picture through At. Most waits are counted in frames of fixed length, so
// changing a frame time or a count moves every later check to another moment of the scene.
struct Shown : Picture {
    Hands hands;
    explicit Shown(const std::string& scene, int width = 960, int height = 600) : Picture(width, height) {
        pictureName = scene;
        InstallInterface(world);
        Input::Install(world);
        Tweens::Install(world);
        sample::SampleScenes::Install();
        Scenes::Load(scene);
        Frame(0.04f);
        Frame(0.04f);
    }
    void Click(const Vec2& fromUpperLeft) {
        // The hands count y from the lower edge. The 600 is the default height, so Click suits
        // only scenes opened with it; the test of \"touch\", 300 high, does without.
        hands.PointTo({fromUpperLeft.x, 600 - fromUpperLeft.y});
        hands.Press();
        world.Frame(0.04f);
        hands.Release();
        Frame(0.04f);
    }
};

TEST(InterfaceScenesTest, ListDropdownAndChatInputRespond) {
    Shown scene("window");
    auto* list = SceneObject::FindComponent<RecyclingList>();
    ASSERT_TRUE(list);
    EXPECT_EQ(list->numberOfCells(), 10000);
    // Only the rows in view have cells, so ten thousand entries need fewer than ten.
    EXPECT_LT(list->activeCellViews().size(), 10u);
    scene.hands.PointTo({600, 400});
    scene.hands.Wheel(-20);
    // The wheel's push is spread over several frames, so the list gets time to scroll before its
    // first cell is read.
    for (int i = 0; i < 5; ++i) scene.Frame(0.04f);
    EXPECT_GT(list->activeCellViews()[0]->dataIndex, 3);

    // A click on a link in the chat shows the card of the linked item. The last entry of the dropdown limits the list
    // to one person's letters.
    Transform& card = *SceneObject::Find("Stage")->transform().Find("Card");
    scene.Click({640, 476});
    EXPECT_TRUE(card.sceneObject().activeSelf());
    scene.Click({800, 60});
    scene.Frame(0.04f);
    EXPECT_TRUE(SceneObject::FindComponent<Dropdown>()->isOpen());
    scene.Click({800, 150});
    // Whole-number division: 10000 / 7 gives 1428 letters.
    EXPECT_EQ(list->numberOfCells(), 10000 / 7) << "only one person's letters";
    scene.Click({600, 330});
    EXPECT_FALSE(card.sceneObject().activeSelf());

    scene.Click({500, 530});  // Clicks on the input field.
    scene.hands.Type("你好 hello");
    scene.Frame(0.04f);
    scene.Click({850, 530});  // Clicks on the button that sends the text.
    auto* line = SceneObject::Find("Chat line")->GetComponent<TextMeshGraphic>();
    EXPECT_THAT(line->text(), testing::HasSubstr("你好 hello"));
}

TEST(InterfaceScenesTest, BuffListsShowTheRemainingTimeAndReactToClicks) {
    Shown scene("buffs");
    const auto* details = SceneObject::FindComponent<client::ScrollViewBuffList>();
    const auto* icons = SceneObject::FindComponent<client::ActiverBuffMinList>();
    auto timeOf = [&](int row) {
        return details->m_GridRoot->Child(row).GetComponent<client::ScrollViewBuffItem>()->timeTxt;
    };
    // Reads the background of a row in the detailed list. Rows are 78 pixels apart, so rows 0, 1
    // and 2 are read at 110, 188 and 266 pixels from the top.
    auto row = [&](float number) { return scene.At(880 / 960.0f, 1 - (110 + 78 * number) / 600); };
    for (int i = 0; i < 4; ++i) scene.Frame(0.1f);
    EXPECT_EQ(details->rowCount(), 2);
    // A cast to a reference throws if the label is of another type, so the test fails here instead
    // of reading through a null pointer.
    EXPECT_EQ(dynamic_cast<Text&>(*timeOf(0)).text(), "1 min 14 s");
    EXPECT_EQ(dynamic_cast<Text&>(*timeOf(1)).text(), "7 s");
    EXPECT_TRUE(Near(row(0), row(1)));
    // Two buffs fill two rows, so the third place shows what lies behind the list.
    EXPECT_FALSE(Near(row(1), row(2)));
    Render::draws = false;
    // Eight seconds pass, which is more than the 7 s left on the second buff. Drawing is off
    // meanwhile, and must be on again before the next pixel is read.
    for (int i = 0; i < 80; ++i) scene.world.Frame(0.1f);
    Render::draws = true;
    EXPECT_EQ(details->rowCount(), 1) << "it has worn off";
    scene.Click({500, 540});  // Clicks on the button that adds a buff without an end.
    EXPECT_EQ(icons->rowCount(), 2);
    for (int i = 0; i < 5; ++i) scene.Frame(0.04f);
    // The new buff takes the second row, so both places look alike again.
    EXPECT_TRUE(Near(row(0), row(1)));
    scene.Click({154, 136});  // Clicks on the icon of this buff.
    EXPECT_THAT(SceneObject::Find("Told")->GetComponent<Text>()->text(), testing::HasSubstr("1 times"));
    scene.Click({800, 540});
    EXPECT_EQ(details->rowCount() + icons->rowCount(), 0);
}

TEST(InterfaceScenesTest, WindowPlaysItsRecordedInput) {
    Shown scene("window");
    auto* list = SceneObject::FindComponent<RecyclingList>();
    // No hands are used in this test: the scene plays its own input. After 2.8 s the list has been
    // pushed, and eight seconds later the letters are filtered and a chat line is sent.
    for (int i = 0; i < 70; ++i) scene.world.Frame(0.04f);
    EXPECT_GT(list->activeCellViews()[0]->dataIndex, 5) << "the recorded finger gave it a push";
    for (int i = 0; i < 200; ++i) scene.world.Frame(0.04f);
    scene.Frame(0.04f);
    EXPECT_EQ(list->numberOfCells(), 10000 / 7);
    EXPECT_THAT(SceneObject::Find("Chat line")->GetComponent<TextMeshGraphic>()->text(),
                testing::HasSubstr("You: <nobr>明天见！"));
}

TEST(InterfaceScenesTest, ButtonOnABoardInTheWorldCanBePressed) {
    Shown scene("board");
    const auto* label = SceneObject::Find("Take gem")->GetComponentInChildren<Text>();
    EXPECT_EQ(label->text(), "Take it 接受");
    // The scene presses the button itself within these 1.6 s. The label is the same object as
    // before, so only its text can have changed.
    for (int i = 0; i < 40; ++i) scene.world.Frame(0.04f);
    scene.Frame(0.04f);
    EXPECT_EQ(label->text(), "Yours 已接受") << "pressed through the main camera";
}

TEST(InterfaceScenesTest, RadioButtonsAndCardListReactToInput) {
    Shown scene("controls");
    const auto* choice = SceneObject::FindComponent<client::CSGUIRadioGroup>();
    scene.Click({906, 534});
    EXPECT_EQ(choice->curSelectedIndex(), 6);
    auto* cards = SceneObject::FindComponent<client::CSGUIEllipseList>();
    const float before = cards->m_Scroll_x;
    // Drags the list by hand, since Click would lift the finger after one frame. PointTo takes y
    // from the lower edge, unlike Click.
    scene.hands.PointTo({790, 400});
    scene.hands.Press();
    scene.world.Frame(0.04f);
    // The finger moves 30 pixels in each of the first two steps and rests in the third, so it is
    // not moving when it is lifted.
    for (const float x : {820.0f, 850.0f, 850.0f}) {
        scene.hands.PointTo({x, 400});
        scene.world.Frame(0.04f);
    }
    scene.hands.Release();
    scene.Frame(0.04f);
    EXPECT_GT(cards->m_Scroll_x, before + 0.1f);
    for (int i = 0; i < 100; ++i) scene.world.Frame(0.04f);
    scene.Frame(0.04f);
}

TEST(InterfaceScenesTest, ListItemsEnterAndLeaveWithTransitions) {
    Shown scene("transitions");
    const auto* list = SceneObject::FindComponent<client::UITransitionBriskListManager>();
    ASSERT_EQ(list->transitionList.size(), 6u);
    // Looks at the transitions anew on each call, so the same question can be asked after they
    // came in and again while they leave.
    auto running = [&] {
        return std::any_of(list->transitionList.begin(), list->transitionList.end(),
                           [](const auto& each) { return each->isRunning(); });
    };
    // All six have finished after two seconds; 0.6 s later at least one is on its way out.
    for (int i = 0; i < 50; ++i) scene.world.Frame(0.04f);
    scene.Frame(0.04f);
    EXPECT_FALSE(running()) << "all have come";
    for (int i = 0; i < 15; ++i) scene.world.Frame(0.04f);
    EXPECT_TRUE(running()) << "and leave";
}

TEST(InterfaceScenesTest, ListsFillAndScrollByThemselves) {
    Shown scene("lists");
    const auto* slots = SceneObject::FindComponent<client::BaseScrollView>();
    ASSERT_EQ(slots->gridList.size(), 36u);
    // All 36 slots exist from the start, but those out of view are switched off. The last one
    // becomes active once the list has scrolled to it by itself.
    EXPECT_FALSE(slots->gridList.back()->activeSelf()) << "out of view";
    for (int i = 0; i < 100; ++i) scene.world.Frame(0.04f);
    scene.Frame(0.04f);
    EXPECT_TRUE(slots->gridList.back()->activeSelf());
    EXPECT_GE(SceneObject::FindComponent<client::CSGUIChatBoxList>()->ItemList.size(), 5u);
    EXPECT_GT(SceneObject::FindComponent<RecyclingList>()->focusIndex(), 60) << "the cards jump";
}

TEST(InterfaceScenesTest, QuestionTimesOutAndALongPressIsRecognised) {
    Shown scene("helpers");
    auto text = [](const char* name) { return SceneObject::Find(name)->GetComponent<Text>()->text(); };
    auto wait = [&](float seconds) {
        // Counting from 0 and drawing one more frame makes the wait slightly longer than asked:
        // wait(0.1f) takes three frames of 0.05 s.
        for (float time = 0; time < seconds; time += 0.05f) scene.world.Frame(0.05f);
        scene.Frame(0.05f);
    };
    // The question is left alone for more than three seconds, so it answers itself. After two more
    // seconds a click gives a real answer.
    wait(3.2f);
    EXPECT_EQ(text("Question"), "Another time.") << "nobody answered";
    wait(2);
    scene.Click({720, 170});
    EXPECT_EQ(text("Question"), "You are in it.");
    // Turns y over by hand, since a long press cannot go through Click, which releases after a
    // single frame. The button is held for at least 0.7 s.
    scene.hands.PointTo({566, 600 - 384});
    scene.hands.Press();
    wait(0.7f);
    scene.hands.Release();
    wait(0.1f);
    EXPECT_THAT(text("Pressed"), testing::HasSubstr("A long one"));
    // The colour given is the plain background; behind the glass something else must show.
    EXPECT_FALSE(Near(scene.At(760 / 960.0f, 100 / 600.0f), {0.11f, 0.13f, 0.19f, 1}, 0.03f)) << "behind the glass";
}

TEST(InterfaceScenesTest, ScriptFillsAListAndTurnsThePages) {
    Shown scene("scripted");
    const auto* task =
        SceneObject::Find("Tasks")->transform().Find("List")->sceneObject().GetComponentInChildren<Text>();
    EXPECT_EQ(task->text(), "1. Feed the fox");
    for (int i = 0; i < 60; ++i) scene.world.Frame(0.04f);
    scene.Frame(0.04f);
    // The script keeps its page in the global variable \"reading\", which is read here from the
    // script's own table of globals. It must have passed 5 after 2.4 s.
    EXPECT_GT(ScriptState::current().Table("_G").Get<int>("reading"), 5) << "the chapters are leafed through";
}

TEST(InterfaceScenesTest, PictureFileLoadsAndTheTooltipChangesSides) {
    Shown scene("paper");
    const auto* picture = SceneObject::Find("File")->GetComponent<RawImage>();
    // The file may arrive some frames later, so the loop stops as soon as there is a texture and
    // gives up after 100 frames. The assertion then ends the test, as the rest makes no sense
    // without the picture.
    for (int i = 0; i < 100 && !picture->texture(); ++i) scene.world.Frame(0.04f);
    ASSERT_TRUE(picture->texture());
    const auto* layout = SceneObject::FindComponent<client::CSGUIAutoLayout>();
    // Reads the position anew on each call, so the two checks below compare two different moments.
    auto place = [&] { return layout->self_transform->anchoredPosition().x; };
    EXPECT_GT(place(), 100) << "right of the coin";
    for (int i = 0; i < 120; ++i) scene.world.Frame(0.04f);
    scene.Frame(0.04f);
    EXPECT_LT(place(), 800) << "and left of it, on the other side";
}

TEST(InterfaceScenesTest, FlyingEffectEndsAtItsTarget) {
    Shown scene("guides");
    const auto* village = SceneObject::Find("Village")->GetComponent<UIImage>();
    const auto* effect = SceneObject::FindComponent<client::CSGUIEffect>();
    const SceneObject* sun = SceneObject::Find("Sun");
    EXPECT_TRUE(effect->isPlaying() && sun->activeSelf());
    // Short steps of 0.01 s stop the loop close to the moment when the village gets its new image.
    // If that does not happen within a second, the next line fails.
    for (int i = 0; i < 100 && !village->overrideSprite(); ++i) scene.world.Frame(0.01f);
    EXPECT_TRUE(village->overrideSprite());
    for (int i = 0; i < 40; ++i) scene.world.Frame(0.04f);
    scene.Frame(0.04f);
    EXPECT_FALSE(effect->isPlaying()) << "it arrived";
    // At the start the sun's own switch was checked. Here the whole hierarchy counts, so it is
    // also hidden if one of its parents is switched off.
    EXPECT_FALSE(sun->activeInHierarchy());
    EXPECT_TRUE(SceneObject::Find("Frosted")->GetComponent<RawImage>()->texture());
}

// The scene hides its parts one after the other; each mask must hide a single part.
TEST(InterfaceScenesTest, EachMaskHidesOnlyItsOwnPart) {
    Shown scene("masks");
    // These 1.2 s set the moment of the first check. Each round below then takes five frames of
    // 0.2 s, so the checks come one second apart, in step with the masks.
    for (int i = 0; i < 6; ++i) scene.world.Frame(0.2f);
    for (int masked = 0; masked < 8; ++masked) {
        scene.Frame(0.2f);
        for (int i = 0; i < 8; ++i) {
            // The eight parts stand in two rows of four, 234 pixels apart across and 286 down.
            // Part 5 is in column 1 of row 1, so it is read at (363, 464) from the upper left.
            const Color at = scene.At((129 + float(i % 4) * 234) / 960, 1 - (178 + float(i / 4) * 286) / 600);
            // A visible part is bright in red. Checking all eight each time shows both that the
            // masked one is gone and that no other one is.
            EXPECT_EQ(at.r > 0.5f, i != masked) << i << " while " << masked << " is masked";
        }
        for (int i = 0; i < 4; ++i) scene.world.Frame(0.2f);
    }
}

TEST(InterfaceScenesTest, HintFadesNearTheCameraAndLabelsFollowTheirObjects) {
    Shown scene("followers");
    const auto* hint = SceneObject::Find("Hint")->GetComponent<CanvasGroup>();
    // The hint is fully opaque after one second and fully gone three seconds later, when the
    // camera has come near.
    for (int i = 0; i < 10; ++i) scene.world.Frame(0.1f);
    EXPECT_EQ(hint->alpha(), 1);
    for (int i = 0; i < 30; ++i) scene.world.Frame(0.1f);
    scene.Frame(0.1f);
    EXPECT_EQ(hint->alpha(), 0) << "the camera is near";
    // Gives the screen position of an object as one camera sees it. Objects of the interface and
    // of the world are seen by different cameras, so only their screen positions can be compared.
    const auto seen = [](const char* camera, const char* name, const Vec3& above = {}) {
        const Vec3 place = SceneObject::Find(name)->transform().position() + above;
        return SceneObject::Find(camera)->GetComponent<Camera>()->WorldToScreen(place).xy();
    };
    EXPECT_LT((seen("Eye", "Ball") - seen("Eye", "Frame")).length(), 8) << "while the camera moves";
    // The name belongs 1.8 units above the figure's origin, and may be less than one pixel away
    // from that point.
    EXPECT_LT((seen("UICamera", "Name") - seen("Eye", "Figure", {0, 1.8f, 0})).length(), 1);
}

TEST(InterfaceScenesTest, TabsAndCardsAreShownInTurn) {
    Shown scene("tryout");
    const auto* cards = SceneObject::FindComponent<RecyclingList>();
    const SceneObject* gem = &SceneObject::Find("Tabs")->transform().Find("gem")->sceneObject();
    EXPECT_FALSE(gem->activeSelf());
    // The gem's tab opens within two seconds. After another 1.5 s the list must have a cell for
    // entry 4, which exists only while that entry is shown.
    for (int i = 0; i < 20; ++i) scene.world.Frame(0.1f);
    EXPECT_TRUE(gem->activeSelf());
    for (int i = 0; i < 15; ++i) scene.world.Frame(0.1f);
    scene.Frame(0.1f);
    EXPECT_TRUE(cards->GetCellViewAtDataIndex(4));
}

TEST(InterfaceScenesTest, DebugPanelButtonWorksAndBlocksClicksBelow) {
    Shown scene("panel");
    for (int i = 0; i < 4; ++i) scene.Frame(0.04f);
    // The button adds one object with a renderer, so exactly one more must be found after the
    // click. The object \"Pressed through\" would show that the click also reached what lies below
    // the panel.
    const size_t before = SceneObject::FindComponents<MeshRenderer>().size();
    scene.Click({150, 50});
    scene.Frame(0.04f);
    EXPECT_EQ(SceneObject::FindComponents<MeshRenderer>().size(), before + 1);
    EXPECT_FALSE(SceneObject::Find("Pressed through"));
}

TEST(InterfaceScenesTest, StickMovesTheHeroAndGesturesAreRecognised) {
    Shown scene("touch", 480, 300);
    Transform& hero = SceneObject::Find("Name")->transform();
    const Vec3 start = hero.position();
    // The recorded fingers need 5.2 s for the stick and all the gestures, which the notes then
    // list.
    for (int i = 0; i < 130; ++i) scene.world.Frame(0.04f);
    scene.Frame(0.04f);
    EXPECT_GT(hero.position().x, start.x + 1) << "the stick leads it to the right";
    const std::string notes = SceneObject::Find("Fingers  手势")
                                  ->transform()
                                  .Find("Rich words")
                                  ->sceneObject()
                                  .GetComponent<TextMeshGraphic>()
                                  ->text();
    // The text is compared with its markup, so the swipe is looked for together with the closing
    // colour tag before its direction.
    for (const char* gesture : {"tap", "double tap", "swipe</color>  Right", "pinch"})
        EXPECT_THAT(notes, testing::HasSubstr(gesture));
}

TEST(InterfaceScenesTest, LinksHeldButtonsAndDraggedItemsReact) {
    Shown scene("talk");
    auto text = [](const char* name) { return SceneObject::Find(name)->GetComponent<Text>()->text(); };
    scene.Click({75, 109});
    EXPECT_EQ(text("Answer"), "Mira: mira");
    scene.hands.PointTo({841, 480});  // Holds the button for a second and a half.
    scene.hands.Press();
    // Makes 38 frames of 0.04 s, which is 1.52 s. The amount must pass 30 in that time, so holding
    // the button has to count repeatedly.
    for (int i = 0; i < 38; ++i) scene.Frame(0.04f);
    scene.hands.Release();
    scene.Frame(0.04f);
    EXPECT_GT(std::stoi(text("Amount")), 30);
    scene.hands.PointTo({614, 380});
    scene.hands.Press();
    scene.Frame(0.04f);
    // The item is pulled in steps with a frame after each, so that the interface sees a movement
    // and not a single jump.
    for (float x : {660.0f, 720.0f, 790.0f}) {
        scene.hands.PointTo({x, 380});
        scene.Frame(0.04f);
    }
    // The colour is that of an empty place. The point lies 15 pixels beside the finger, where the
    // item covers it as long as it is dragged.
    EXPECT_FALSE(Near(scene.At(805 / 960.0f, 365 / 600.0f), {0.08f, 0.1f, 0.14f, 1}, 0.05f))
        << "it hangs under the finger";
    scene.hands.Release();
    scene.Frame(0.04f);
    scene.Frame(0.04f);
    EXPECT_FALSE(Near(scene.At(790 / 960.0f, 380 / 600.0f), {0.08f, 0.1f, 0.14f, 1}, 0.05f)) << "and lies in the slot";
    // The finger passed this place on its way, and nothing may stay behind there.
    EXPECT_TRUE(Near(scene.At(720 / 960.0f, 380 / 600.0f), {0.08f, 0.1f, 0.14f, 1}, 0.05f)) << "only there";
}

// The scratch card first rubs itself, then a finger rubs it. The mirrored leaf looks the same on all sides.
TEST(InterfaceScenesTest, ScratchCardAndPolygonButtonReactToTouches) {
    Shown scene("displays");
    auto* card = SceneObject::FindComponent<client::ScratchCard>();
    ASSERT_TRUE(card);
    // The card rubs itself for 2.4 s. The progress reached by then is kept, so that the finger's
    // own share can be told apart.
    for (int i = 0; i < 60; ++i) scene.world.Frame(0.04f);
    const float alone = card->progress();
    EXPECT_GT(alone, 0.15f);
    scene.Click({100, 215});
    EXPECT_GT(card->progress(), alone);
    scene.Click({200, 480});
    EXPECT_EQ(SceneObject::FindComponent<client::UIPolygonButton>()->onClick.size(), 1u);
    scene.Frame(0.04f);
}

// The scene plays recorded input, which uses all controls.
TEST(InterfaceScenesTest, RecordedTouchesReachAllControls) {
    Shown scene("press");
    Transform& figure = SceneObject::Find("Figure to turn")->transform();
    const auto told = [](const char* panel) {
        return SceneObject::Find(panel)->transform().Find("Told")->GetComponent<Text>()->text();
    };
    // The first check comes after two seconds, while the panel still tells of the long press. The
    // other results are read 4.4 s later.
    for (int i = 0; i < 50; ++i) scene.world.Frame(0.04f);
    EXPECT_EQ(told("Tap and hold 点按"), "held  长按");
    for (int i = 0; i < 110; ++i) scene.world.Frame(0.04f);
    scene.Frame(0.04f);
    EXPECT_GT(SceneObject::FindComponent<client::ClickZoom>()->transform().localScale().x, 1.3f);
    EXPECT_EQ(told("A lesson 引导"), "well done!  很好");
    // The two cards lie under the same touch, and each must have counted it once.
    for (const char* card : {"Low", "High"})
        EXPECT_EQ(SceneObject::Find("Both 穿透")
                      ->transform()
                      .Find(card)
                      ->sceneObject()
                      .GetComponentInChildren<Text>()
                      ->text(),
                  "1");
    // The figure starts out facing 180 degrees and may have been turned either way, so the size of
    // the difference counts.
    EXPECT_GT(std::abs(DeltaAngle(figure.eulerAngles().y, 180)), 20);
}

TEST(InterfaceScenesTest, GraphicStylesGreyOutOrColourImages) {
    Shown scene("looks");
    // Measures how colourful a pixel is by the distance between its strongest and weakest channel:
    // (0.8, 0.5, 0.2) gives 0.6, while any grey gives 0.
    const auto colour = [&](float x, float y) {
        const Color at = scene.At(x / 960, 1 - y / 600);
        return std::max({at.r, at.g, at.b}) - std::min({at.r, at.g, at.b});
    };
    for (int i = 0; i < 34; ++i) scene.world.Frame(0.04f);
    scene.Frame(0.04f);
    EXPECT_GT(colour(70, 150), 0.3f) << "the coin is open";
    EXPECT_LT(colour(165, 150), 0.05f) << "the gem is grey";
    float blue = 0;  // The waves move, so the bluest of several places counts.
    for (float x = 700; x < 900; x += 20) blue = std::max(blue, colour(x, 150));
    EXPECT_GT(blue, 0.1f) << "the water is blue";
}

TEST(InterfaceScenesTest, LabelsStayOverTheirObjectsInTheWorld) {
    Shown scene("over");
    for (int i = 0; i < 30; ++i) scene.world.Frame(0.04f);
    scene.Frame(0.04f);
    for (auto* label : SceneObject::FindComponents<client::UI3DWorldToUIPosition>()) {
        // The label's own position is already in screen pixels, so it can be compared directly
        // with the projected target. Three pixels of difference are allowed.
        const Vec2 over = Camera::main()->WorldToScreen(label->target3DNode->position()).xy();
        EXPECT_LT((label->transform().position().xy() - over).length(), 3) << label->nodePathName;
    }
}

TEST(InterfaceScenesTest, ViewBurnsAwayAndThePrizeWheelStops) {
    Shown scene("burn");
    // This point near the upper edge shows the sky at first. Four seconds later the view has burnt
    // away and another colour must be there.
    const Color before = scene.At(0.5f, 0.95f);
    for (int i = 0; i < 100; ++i) scene.world.Frame(0.04f);
    scene.Frame(0.04f);
    EXPECT_FALSE(Near(scene.At(0.5f, 0.95f), before, 0.1f)) << "the sky gave way to the ground";
    // The wheel has come to rest by now, so its angle is compared exactly.
    EXPECT_EQ(SceneObject::FindComponent<client::CircleRoulette2023>()->GetAngle(), 45);
}

TEST(InterfaceScenesTest, WindowMovesClearOfTheScreenCutout) {
    Shown scene("cutout");
    const Transform& window = SceneObject::FindComponent<client::SafeAreaAdapter>()->transform();
    const float left = window.position().x;
    for (int i = 0; i < 70; ++i) scene.world.Frame(0.04f);
    scene.Frame(0.04f);
    // The window moves to the left, so its old position minus the new one is positive: 44 units,
    // the room that the cutout takes.
    EXPECT_NEAR(left - window.position().x, 44, 0.1f);
}

TEST(InterfaceScenesTest, TextShowsLinkImagesAndReportsClickedLinks) {
    Shown scene("letters");
    for (int i = 0; i < 20; ++i) scene.world.Frame(0.04f);
    scene.Frame(0.04f);
    const auto* cloth = SceneObject::FindComponent<client::TextMeshProOspreyChatBoxLinkExtension>();
    // One link image is shown before anything is clicked. The click below must then report the
    // name of its link.
    EXPECT_EQ(cloth->shownCount(), 1u);
    scene.Click({94, 428});
    EXPECT_TRUE(SceneObject::Find("Links 链接")->transform().Find("Told")->GetComponent<Text>()->text() ==
                "you chose: smith");
}

// Only four windows at a time can show their character previews, so the fifth has to wait.
TEST(InterfaceScenesTest, FourWindowsAtATimeShowCharacterPreviews) {
    Shown scene("showcases");
    const auto figureIn = [&](int window) {
        // The windows are 184 pixels apart and the first begins at 30. The point 82 pixels inside
        // is read, so window 0 is checked at x = 112 and window 4 at x = 848.
        const float x = (30 + 184 * float(window) + 82) / 960;
        return !Near(scene.At(x, 300 / 600.0f), {0.11f, 0.13f, 0.19f, 1}, 0.05f);
    };
    for (int i = 0; i < 4; ++i) EXPECT_TRUE(figureIn(i)) << i;
    EXPECT_FALSE(figureIn(4));
}

TEST(InterfaceScenesTest, CarouselTurnsByItself) {
    Shown scene("carousel");
    const Transform& centre = SceneObject::Find("Show case/Centre")->transform();
    // A copy of the rotation is kept, since the centre goes on turning. After 2.4 s the angle
    // between both must be more than 30 degrees, whichever way it turns.
    const Quat before = centre.localRotation();
    for (int i = 0; i < 60; ++i) scene.world.Frame(0.04f);
    scene.Frame(0.04f);
    EXPECT_GT(Angle(before, centre.localRotation()), 30);
}

}  // namespace
}  // namespace engine
