// A player on a floor with a wall, and the maps in the user interface that show the player and set the destination.
#include "client/figures/FigureTypes.h"
#include "client/frame/GameFrame.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/contracts/LocalPlayer.h"
#include "client/gui/GUITypes.h"
#include "client/gui/maps/UIAreaMapContainer.h"
#include "client/gui/maps/UIMiniMapContainer.h"
#include "client/scene/MapHelper.h"
#include "client/scene/SceneModel.h"
#include "client/scene/loading/LoadScene.h"
#include "client/ui/UITypes.h"
#include "engine/input/TapDistance.h"
#include "engine/lua/ScriptOffers.h"
#include "engine/lua/ScriptState.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/text/Text.h"
#include "tests/gamestate/SteeredWorld.h"

namespace client {
namespace {

using testing::ElementsAre;

struct MapsTest : testing::Test {
    ScriptState scripts;
    SteeredWorld world;
    Canvas* canvas;
    std::vector<Vec3> asked;  // the destinations that the scripts got

    MapsTest() {
        RegisterGUITypes();
        RegisterUITypes();
        RegisterFigureTypes();
        scripts.Run("input = {onClickAreaMap = function(place) asked = place end} function Asked() return asked end");
        PlayerInput::SetTable("input");
        canvas = &SceneObject::Create("Canvas").AddComponent<Canvas>();
    }
    ~MapsTest() { MsgDispatcher::Instance().OnDestroy(); }

