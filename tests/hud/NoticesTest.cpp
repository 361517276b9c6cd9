// All kinds of notices and their queues, with real texts.
#include "client/gui/widgets/CSGUIToast.h"
#include "client/hud/notices/BottomMsgTip.h"
#include "client/hud/notices/SystemMsgTip.h"
#include "client/ui/UITypes.h"
#include "engine/ui/controls/Button.h"
#include "tests/hud/HUDStage.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct NoticesTest : testing::Test, HUDStage {
    SceneObject& templates = SceneObject::Create("templates", &canvas->transform());
    NoticesTest() { templates.SetActive(false); }

    template <class T>
    T& Add(const char* name, Transform* parent, const std::type_identity_t<std::function<void(T&)>>& fill = {}) {
        SceneObject& made = SceneObject::Create(name, parent);
        RectTransform::Of(made);
        return made.AddComponent<T>([&](T& added) {
            if (fill) fill(added);
        });
    }
    template <class T>
    T& Shown(const char* name, const std::type_identity_t<std::function<void(T&)>>& fill = {}) {
        return Add<T>(name, &canvas->transform(), fill);
    }
    SceneObject& Line() {
        return Add<TipText>("line", &templates.transform(),
                            [this](TipText& line) {
                                line._tipText = &Add<TextMeshGraphic>("text", &line.transform());
                                line._canvasGroup = &line.sceneObject().AddComponent<CanvasGroup>();
                            })
            .sceneObject();
    }
    static std::vector<std::string> Read(const Component& tip) {
        std::vector<std::string> words;
        for (TextMeshGraphic* each : tip.sceneObject().GetComponentsInChildren<TextMeshGraphic>()) {
            float alpha = 1;
            for (const Transform* at = &each->transform(); at; at = at->parent())
                if (const auto* group = at->GetComponent<CanvasGroup>()) alpha *= group->alpha();
            if (alpha > 0 && !each->text().empty()) words.push_back(each->text());
        }
        return words;
    }
};

TEST_F(NoticesTest, FiveNoticesAreShownAtATimeAndNoneIsLost) {
    auto& tip = Shown<SystemWarnTip>("tip", [&](SystemWarnTip& made) { made._tipTextPrefab = &Line(); });
    for (int i = 0; i < 12; ++i) tip.AddTip(std::to_string(i), false);
    size_t most = 0;
    std::set<std::string> seen;
    for (int i = 0; i < 500; ++i) {
        world.Frame(0.05f);
        const auto now = Read(tip);
        most = std::max(most, now.size());
        seen.insert(now.begin(), now.end());
        if (i == 60) {
            const auto lines = tip.sceneObject().GetComponentsInChildren<TipText>();
            EXPECT_GT(lines.size(), 2);
            EXPECT_GT(lines[0]->GetYPosition(), lines[1]->GetYPosition() + 30);
        }
    }
    EXPECT_EQ(seen.size(), 12) << "every notice must be shown";
    EXPECT_LE(most, 5);
    EXPECT_THAT(Read(tip), IsEmpty());
    tip.AddTip("late", false);
    world.Frame(0.02f);
    world.Frame(0.6f);  // This is longer than the fade-in.
    EXPECT_EQ(tip.sceneObject().GetComponentInChildren<CanvasGroup>()->alpha(), 1);
}

TEST_F(NoticesTest, WarningsAppearAtTheGivenPosition) {
    auto& tip = Shown<SystemWarnTipEx>("tip", [&](SystemWarnTipEx& made) { made._tipTextPrefab = &Line(); });
    tip.SetPosition({100, 200, 0});
    tip.AddTip("here", false);
    Pass(1.2f);
    const Vec3 at = tip.sceneObject().GetComponentInChildren<TipText>()->transform().localPosition();
    EXPECT_NEAR(at.x, 100, 0.1f);
    EXPECT_NEAR(at.y, 200, 1);
}

struct HubTest : NoticesTest {
    SystemMsgTip* hub;
    HorseRaceLamp* lamp;
    FixedNoticePanel* news;

    HubTest() {
        lamp = &Shown<HorseRaceLamp>("lamp", [&](HorseRaceLamp& made) {
            RectTransform& strip = RectTransform::Of(made.sceneObject());
            strip.SetSizeDelta({300, 30});
            made._MsgRoot = &strip;
            TextMeshGraphic& text = Add<TextMeshGraphic>("lamp text", &templates.transform());
            RectTransform& place = RectTransform::Of(text.sceneObject());
            place.SetAnchors({1, 0.5f}, {1, 0.5f});
            place.SetPivot({0, 0.5f});
            text.sceneObject().AddComponent<LampText>();
            made._MsgText = &text.sceneObject();
        });
        lamp->sceneObject().SetActive(false);
        news = &Shown<FixedNoticePanel>("news", [&](FixedNoticePanel& made) { made._tipTextPrefab = &Line(); });
        hub = &Shown<SystemMsgTip>("hub", [&](SystemMsgTip& made) {
            made._horseRaceLamp = lamp;
            made._systemNotify = news;
        });
    }
};

