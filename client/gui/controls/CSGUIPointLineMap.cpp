#include "client/gui/controls/CSGUIPointLineMap.h"

#include "client/assets/loaders/CloneUtility.h"
#include "client/effects/play/EffectObject.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/effects/play/SortOrderedRenderAgent.h"
#include "engine/core/Attempt.h"
#include "engine/core/Naming.h"

namespace client {

void CSGUIPointLineMap::SetPointData(const DataPropList& PointData, int ActiveCount) {
    if (!Point || !Line || !Context) return;
    m_createCoro1.Stop();
    m_createCoro2.Stop();
    PointDatas.clear();
    for (const std::shared_ptr<DataProp>& each : PointData) {
        if (!each) throw BadArgument("each point of a path has to be a table: {x, y}");
        int x = 0, y = 0;
        each->GetInt32(1, x);
        each->GetInt32(2, y);
        PointDatas.push_back({float(x), float(y)});
    }
    int count = int(PointDatas.size());
    // also updates points left over from a former, longer path
    for (const auto& [key, point] : PointCache) count = std::max(count, key + 1);
    if (!isCoroutine || !activeAndEnabled()) {  // not visible: build it at once
        for (int i = 0; i < count && alive(); ++i) Lay(i, ActiveCount);
        return;
    }
    // They continue while the window is inactive; StartSequence would leave the path incomplete.
    m_createCoro1 = RunSequence(IDelayCreate(std::max(ActiveCount, 0), count, ActiveCount, 1));
    m_createCoro2 = RunSequence(IDelayCreate(std::min(ActiveCount, count) - 1, -1, ActiveCount, -1));
}

Sequence CSGUIPointLineMap::IDelayCreate(int from, int end, int activeCount, int dir) {
    for (int i = from; dir * i < dir * end; i += dir) {
        Lay(i, activeCount);
        if (i % 10 == 0 && i != activeCount) co_await Seconds(0.5f);
    }
}

void CSGUIPointLineMap::Lay(int i, int activeCount) {
    SetLinePos(i, activeCount);
    if (alive()) SetPointPos(i, activeCount);  // a script called by SetLinePos may have destroyed this component
}

CSGUIPointLineMap::ElementData& CSGUIPointLineMap::Need(Cache& cache, int key, const SceneObject& original) {
    ElementData& element = cache[key];
    if (!element.go) {
        element.go = &CloneUtility::CloneGameObject(original, nullptr, {.parent = Context.get()});
        element.img = element.go->GetComponentInChildren<UIImage>(true);
        element.index = key + 1;
    }
    element.go->SetActive(true);
    return element;
}

// Places the line from point `i` to the next one, or hides a line that is no longer needed.
void CSGUIPointLineMap::SetLinePos(int i, int activeCount) {
    if (i + 1 >= int(PointDatas.size())) {
        if (SceneObject* spare = GetElement(i, false)) spare->SetActive(false);
        return;
    }
    ElementData& line = Need(LineCache, i, *Line);
    const Vec2 p = PointDatas[size_t(i)], way = PointDatas[size_t(i) + 1] - p, middle = p + way * 0.5f;
    const float length = way.length(), angle = length > 0 ? std::acos(std::clamp(way.y / length, -1.0f, 1.0f)) : 0;
    line.length = length + LengthOffset;
    RectTransform& rect = RectTransform::Of(*line.go);
    rect.SetAnchoredPosition(middle);
    const float alongHeight = (p.x < middle.x ? -angle : angle) * kRadToDeg;
    rect.SetLocalEulerAngles({0, 0, isWidth ? alongHeight + 90 : alongHeight});
    rect.SetSize(isWidth ? 0 : 1, line.length);
    rect.SetSiblingIndex(i);
    const bool isActive = line.index < activeCount;
    SetSprite(line.img.get(), isActive, false);
    SetEffect(line, isActive, false);
    CallLuaFunc(line, isActive, false);
}

void CSGUIPointLineMap::SetPointPos(int i, int activeCount) {
    if (i >= int(PointDatas.size())) {
        if (SceneObject* spare = GetElement(i, true)) spare->SetActive(false);
        return;
    }
    ElementData& point = Need(PointCache, i, *Point);
    RectTransform::Of(*point.go).SetAnchoredPosition(PointDatas[size_t(i)]);
    point.go->transform().SetSiblingIndex(i + 1);
    const bool isActive = point.index <= activeCount;
    SetSprite(point.img.get(), isActive, true);
    SetEffect(point, isActive, true);
    CallLuaFunc(point, isActive, true);
}

void CSGUIPointLineMap::SetHL(int Num) {
    for (auto& [key, point] : PointCache) {
        SetSprite(point.img.get(), point.index <= Num, true);
        SetEffect(point, point.index <= Num, true);
        if (point.index == Num) CallLuaFunc(point, true, true);
        ElementData* line = LineCache.Find(key);
        if (!line) continue;
        SetSprite(line->img.get(), line->index < Num, false);
        SetEffect(*line, line->index < Num, false);
        if (line->index + 1 == Num) CallLuaFunc(*line, true, false);
    }
}

SceneObject* CSGUIPointLineMap::GetElement(int index, bool isPoint) {
    const ElementData* element = (isPoint ? PointCache : LineCache).Find(index);
    return element ? element->go.get() : nullptr;
}

void CSGUIPointLineMap::SetSprite(UIImage* image, bool isActive, bool isPoint) const {
    const auto& sprite = isPoint ? (isActive ? ActivePointSprite : DeactivePointSprite)
                                 : (isActive ? ActiveLineSprite : DeactiveLineSprite);
    if (image && sprite) image->SetOverrideSprite(sprite.get());
}

void CSGUIPointLineMap::SetEffect(ElementData& element, bool isActive, bool isPoint) {
    // Effects are pooled, so a finished one may be in use elsewhere by now.
    if (element.Effect && element.img && !element.Effect->transform().IsChildOf(element.img->transform()))
        element.Effect = nullptr;
    if (element.Effect) element.Effect->SetActive(isActive);
    const int id = isPoint ? pointEffectId : lineEffectId;
    if (isActive && !element.Effect && id != 0 && element.img) {
        if (const Canvas* canvas = element.img->canvas())
            SortOrderedRenderAgent::SetRoot(canvas->rootCanvas().sceneObject());
        EffectObject* effect = EffectSystemLocator::effectManager->PlayUIEffect(
            id, element.img->transform(), Placement::World, LifeTimeType::Once, eABLoadPriority::eBelowNormal,
            Layers::Number("UI"));
        element.Effect = effect ? &effect->sceneObject() : nullptr;
    }
    if (isActive && element.Effect && element.length >= 0) SetEffectLength(element.length, *element.Effect);
}

void CSGUIPointLineMap::SetEffectLength(float length, SceneObject& effect) const {
    effect.transform().SetLocalScale({1, effectLength != 0 ? length / effectLength : 1, 1});
    effect.transform().SetLocalEulerAngles({0, 0, EffectAngleOffset});
}

void CSGUIPointLineMap::CallLuaFunc(const ElementData& element, bool isActive, bool isPoint) {
    const std::string& name = isPoint ? PointCallfun : LineCallfun;
    if (!winlua || !element.go) return;
    Attempt(name, [&] {
        if (auto* window = element.go->GetComponent<CSGUIWindowLua>())
            winlua->Call(name, Ref<CSGUIWindowLua>(window), element.index, isActive);
        else
            winlua->Call(name, element.go, element.index, isActive);
    });
}

void CSGUIPointLineMap::OnDestroy() {
    PointCache.Clear();
    LineCache.Clear();
}

}  // namespace client
