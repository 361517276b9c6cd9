// The small map in the corner. Scripts set it up with tables:
//
//     map:SetMapData({mapId = 1, map_image_name = "village_map", map_rate = Vector2(2, 2),
//                     map_offset = Vector2(-128, -128)})
//     map:SetSignData({icon_type = 3, icon_pos = Vector2(59, 37)})          -- a teleport
#pragma once

#include "client/frame/config/BuiltInText.h"
#include "client/gui/maps/UIMapContainer.h"

namespace client {

struct UIMiniMapSignData {
    int mType = 0;   // 1: NPC, 2: monster, 3: teleport, 4: treasure
    int mState = 0;  // NPCs only: 0 to 2, selects the marker's sprite; 1 also dims it
    Vec2 mPos;       // position on the ground
    Ref<RectTransform> mRTrans;
};

class UIMiniMapContainer : public UIMapContainer {
public:
    std::string mapName, mapSourceName;
    int mapId = 0;

    void SetMapData(const ScriptTable& t);
    void SetSignData(const ScriptTable& t);
    void InitMapView();
    void SetMapImg(const std::string& n);
    void AddMapItem(int _type, int _state, const Vec3& _pos);
    void ShowOrHideSignByType(int ty, bool b);
    const std::vector<UIMiniMapSignData>& signs() const { return staticItemList; }

    void WalkPath(const Vec2& mapPos, const Vec2& targetPos) override;
    void LuaCall_WalkPath(const Vec2& targetPos);

    // Return the sprite for a kind of marker, or null to keep the template's own sprite.
    Sprite* GetNpcSignSprite(int ty, int state) const;
    Sprite* GetMonsterSignSprite(int ty) const { return Slot(ty == 0 ? 0 : 1); }
    Sprite* GetTransferSignSprite() const { return Slot(9); }
    Sprite* GetTreasureSignSprite() const { return Slot(10); }

    BOOST_DESCRIBE_CLASS(UIMiniMapContainer, (UIMapContainer),
                         (mapName, mapSourceName, mapId, SetMapData, SetSignData, InitMapView, SetMapImg, AddMapItem,
                          ShowOrHideSignByType, LuaCall_WalkPath),
                         (), ())

private:
    std::optional<Vec2> Reachable(const Vec2& place) const override;
    void Missed() override { HideGoal(); }
    void PlaceSigns() override;
    void GetTransferList(const Variant::List& message) override;
    void ArriveNextTransferPoint(const Variant::List& message) override;
    void InitSign(UIMiniMapSignData& data);
    void ShowLog(const std::string& s) const;
    void ShowLog(BuiltInText text, std::span<const Vec3> places) const;
    Sprite* Slot(int index) const;

    std::vector<UIMiniMapSignData> staticItemList;
};

}  // namespace client