TEST_F(HubTest, MarqueeMessagesFollowEachOther) {
    for (const char* each : {"first", "second", "third"}) SystemTips::Instance().PushMsgToLamp(each);
    Pass(0.1f);
    EXPECT_THAT(Read(*lamp), ElementsAre("first  "));
    Pass(1);
    EXPECT_THAT(Read(*lamp), testing::SizeIs(testing::Ge(2)));
    Pass(12);
    EXPECT_FALSE(lamp->sceneObject().activeSelf());
    SystemTips::Instance().PushMsgToLamp("again");
    Pass(0.1f);
    EXPECT_THAT(Read(*lamp), ElementsAre("again  "));
}

TEST_F(HubTest, MarqueeIsHiddenWhileSystemNoticesAreShown) {
    hub->PushMsgToLamp("market");
    Pass(0.1f);
    hub->AddSystemNotify("storm", false);
    hub->AddSystemNotify("rain", false);
    hub->PushMsgToLamp("fair");
    Pass(0.5f);
    EXPECT_FALSE(lamp->sceneObject().activeSelf());
    EXPECT_THAT(Read(*news), ElementsAre("storm"));
    Pass(3);
    EXPECT_THAT(Read(*news), ElementsAre("rain"));
    Pass(3.2f);
    EXPECT_TRUE(lamp->sceneObject().activeSelf());
    Pass(1);
    EXPECT_THAT(Read(*lamp), testing::Contains("fair  "));

    hub->AddSystemNotify("snow", false);
    hub->ClearAllMsg();
    hub->PushMsgToLamp("sun");
    Pass(0.1f);
    EXPECT_THAT(Read(*lamp), ElementsAre("sun  ")) << "the marquee must not stay hidden";
    for (int i = 0; i < 6; ++i) hub->AddSystemNotify(std::to_string(i), false);
    Pass(0.3f);
    EXPECT_THAT(Read(*news), ElementsAre("1")) << "the sixth news must replace the first";
    DestroyImmediate(*hub);
    SystemTips::Instance().AddSystemNotify("nobody shows this", false);
}

TEST_F(NoticesTest, RollingLinesMoveUpAndDisappear) {
    auto& view = Shown<CSGUIRollingTextView>("view", [&](CSGUIRollingTextView& made) {
        RectTransform::Of(made.sceneObject()).SetSizeDelta({200, 128});
        made.fadeCurve = made.scaleCurve = AnimationCurve::Constant(0, 1, 1);
        made.maxMessgeDisplay = 3;
        made.gap = 10;
        made.textPrefab = &Add<CSGUIRollingText>("line", &templates.transform(), [&](CSGUIRollingText& line) {
                               line.m_Background = &RectTransform::Of(line.sceneObject());
                               line.m_CanvasGroup = &line.sceneObject().AddComponent<CanvasGroup>();
                               line.m_Text = &Add<TextMeshGraphic>("text", &line.transform());
                           }).sceneObject();
    });
    for (const char* each : {"a", "b", "c"}) view.ReciveMessage(each);
    Pass(0.9f);
    EXPECT_THAT(Read(view), ElementsAre("a", "b", "c"));
    Pass(2);
    EXPECT_THAT(Read(view), IsEmpty());
    view.ReciveMessage("d");
    Pass(0.1f);
    view.Reset();
    EXPECT_THAT(Read(view), IsEmpty());
}

TEST_F(NoticesTest, TipsShowOneMessageAtATime) {
    auto shown = [&](auto& tip) {
        RectTransform& moving = RectTransform::Of(SceneObject::Create("shown", &tip.transform()));
        moving.sceneObject().SetActive(false);
        tip._curTipText = &moving;
        tip.msgText = &Add<TextMeshGraphic>("text", &moving);
    };
    auto& level = Shown<LevelTip>("level", [&](LevelTip& tip) {
        shown(tip);
        tip.waitingTime = 0.5f;
    });
    auto& seal = Shown<SealTip>("seal", [&](SealTip& tip) { shown(tip); });
    for (const char* each : {"a", "b"}) level.AddTip(each), seal.AddTip(each);
    Pass(0.6f);
    EXPECT_THAT(Read(level), ElementsAre("a")) << "a waiting message must not be lost";
    EXPECT_THAT(Read(seal), ElementsAre("a"));
    Pass(1.2f);  // While another message waits, a seal tip stays for half a second only.
    EXPECT_THAT(Read(seal), ElementsAre("b"));
    seal.ClearMsg();
    EXPECT_THAT(Read(seal), IsEmpty());
    Pass(2);
    EXPECT_THAT(Read(level), ElementsAre("b"));
    Pass(4);
    EXPECT_THAT(Read(level), IsEmpty());
}