    RectTransform& Node(const char* name, Transform* parent) {
        return SceneObject::Create(name, parent).AddComponent<RectTransform>();
    }
    // The map shows 64 metres as 640 units, from the lower left corner of the screen.
    template <class Map>
    Map& Open() {
        SceneObject& object = SceneObject::Create("map", &canvas->transform());
        RectTransform& ground = Node("ground", &object.transform());
        RectTransform::Of(object).SetAnchors({}, {});
        RectTransform::Of(object).SetAnchoredPosition({});
        SceneObject& sign = Node("sign", &object.transform()).sceneObject();
        sign.AddComponent<UIImage>();
        SceneObject::Create("Text", &sign.transform()).AddComponent<Text>();
        return object.AddComponent<Map>([&](Map& map) {
            map.mapContainer = &ground;
            map.roadPointParent = &Node("way", &ground);
            map.signPrefab = &sign;
            map.RoadPointPrefab = &Node("point", &object.transform()).sceneObject();
            map.myPlayerSign = &Node("arrow", &ground);
            map.flagSign = &Node("flag", &ground);
            map.rate = {10, 10};
            map.rotOffset = 90;
        });
    }
    void Click(UIMapContainer& map, const Vec2& pixel, const Vec2& drift = {}) {
        PointerEventData event;
        event.pressPosition = pixel;
        event.position = pixel + drift;
        map.OnPointerClick(event);
    }
    static int ShownPoints(const UIMapContainer& map) {
        int shown = 0;
        for (Transform* point : map.roadPointParent->children()) shown += point->sceneObject().activeSelf();
        return shown;
    }
    void Frames(int count) {
        for (int i = 0; i < count; ++i) world.world.Frame(0.05f);
    }
    Vec2 Asked() {
        const Vec3 place = scripts.Function("Asked").Call<Vec3>();
        return {place.x, place.y};
    }
};

TEST_F(MapsTest, PathPointsAreEvenlySpaced) {
    const std::vector<Vec3> way{{0, 7, 0}, {3, 0, 0}, {3, 9, 4}, {8, 0, 4}};
    EXPECT_THAT(UIMapContainer::PointsAlong(way, 5), ElementsAre(Vec2(3, 2), Vec2(6, 4)));
    EXPECT_THAT(UIMapContainer::PointsAlong(way, 3), ElementsAre(Vec2(3, 0), Vec2(3, 3), Vec2(5, 4), Vec2(8, 4)));
    for (float spacing : {0.0f, -1.0f, 13.0f, NAN}) EXPECT_TRUE(UIMapContainer::PointsAlong(way, spacing).empty());
    EXPECT_LE(UIMapContainer::PointsAlong(std::vector<Vec3>{{}, {1e9f, 0, 0}}, 0.001f).size(), 1000u);
}

TEST_F(MapsTest, AreaMapShowsThePlayerAndTheDestination) {
    auto& map = Open<UIAreaMapContainer>();
    map.player_pos_Txt = &SceneObject::Create("place", &map.transform()).AddComponent<Text>();
    std::vector<Variant> told;
    MsgDispatcher::AddEventListener(GlobalEventType::EVT_ON_CLICK_AREAMAP,
                                    {[&](auto& parms) { told = parms; }, {1, 0}});
    world.hero.thisTransform()->SetEulerAngles({0, 90, 0});
    Frames(1);
    EXPECT_EQ(map.myPlayerSign->anchoredPosition(), Vec2(320, 320));
    EXPECT_NEAR(map.myPlayerSign->eulerAngles().z, 0, 0.01f);
    EXPECT_EQ(dynamic_cast<Text*>(map.player_pos_Txt.get())->text(), "(32,32)");

    Click(map, {320, 600});
    EXPECT_EQ(Asked(), Vec2(32, 60));
    ASSERT_EQ(told.size(), 3u);
    EXPECT_TRUE(told[0].isNil());
    EXPECT_EQ(told[2].As<Vec2>(), Vec2(32, 60));
    EXPECT_EQ(map.flagSign->anchoredPosition(), Vec2(320, 600));
    Click(map, {320, 600}, {0, -2 * TapDistance()});
    EXPECT_EQ(Asked(), Vec2(32, 60)) << "dragging the map must not set a destination";
    PlayerAvatarControl::CallWalkCommand({32, 0, 60}, false, false);
    Frames(15);
    EXPECT_GE(ShownPoints(map), 4);
    EXPECT_TRUE(map.flagSign->sceneObject().activeSelf());
    EXPECT_TRUE(world.Arrives({32, 0, 60}));
    Frames(15);
    EXPECT_EQ(ShownPoints(map), 0);
    EXPECT_FALSE(map.flagSign->sceneObject().activeSelf());
    PlayerAvatarControl::CallWalkCommand({32, 0, 30}, false, false);
    Frames(30);
    EXPECT_GE(ShownPoints(map), 1);
    EXPECT_FALSE(map.flagSign->sceneObject().activeSelf()) << "the flag marks an earlier destination";
    PlayerAvatarControl::OnJoystickMoveStart();
    PlayerAvatarControl::OnJoystickMove({0, -1});
    Frames(15);
    EXPECT_EQ(ShownPoints(map), 0) << "a player moved by the joystick has no path";
    PlayerAvatarControl::OnJoystickMoveEnd();

    map.myPlayerSign->sceneObject().SetActive(false);
    Frames(2);
    EXPECT_FALSE(map.myPlayerSign->sceneObject().activeSelf()) << "scripts may hide the player's sign";
    PlayerAvatarControl::SetPlayerAvatar(nullptr);
    Frames(1);
    PlayerAvatarControl::SetPlayerAvatar(&world.hero);
    Frames(1);
    EXPECT_FALSE(map.myPlayerSign->sceneObject().activeSelf()) << "the sign must stay hidden for a player who returns";
    map.myPlayerSign->sceneObject().SetActive(true);

    map.rate = {};
    Click(map, {10, 10});
    EXPECT_EQ(Asked(), Vec2(32, 60)) << "a map without a size must not set a destination";
    PlayerAvatarControl::SetPlayerAvatar(nullptr);
    Frames(15);
    EXPECT_FALSE(map.myPlayerSign->sceneObject().activeSelf());
}

TEST_F(MapsTest, MapMarkersShowIconNameAndPosition) {
    auto& map = Open<UIAreaMapContainer>();
    for (int i = 0; i < 14; ++i) map.iconList.push_back(i == 5 ? nullptr : MakeAsset<Sprite>());
    const auto add = [&](const char* data) -> RectTransform& {
        auto& item = SceneObject::Create("item", &map.transform()).AddComponent<UIAreaMapItem>();
        scripts.Run(fmt::format("data = {}", data));
        item.SetItemData(scripts.Table("data"));
        map.AddMapItem(&item.sceneObject());
        map.AddMapItem(&item.sceneObject());
        return *item.SignRectTrans();
    };
    for (ScriptOffer bind : ScriptOffers()) bind();
    scripts.Run("function PlaceOf(item) return item.MapPos end");
    RectTransform& smith =
        add("{pos = Vector2(3, 4), _name = 'Smith', name_show = true, _item_type = '1', _icon_type = 1}");
    EXPECT_EQ(smith.anchoredPosition(), Vec2(30, 40));
    EXPECT_EQ(smith.GetComponent<UIImage>()->sprite(), map.iconList[1].get());
    EXPECT_EQ(smith.GetComponent<UIImage>()->color().r, 0.5f);
    EXPECT_EQ(smith.Find("Text")->GetComponent<Text>()->text(), "Smith");
    EXPECT_EQ(scripts.Function("PlaceOf").Call<Vec2>(map.items()[0]), Vec2(3, 4));
    RectTransform& gate = add("{_transfer_type = 3, _transfer_id = 12, _item_type = 5}");
    EXPECT_EQ(gate.GetComponent<UIImage>()->sprite(), map.iconList[0].get()) << "expected the default icon";
    EXPECT_FALSE(gate.sceneObject().activeSelf());
    map.ShowOneActiveTransfer(12);
    EXPECT_TRUE(gate.sceneObject().activeSelf());
    map.ShowOrHideSignExceptType(1, false);
    EXPECT_FALSE(gate.sceneObject().activeSelf());
    EXPECT_TRUE(smith.sceneObject().activeSelf());
    RectTransform& lair = add("{is_special = true, _area_id = 7, _item_type = 2}");
    map.SpeicalIconChange(7, 11);
    EXPECT_EQ(lair.GetComponent<UIImage>()->sprite(), map.iconList[11].get());
    EXPECT_THROW(add("{_item_type = 'many'}"), FormatError);
    EXPECT_EQ(map.items().size(), 3u);
    DestroyImmediate(map.items()[0]->sceneObject());
    map.ShowOrHideAllSign(true);
    map.SetMoveEntity(world.hero.objectLookupID);
    map.moveEntitySign = &Node("friend", &map.transform());
    map.SetMoveEntityShowFlag(true);
    Frames(1);
    EXPECT_EQ(map.moveEntitySign->anchoredPosition(), Vec2(320, 320));
}

TEST_F(MapsTest, MiniMapHasItsOwnMarkersAndBounds) {
    auto& map = Open<UIMiniMapContainer>();
    for (int i = 0; i < 11; ++i) map.iconList.push_back(MakeAsset<Sprite>());
    scripts.Run("data = {mapRot = '30', map_rate = Vector2(10, 10), mapId = 3, other = 1}");
    map.SetMapData(scripts.Table("data"));
    EXPECT_NEAR(map.transform().localEulerAngles().z, 30, 0.01f);
    struct {
        int type, state, slot;
        float light;
    } cases[] = {{1, 0, 4, 1}, {1, 1, 5, 0.5f}, {1, 2, 5, 1},  {1, 7, 8, 1},
                 {2, 0, 1, 1}, {3, 0, 9, 1},    {4, 0, 10, 1}, {0, 0, -1, 1}};
    for (const auto& each : cases) {
        map.AddMapItem(each.type, each.state, {1, 2, 0});
        const UIImage* image = map.signs().back().mRTrans->GetComponent<UIImage>();
        EXPECT_EQ(image->sprite(), each.slot < 0 ? nullptr : map.iconList[size_t(each.slot)].get()) << each.type;
        EXPECT_EQ(image->color().r, each.light);
    }
    map.transform().SetLocalEulerAngles({});
    GridMap::Instance().initASNodeInfoList({});
    Click(map, {320, 600});
    EXPECT_EQ(Asked().x, 32);
    EXPECT_NEAR(Asked().y, 40, 1) << "the destination must be moved in front of the wall";
    Click(map, {400, 320});
    EXPECT_NEAR(Asked().y, 40, 1) << "a reachable place off the grid must not become the destination";
}

TEST_F(MapsTest, TeleportRoutesAreDrawnPieceByPiece) {
    auto& table = TableOf<teleportconfig>();
    table.CreateData(0);
    for (int id : {1, 2, 3}) {
        teleportconfig row;
        row.id = id;
        row.posx = 10 * id;
        row.toPosx = 10 * id + 2;
        row.posy = row.toPosy = 5;
        table.Add(row);
    }
    auto& map = Open<UIAreaMapContainer>();
    auto& mini = Open<UIMiniMapContainer>();
    map.LuaCall_WalkPath({40, 5});
    mini.LuaCall_WalkPath({40, 5});
    scripts.Run("ids = {1, 2, '3'}");
    const Variant ids = std::make_shared<ScriptTable>(scripts.Table("ids"));
    for (const Variant::List& message : {Variant::List{1, ids}, Variant::List{ids, "1"}}) {
        MsgDispatcher::SendMessage(GlobalEventType::EVT_AREAMAP_GET_TRANSFER_LIST, message);
        for (const UIMapContainer* each : {static_cast<UIMapContainer*>(&map), static_cast<UIMapContainer*>(&mini)}) {
            EXPECT_EQ(each->chain().corners().size(), 6u);
            EXPECT_EQ(each->chain().CornersAhead().size(), 4u);
        }
    }
    MsgDispatcher::SendMessage(GlobalEventType::EVT_AREAMAP_ARRIVE_NEXT_TRANSFER_POINT, {2.0});
    EXPECT_EQ(map.chain().CornersAhead().size(), 2u);
    MsgDispatcher::SendMessage(GlobalEventType::EVT_AREAMAP_ARRIVE_NEXT_TRANSFER_POINT, {3});
    EXPECT_FALSE(map.chain().IsActive());
    for (int bad : {-1, 3}) {
        MsgDispatcher::SendMessage(GlobalEventType::EVT_AREAMAP_GET_TRANSFER_LIST, {bad, ids});
        EXPECT_FALSE(map.chain().IsActive());
    }

    scripts.Run("function Exit() error('no exit') end");
    MapHelper::getLuaTransferToPos = scripts.Function("Exit");
    MsgDispatcher::SendMessage(GlobalEventType::EVT_AREAMAP_GET_TRANSFER_LIST, {1, ids});
    MapHelper::getLuaTransferToPos = {};
    EXPECT_TRUE(map.chain().CornersAhead().empty());
    EXPECT_EQ(world.world.TakeComplaints().size(), 1u);
}

TEST_F(MapsTest, WorldMapItemsShowNameLockAndArrow) {
    Tweens::Install(world.world);
    auto& item = SceneObject::Create("item_12", &canvas->transform()).AddComponent<UIWorldMapItem>();
    item.nameTxt = &SceneObject::Create("name", &item.transform()).AddComponent<Text>();
    item.lockTxt = &SceneObject::Create("lock", &item.transform()).AddComponent<Text>();
    item.arrowObj = &SceneObject::Create("arrow", &item.transform());
    EXPECT_EQ(item.GetIdentitySplit(), 12);
    item.UpdateView("Village", "from level 9");
    EXPECT_EQ(dynamic_cast<Text*>(item.lockTxt.get())->text(), "from level 9");
    for (int i = 0; i < 20; ++i) {
        item.ShowArrowObj(true);
        Frames(3);
    }
    EXPECT_LE(std::abs(item.arrowObj->transform().localPosition().y), 0.11f) << "the arrow must hop in place";
}

}  // namespace
}  // namespace client
