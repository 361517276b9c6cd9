// A path of stages: points in a chain, joined by lines, of which the first ones are reached. Each may shine, and the
// window's script hears of each:
//
//     window:SetChildPointLineMap(5, {{0, 0}, {100, 0}, {100, 100}}, 2)     -- its child 5; two are reached
//     window:SetChildPointLineMapHL(5, 3)                                   -- now three: one more point and its line
//     function Window:MapPointCall(element, number, reached) ... end
#pragma once

#include "client/gui/windows/CSGUIWindowLua.h"
#include "client/script/DataProp.h"

namespace client {

class CSGUIPointLineMap : public Component {
public:
    Ref<Transform> Context;
    Ref<SceneObject> Point, Line;                                                                 // their templates
    Strong<Sprite> ActivePointSprite, DeactivePointSprite, ActiveLineSprite, DeactiveLineSprite;  // none: as it is
    int pointEffectId = 3750, lineEffectId = 3751;                                                // 0: none
    float EffectAngleOffset = 0;
    bool isWidth = false;  // a line's length is its width, else its height
    float LengthOffset = 0;
    bool isCoroutine = false;  // built bit by bit, from where the reached ones end to both sides
    std::string LineCallfun = "MapLineCall", PointCallfun = "MapPointCall";
    Ref<CSGUIWindowLua> winlua;
    float effectLength = 40;  // that a line's effect covers as it is

    void SetPointData(const DataPropList& PointData, int ActiveCount);
    void SetHL(int Num);
    // From 0 on; none when it wasn't needed yet.
    SceneObject* GetElement(int index, bool isPoint);

    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(CSGUIPointLineMap, (Component),
                         (Context, Point, Line, ActivePointSprite, DeactivePointSprite, ActiveLineSprite,
                          DeactiveLineSprite, pointEffectId, lineEffectId, EffectAngleOffset, isWidth, LengthOffset,
                          isCoroutine, LineCallfun, PointCallfun, winlua, effectLength, SetPointData, SetHL,
                          GetElement),
                         (), ())

private:
    struct ElementData {
        Ref<SceneObject> go;
        Ref<UIImage> img;
        int index = 0;  // from 1 on
        Ref<SceneObject> Effect;
        float length = -1;  // of lines
    };
    using Cache = OrderedMap<int, ElementData>;

    ElementData& Need(Cache& cache, int key, const SceneObject& original);
    void Lay(int i, int activeCount);
    void SetLinePos(int i, int activeCount);
    void SetPointPos(int i, int activeCount);
    Sequence IDelayCreate(int from, int end, int activeCount, int dir);
    void SetSprite(UIImage* image, bool isActive, bool isPoint) const;
    void SetEffect(ElementData& element, bool isActive, bool isPoint);
    void SetEffectLength(float length, SceneObject& effect) const;
    void CallLuaFunc(const ElementData& element, bool isActive, bool isPoint);

    std::vector<Vec2> PointDatas;
    Cache PointCache, LineCache;
    SequenceHandle m_createCoro1, m_createCoro2;
};

}  // namespace client
