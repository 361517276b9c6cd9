// A path of stages: a chain of points joined by lines, of which the first ones are active. Points and lines can have
// effects, and each is reported to the window's script:
//
//     window:SetChildPointLineMap(5, {{0, 0}, {100, 0}, {100, 100}}, 2)     -- in child 5; two points are active
//     window:SetChildPointLineMapHL(5, 3)                                   -- activates the third point and its line
//     function Window:MapPointCall(element, number, active) ... end
#pragma once

#include "client/gui/windows/CSGUIWindowLua.h"
#include "client/script/DataProp.h"

namespace client {

class CSGUIPointLineMap : public Component {
public:
    Ref<Transform> Context;
    Ref<SceneObject> Point, Line;  // templates
    // null: the image keeps its sprite
    Strong<Sprite> ActivePointSprite, DeactivePointSprite, ActiveLineSprite, DeactiveLineSprite;
    int pointEffectId = 3750, lineEffectId = 3751;  // 0: no effect
    float EffectAngleOffset = 0;
    bool isWidth = false;  // lines extend along their width instead of their height
    float LengthOffset = 0;
    bool isCoroutine = false;  // creates the elements over several frames, from the last active one in both directions
    std::string LineCallfun = "MapLineCall", PointCallfun = "MapPointCall";
    Ref<CSGUIWindowLua> winlua;
    float effectLength = 40;  // length of a line's effect at scale 1

    void SetPointData(const DataPropList& PointData, int ActiveCount);
    void SetHL(int Num);
    // Returns a point or a line of the path, or null if it has never been created. `index` counts from 0.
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
        int index = 0;  // counts from 1
        Ref<SceneObject> Effect;
        float length = -1;  // length of the line; -1 for points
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
