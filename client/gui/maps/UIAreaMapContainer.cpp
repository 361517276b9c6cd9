#include "client/gui/maps/UIAreaMapContainer.h"

#include "client/frame/MsgDispatcher.h"
#include "client/frame/config/CSTRING.h"
#include "client/gui/maps/HeroWay.h"
#include "client/gui/maps/UIMapContainer.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"
#include "engine/math/Numbers.h"
#include "engine/navigation/Navigation.h"

namespace client {

constexpr int kTeleport = 3;

void UIAreaMapContainer::InitMapView(int mId, const std::string& mapName, const std::string& mapSourceName,
                                     bool rotateMapImage) {
    mapId = mId;
    if (mapImg && !mapSourceName.empty())
        spriteLoader().LoadIconAsset(*mapImg, mapSourceName, {.native = true, .syncLoad = true});
    SingleItem::Write(map_Name_Txt, mapName);
    const Vec3 angles = transform().localEulerAngles();
    transform().SetLocalEulerAngles({angles.x, angles.y, mapRot});
    if (rotateMapImage && mapImg) mapImg->transform().SetLocalEulerAngles({angles.x, angles.y, mapRot});
    for (RectTransform* mark : GoalMarks()) Turn(mark);
}

void UIAreaMapContainer::Update() {
    UIMapContainer::Update();
    const Transform* other = moveSignShow && moveEntity_ != 0 ? HeroWay::Find(moveEntity_) : nullptr;
    if (other) SetMoveEntityPos({other->position().x, other->position().z});
}

void UIAreaMapContainer::ShowHero(const Transform& hero) {
    UIMapContainer::ShowHero(hero);
    const Vec3 place = hero.position();
    SingleItem::Write(player_pos_Txt, fmt::format("({0},{1})", ToInt(place.x), ToInt(place.z)));
}

// ---- walks

std::optional<Vec2> UIAreaMapContainer::Reachable(const Vec2& place) const {
    NavHit near;
    if (HeroWay::IsOnGrid(place) || mapId != HeroWay::SceneId() ||
        !Navigation::SamplePosition(HeroWay::Ground(place), near, 100))
        return place;
    return Vec2{near.position.x, near.position.z};
}

void UIAreaMapContainer::Tapped(const Vec2& mapPos, const Vec2& target) {
    MsgDispatcher::SendMessage(GlobalEventType::EVT_ON_CLICK_AREAMAP, {nullptr, mapPos, target});
}

void UIAreaMapContainer::LuaCall_WalkPath(const Vec2& targetPos) {
    LogInfo("{}", CSTRING::GET_CN(BuiltInText::WalksToPlace));
    BeginWalk(FindMode::ToggleFind, targetPos);
    for (RectTransform* mark : {flyBtn_tran.get(), flagSign.get()})
        if (mark) CalculationSignPosition(*mark, targetPos);
}

void UIAreaMapContainer::GetTransferList(const Variant::List& message) {
    chain_.Take(message, _curTargetPos, true);
}

void UIAreaMapContainer::ShowGoal() {
    if (flyBtn_tran && flyBtn_tran->sceneObject().activeSelf()) return;
    Show(OperationNum >= 1 ? flyBtn_tran : flagSign, true);
}
void UIAreaMapContainer::HideGoal() {
    Show(flagSign, false);
    Show(flyBtn_tran, false);
}

// ---- markers

void UIAreaMapContainer::AddMapItem(SceneObject* go) {
    UIAreaMapItem* item = go ? go->GetComponent<UIAreaMapItem>() : nullptr;
    if (!item) throw BadArgument("only objects with a UIAreaMapItem go onto the map");
    if (Contains(staticItemList, Ref<UIAreaMapItem>(item))) return;
    staticItemList.push_back(item);
    InitSign(*item);
}

void UIAreaMapContainer::InitSign(UIAreaMapItem& item) {
    RectTransform& sign = MakeSign();
    if (item._transfer_type == kTeleport) {
        sign.SetName(std::to_string(item._transfer_id));
        sign.sceneObject().SetActive(false);
        transfer_ActiveList.push_back(&sign.sceneObject());
    }
    item.SetSign(sign);
    item.InitView();
    item.UpdateIcon(GetSpriteByIndex(item._item_type));
    if (item.is_special) {
        sign.SetName(std::to_string(item._area_id));
        speicalIcon_List.push_back(&sign.sceneObject());
    }
    for (const char* part : {"Text", "bag"})
        if (Transform* found = sign.Find(part)) found->sceneObject().SetActive(item.name_show);
    if (const Transform* text = sign.Find("Text"))
        SingleItem::Write(text->GetComponent<Graphic>(), item._name.empty() ? item.name_color : item._name);
    if (item._item_type == 2) sign.SetSizeDelta({36, 43.2f});
    CalculationSignPosition(sign, item.pos);
}

void UIAreaMapContainer::PlaceSigns() {
    for (const Ref<UIAreaMapItem>& item : staticItemList)
        if (item && item->SignRectTrans()) CalculationSignPosition(*item->SignRectTrans(), item->pos);
}

Sprite* UIAreaMapContainer::Slot(int index) const {
    return index >= 0 && index < int(iconList.size()) ? iconList[size_t(index)].get() : nullptr;
}
Sprite* UIAreaMapContainer::GetSpriteByIndex(int index) const {
    Sprite* sprite = Slot(index);
    return sprite ? sprite : Slot(0);
}

namespace {

// Visits the objects whose name is `id`, or all objects if `id` is empty.
template <class Visit>
void ForEachNamed(const std::vector<Ref<SceneObject>>& list, std::optional<int> id, Visit visit) {
    for (const Ref<SceneObject>& each : list)
        if (each && (!id || each->name() == std::to_string(*id))) visit(*each);
}
void Picture(SceneObject& object, Sprite* sprite) {
    if (UIImage* image = sprite ? object.GetComponent<UIImage>() : nullptr) image->SetSprite(sprite);
}

}  // namespace

void UIAreaMapContainer::ShowTransfers(std::optional<int> id, bool shown) {
    ForEachNamed(transfer_ActiveList, id, [&](SceneObject& sign) { sign.SetActive(shown); });
}
void UIAreaMapContainer::GodevilChange(int areaId, int colorId) {
    const int slot = colorId == 1 ? 13 : colorId == 2 ? 12 : colorId == 4 ? 11 : -1;
    ForEachNamed(godevil_List, areaId, [&](SceneObject& sign) { Picture(sign, Slot(slot)); });
}
void UIAreaMapContainer::SpeicalIconChange(int areaId, int iconType) {
    ForEachNamed(speicalIcon_List, areaId, [&](SceneObject& sign) { Picture(sign, Slot(iconType)); });
}
void UIAreaMapContainer::SetSpeicalIcon(int areaId, float tx, float ty) {
    ForEachNamed(speicalIcon_List, areaId, [&](SceneObject& sign) { RectTransform::Of(sign).SetSizeDelta({tx, ty}); });
}
void UIAreaMapContainer::ShowOrHideSignByType(int ty, bool b) {
    for (const Ref<UIAreaMapItem>& item : staticItemList)
        if (item && item->_item_type == ty) Show(item->SignRectTrans(), b);
}
void UIAreaMapContainer::ShowOrHideSignExceptType(int ty, bool b) {
    for (const Ref<UIAreaMapItem>& item : staticItemList)
        if (item && item->_item_type != ty) Show(item->SignRectTrans(), b);
}
void UIAreaMapContainer::ShowOrHideAllSign(bool b) {
    for (const Ref<UIAreaMapItem>& item : staticItemList)
        if (item) Show(item->SignRectTrans(), b);
}

// ---- the marker of another creature

void UIAreaMapContainer::SetMoveEntity(int id) {
    if (HeroWay::Find(id)) moveEntity_ = id;
}
void UIAreaMapContainer::SetMoveEntityShowFlag(bool showFlag) {
    moveSignShow = showFlag;
    Show(moveEntitySign, showFlag);
}
void UIAreaMapContainer::SetMoveEntityPos(const Vec2& pos) {
    if (moveSignShow && moveEntitySign) CalculationSignPosition(*moveEntitySign, pos);
}

}  // namespace client
