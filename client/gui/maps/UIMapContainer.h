// What the mini map and the area map have in common: the hero's arrow on a picture of the ground, the way ahead as a
// row of points, and taps that send him off.
//
//     map.rate = {4, 4};  map.offset = {-256, -256};        // the map's units for a metre, and where the world begins
//     map.CalculationSignPosition(sign, {62, 54});          // puts a sign there
//
// The map turns as a whole by `mapRot`; signs that are to stand upright turn back.
#pragma once

#include "client/gui/kit/CSGUIWidgetBase.h"
#include "client/gui/maps/TeleportChain.h"
#include "engine/core/Claimed.h"
#include "engine/ui/events/PointerEventData.h"

namespace client {

// How the present walk began: not, by a tap on the map, or by a script.
enum class FindMode { NoFind = 0, ClickFind = 1, ToggleFind = 2 };
BOOST_DESCRIBE_ENUM(FindMode, NoFind, ClickFind, ToggleFind)

class UIMapContainer : public CSGUIWidgetBase, public PointerClickHandler {
public:
    int uiCameraIndex = 1;
    bool isDebug = true;
    bool Test = false;  // signs follow `rate` and `offset` at once, for who tries out a picture
    Vec2 rate = Vec2::one, offset;
    float mapRot = 0, rotOffset = 0;  // degrees; the second is the arrow's own
    float roadPointLen = 5;           // metres between two points of the way
    Ref<UIImage> mapImg;
    Ref<RectTransform> mapContainer;  // takes taps and holds the signs
    Ref<Transform> roadPointParent;
    Ref<SceneObject> signPrefab, RoadPointPrefab;
    Ref<RectTransform> myPlayerSign, flagSign;
    std::vector<Strong<Sprite>> iconList;

    Vec2 LocalPosToMapPos(const Vec2& point) const { return (point - offset) / rate; }
    void CalculationSignPosition(RectTransform& sign, const Vec2& place) const;
    // A walk to `targetPos`; its mark stands where the finger was.
    virtual void WalkPath(const Vec2& mapPos, const Vec2& targetPos);
    void ClearPath();
    FindMode findMode() const { return findMode_; }
    const TeleportChain& chain() const { return chain_; }

    // Where points stand on a way that begins at the first corner: one every `spacing` metres, seen from above.
    static std::vector<Vec2> PointsAlong(std::span<const Vec3> way, float spacing);

    void Awake() override;
    void Update() override;
    void OnDestroy() override;
    void OnPointerClick(PointerEventData& event) override;

    BOOST_DESCRIBE_CLASS(UIMapContainer, (CSGUIWidgetBase),
                         (uiCameraIndex, isDebug, Test, rate, offset, mapRot, rotOffset, roadPointLen, mapImg,
                          mapContainer, roadPointParent, signPrefab, RoadPointPrefab, myPlayerSign, flagSign, iconList),
                         (), ())

protected:
    // Where a tap leads; none when nobody can get there.
    virtual std::optional<Vec2> Reachable(const Vec2& place) const = 0;
    virtual void Tapped(const Vec2& mapPos, const Vec2& target) {}
    virtual void Missed() {}  // the finger was beside the map's plane
    virtual void PlaceSigns() = 0;
    virtual void ShowHero(const Transform& hero);
    virtual std::vector<RectTransform*> GoalMarks() const { return {flagSign.get()}; }
    virtual void ShowGoal() { Show(flagSign, true); }
    virtual void HideGoal() { Show(flagSign, false); }
    virtual void ArriveNextTransferPoint(const Variant::List& message);
    virtual void GetTransferList(const Variant::List& message) = 0;

    void BeginWalk(FindMode mode, const Vec2& targetPos);
    void Turn(Transform* sign) const;  // upright again
    RectTransform& MakeSign() const;
    static void Show(const Ref<RectTransform>& mark, bool shown);

    TeleportChain chain_;
    FindMode findMode_ = FindMode::NoFind;
    Vec2 _curTargetPos;

private:
    void ShowArrow(bool isHeroThere);
    bool IsOnWayToGoal() const;
    void RefreshWay();
    void DrawPath(const Vec3& hero);
    RectTransform& GetOrCreateRoadPathChild(int index);

    static constexpr float UpdateRoadPointTime = 0.6f;
    float UpdateRoadPointTimer = -UpdateRoadPointTime;
    bool isFindingPath = false;
    Claim<bool> arrowIsOff_;  // while there is no hero
};

}  // namespace client