TEST_F(NoticesTest, TipsAreLimitedInNumberAndGroupedByTwenty) {
    auto& advance = Shown<AdvanceTip>("advance", [&](AdvanceTip& tip) {
        tip._tipTextPrefab = &Add<AdvanceText>("line", &templates.transform(), [&](AdvanceText& line) {
                                  line._canvasGroup = &line.sceneObject().AddComponent<CanvasGroup>();
                                  line._txtList = {&Add<Text>("text", &line.transform())};
                              }).sceneObject();
    });
    auto shown = [](const Component& tip) { return tip.sceneObject().GetComponentsInChildren<AdvanceText>().size(); };
    for (int i = 0; i < 6; ++i) advance.AddTip("x", {float(i), 0, 0}, 0, false);
    Pass(0.5f);
    EXPECT_EQ(shown(advance), 5);
    Pass(2.5f);
    EXPECT_EQ(shown(advance), 0);

    auto& gains = Shown<SystemMsgTipMult>("gains", [&](SystemMsgTipMult& tip) {
        tip.TipPrefab = &Add<TipMult>("group", &templates.transform(), [&](TipMult& group) {
                             group._canvasGroup = &group.sceneObject().AddComponent<CanvasGroup>();
                             group.TipLayout = &RectTransform::Of(group.sceneObject());
                             group.TipItem = &Add<Text>("item", &templates.transform()).sceneObject();
                         }).sceneObject();
    });
    for (int i = 0; i < 25; ++i) gains.AddTip(std::to_string(i), false);
    Pass(0.2f);
    const auto groups = gains.sceneObject().GetComponentsInChildren<TipMult>();
    ASSERT_EQ(groups.size(), 1);
    EXPECT_EQ(groups[0]->count(), 20);
    Pass(7);
    EXPECT_EQ(gains.sceneObject().GetComponentsInChildren<TipMult>().size(), 2);
    Pass(6);
    EXPECT_THAT(gains.sceneObject().GetComponentsInChildren<TipMult>(), IsEmpty());
}

TEST_F(NoticesTest, HighGroupOfLinesStaysWhereItHasRisen) {
    auto& group = Shown<TipMult>("group", [](TipMult& made) {
        made._canvasGroup = &made.sceneObject().AddComponent<CanvasGroup>();
        made.moveOnStay = true;
    });
    group.DesPosY = 3 * group.moveOnStayHeight;
    for (int i = 0; i < 2; ++i) group.UpateData(10);
    EXPECT_EQ(RectTransform::Of(group.sceneObject()).anchoredPosition().y, group.DesPosY);
}

TEST_F(NoticesTest, FightPowerCountsUpToItsNewValue) {
    auto& tip = Shown<FightChangeTip>("power", [&](FightChangeTip& made) {
        made.fight = &Add<Text>("number", &made.transform());
        made.Up = &Add<Text>("gain", &made.transform());
    });
    tip.ShowFightChange(900, 1000);
    EXPECT_EQ(tip.fight->text(), "") << "a loss must not be shown";
    tip.ShowFightChange(1'200'000'000'000, 1000);
    Pass(0.3f);
    const std::string onTheWay = tip.fight->text();
    EXPECT_NE(onTheWay, "1200000000000");
    EXPECT_NE(onTheWay, "0");
    Pass(0.5f);
    EXPECT_EQ(tip.fight->text(), "1200000000000");
    EXPECT_EQ(tip.Up->text(), "1200000000000");
    EXPECT_TRUE(tip.Up->sceneObject().activeSelf());
}

TEST_F(NoticesTest, FightPowerGainsInQuickSuccessionAreAddedUp) {
    auto& tip = Shown<FightChangeTip>("power", [&](FightChangeTip& made) {
        made.fight = &Add<Text>("number", &made.transform());
        made.Up = &Add<Text>("gain", &made.transform());
    });
    for (const float between : {0.0f, 0.3f, 0.7f}) {
        tip.ShowFightChange(1200, 0);
        Pass(between);
        tip.ShowFightChange(300, 0);
        Pass(0.8f);
        EXPECT_EQ(tip.fight->text(), "1500") << between;
        EXPECT_EQ(tip.Up->text(), "1500") << between;
        tip.ResetValue();
    }
    tip.ShowFightChange(1200, 0);
    tip.sceneObject().SetActive(false);
    tip.sceneObject().SetActive(true);
    tip.ShowFightChange(300, 0);
    Pass(0.8f);
    EXPECT_EQ(tip.fight->text(), "300") << "the earlier gain was hidden, perhaps long ago";
}

TEST_F(NoticesTest, ToastSlidesInAndIsDestroyed) {
    const Ref<CSGUIToast> toast = &Shown<CSGUIToast>("toast", [](CSGUIToast& made) {
        made.speed = 100;
        made.direction = -1;
    });
    world.Frame(0);
    RectTransform& place = RectTransform::Of(toast->sceneObject());
    EXPECT_EQ(place.anchoredPosition().y, -100);
    Pass(1.5f);
    EXPECT_NEAR(place.anchoredPosition().y, 0, 0.1f);
    Pass(2);
    EXPECT_FALSE(toast);
}

}  // namespace
}  // namespace client
