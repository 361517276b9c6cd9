#include "client/gui/maps/UIMiniMapContainer.h"

#include "client/frame/config/CSTRING.h"
#include "client/frame/contracts/LocalPlayer.h"
#include "client/gui/maps/HeroWay.h"
#include "client/gui/maps/ScriptFields.h"
#include "client/gui/maps/UIMapContainer.h"
#include "engine/core/Log.h"
#include "engine/navigation/Navigation.h"

namespace client {

void UIMiniMapContainer::SetMapData(const ScriptTable& t) {
    const ScriptFields data(t);
    data.Read("map_image_name", mapSourceName);
    data.Read("mapRot", mapRot);
    data.Read("rotOffset", rotOffset);
    data.Read("map_offset", offset);
    data.Read("map_rate", rate);
    data.Read("mapName", mapName);
    data.Read("mapId", mapId);
    InitMapView();
}

void UIMiniMapContainer::InitMapView() {
    SetMapImg(mapSourceName);
    const Vec3 angles = transform().localEulerAngles();
    transform().SetLocalEulerAngles({angles.x, angles.y, mapRot});
    Turn(flagSign.get());
}
void UIMiniMapContainer::SetMapImg(const std::string& n) {
    if (mapImg && !n.empty()) spriteLoader().LoadIconAsset(*mapImg, n, {.syncLoad = true});
}

// ---- markers

void UIMiniMapContainer::SetSignData(const ScriptTable& t) {
    int type = 0, state = 0;
    Vec2 place;
    const ScriptFields data(t);
    data.Read("icon_type", type);
    data.Read("icon_state", state);
    data.Read("icon_pos", place);
    AddMapItem(type, state, {place.x, place.y, 0});
}

void UIMiniMapContainer::AddMapItem(int _type, int _state, const Vec3& _pos) {
    InitSign(staticItemList.emplace_back(UIMiniMapSignData{_type, _state, {_pos.x, _pos.y}, {}}));
}

void UIMiniMapContainer::InitSign(UIMiniMapSignData& data) {
    RectTransform& sign = MakeSign();
    data.mRTrans = &sign;
    Sprite* sprite = nullptr;
    if (data.mType == 1) sprite = GetNpcSignSprite(data.mType, data.mState);
    if (data.mType == 2) sprite = GetMonsterSignSprite(data.mType);
    if (data.mType == 3) sprite = GetTransferSignSprite();
    if (data.mType == 4) sprite = GetTreasureSignSprite();
    if (UIImage* image = sprite ? sign.GetComponent<UIImage>() : nullptr) {
        const float light = data.mType == 1 && data.mState == 1 ? 0.5f : 1;
        image->SetSprite(sprite);
        image->SetNativeSize();
        image->SetColor({light, light, light, 1});
    }
    CalculationSignPosition(sign, data.mPos);
}

Sprite* UIMiniMapContainer::Slot(int index) const {
    return index < int(iconList.size()) ? iconList[size_t(index)].get() : nullptr;
}
Sprite* UIMiniMapContainer::GetNpcSignSprite(int ty, int state) const {
    constexpr int first[] = {8, 4, 2, 6}, other = 8;
    if (ty < 1 || ty > 3 || state < 0 || state > 2) return Slot(other);
    return Slot(first[ty] + (state == 0 ? 0 : 1));
}

void UIMiniMapContainer::PlaceSigns() {
    for (const UIMiniMapSignData& each : staticItemList)
        if (each.mRTrans) CalculationSignPosition(*each.mRTrans, each.mPos);
}
void UIMiniMapContainer::ShowOrHideSignByType(int ty, bool b) {
    for (const UIMiniMapSignData& each : staticItemList)
        if (each.mType == ty) Show(each.mRTrans, b);
}

// ---- walks

// Returns `place` if it is walkable. Otherwise returns the point where the straight line from the local player to
// `place` leaves the walkable ground, or nothing if there is no such point.
std::optional<Vec2> UIMiniMapContainer::Reachable(const Vec2& place) const {
    if (HeroWay::IsOnGrid(place)) return place;
    const Transform* hero = LocalPlayer::transform();
    NavHit edge;
    if (!hero || !Navigation::Raycast(hero->position(), HeroWay::Ground(place), edge)) return std::nullopt;
    return Vec2{edge.position.x, edge.position.z};
}

void UIMiniMapContainer::WalkPath(const Vec2& mapPos, const Vec2& targetPos) {
    ShowGoal();
    UIMapContainer::WalkPath(mapPos, targetPos);
}
void UIMiniMapContainer::LuaCall_WalkPath(const Vec2& targetPos) {
    HideGoal();
    BeginWalk(FindMode::ToggleFind, targetPos);
    HeroWay::GoTo(targetPos);
}

void UIMiniMapContainer::GetTransferList(const Variant::List& message) {
    if (!chain_.Take(message, _curTargetPos, false)) return;
    ShowLog(fmt::format("{}{}   ", CSTRING::GET_CN(BuiltInText::WayTeleports), fmt::join(chain_.teleports(), "   ")));
    ShowLog(BuiltInText::WayStations, chain_.stations());
    ShowLog(BuiltInText::WayCorners, chain_.corners());
    ShowLog(fmt::format("{}{}", CSTRING::GET_CN(BuiltInText::NextTeleport), chain_.nextTeleport()));
}
void UIMiniMapContainer::ArriveNextTransferPoint(const Variant::List& message) {
    const bool wasActive = chain_.IsActive();
    UIMapContainer::ArriveNextTransferPoint(message);
    if (wasActive) ShowLog(fmt::format("{}{}", CSTRING::GET_CN(BuiltInText::NextTeleport), chain_.nextTeleport()));
}

void UIMiniMapContainer::ShowLog(const std::string& s) const {
    if (isDebug) LogInfo("<color=red>{0}</color>", s);
}
void UIMiniMapContainer::ShowLog(BuiltInText text, std::span<const Vec3> places) const {
    std::string line = CSTRING::GET_CN(text);
    for (const Vec3& place : places) line += fmt::format("({0},{1})   ", place.x, place.z);
    ShowLog(line);
}

}  // namespace client
