#include "client/ui/controls/CSGUITreeLineMap.h"

#include "engine/core/Instantiate.h"
#include "engine/tween/Tween.h"
#include "engine/ui/UIImage.h"

namespace client {

CSGUITreeNode* CSGUITreeNode::Above() const {
    const Transform* parent = transform().parent();
    return parent ? parent->GetComponent<CSGUITreeNode>() : nullptr;
}

void CSGUITreeLine::Start() {
    parent = transform().parent();
    child = transform().childCount() > 0 ? &transform().Child(0) : nullptr;
}

void CSGUITreeLineMap::Start() {
    for (size_t i = 0; i < tailNodes.size(); ++i)
        if (tailNodes[i]) tailNodes[i]->id = int(i);
}

// ---- lines

static void Wear(SceneObject& line, Sprite& sprite, bool isNative) {
    auto* image = line.GetComponent<UIImage>();
    if (!image) return;
    image->SetSprite(&sprite);
    if (isNative) image->SetNativeSize();
}

void CSGUITreeLineMap::DrawAllLine() {
    if (!normalSprite || !linePrefab) return;
    // only removes lines that have been destroyed
    std::erase_if(allLines, [](const Ref<SceneObject>& line) { return !line; });
    for (const Ref<CSGUITreeNode>& leaf : tailNodes) DrawOneLine(leaf.get());
}

std::string CSGUITreeLineMap::CheckLineName(int level, const Transform& t) const {
    for (int i = 1; i <= maxDegree; ++i) {
        std::string name = fmt::format("line{}-{}", level, i);
        if (!t.Find(name)) return name;
    }
    return {};
}

// Draws the lines from a leaf towards the root, up to the first node that already has its line.
void CSGUITreeLineMap::DrawOneLine(CSGUITreeNode* node) {
    for (; node && node->name().starts_with("node") && node->level != 1 && !node->parentLine; node = node->Above()) {
        Transform* parent = node->transform().parent();
        const std::string name = parent ? CheckLineName(node->level, *parent) : "";
        if (name.empty()) return;
        SceneObject& line = Instantiate(*linePrefab, {.parent = parent});
        line.SetName(name);
        line.transform().SetAsFirstSibling();  // behind the icons of the nodes
        line.SetActive(true);
        node->parentLine = &line.transform();
        allLines.emplace_back(&line);
        Wear(line, *normalSprite, false);

        const Vec2 way = RectTransform::Of(node->sceneObject()).anchoredPosition();
        const float length = way.length();
        const float angle = length < 1e-15f ? 0 : std::acos(std::clamp(way.x / length, -1.0f, 1.0f)) * kRadToDeg;
        RectTransform& rect = RectTransform::Of(line);
        rect.SetAnchoredPosition(way * 0.5f);
        rect.SetLocalEulerAngles({0, 0, way.x < 0 ? -angle : angle});
        rect.SetSizeDelta({std::abs(way.x != 0 ? way.x : way.y), float(lineWidth)});
    }
}

void CSGUITreeLineMap::ResetAllLine(bool isNative) {
    if (!normalSprite) return;
    for (const Ref<SceneObject>& line : allLines)
        if (line) Wear(*line, *normalSprite, isNative);
}

void CSGUITreeLineMap::SetLineHL(SceneObject* nodeObj, int step, bool isNative) {
    if (step <= 0 || step > maxLevel || !hlSprite || !nodeObj) return;
    const auto* node = nodeObj->GetComponent<CSGUITreeNode>();
    for (int i = 0; i < step * stepLength && node && node->parentLine; ++i, node = node->Above())
        Wear(node->parentLine->sceneObject(), *hlSprite, isNative);
}

std::vector<Ref<SceneObject>> CSGUITreeLineMap::GetTailNodes() const {
    std::vector<Ref<SceneObject>> nodes;
    for (const Ref<CSGUITreeNode>& leaf : tailNodes) nodes.emplace_back(leaf ? &leaf->sceneObject() : nullptr);
    return nodes;
}

CSGUITreeNode* CSGUITreeLineMap::GetParentNodeByLevel(CSGUITreeNode* node, int level) {
    for (CSGUITreeNode* above = node; level > 0 && (above = node->Above()); --level) node = above;
    return node;
}

// ---- points of light

void CSGUITreeLineMap::CreateAllLightPoints() {
    if (!pointPrefab || !pointRoot) return;
    allLightPoints.clear();
    for (int i = 0; i < pointMaxCount; ++i) {
        SceneObject& point = Instantiate(*pointPrefab, {.parent = pointRoot.get()});
        point.SetName(fmt::format("point{}", i));
        point.SetActive(true);
        allLightPoints.emplace_back(&point);
    }
}

void CSGUITreeLineMap::HideAllLightPoints() {
    for (const Ref<SceneObject>& point : allLightPoints)
        if (point) point->SetActive(false);
}

SceneObject& CSGUITreeLineMap::Point(int index) const {
    if (index < 0 || index >= int(allLightPoints.size()))
        throw OutOfRange(
            fmt::format("{} has {} points of light, but none with the index {}", name(), allLightPoints.size(), index));
    return *allLightPoints[size_t(index)];
}

void CSGUITreeLineMap::StartPointAnim(int pointIndex, int rootIndex, int step) {
    SetStartPoint(pointIndex, rootIndex, step);
    DOAnim(pointIndex);
}

void CSGUITreeLineMap::SetStartPoint(int pointIndex, int rootIndex, int step) {
    if (rootIndex < 0 || rootIndex >= int(tailNodes.size()))
        throw OutOfRange(
            fmt::format("{} has {} leaves, but none with the index {}", name(), tailNodes.size(), rootIndex));
    const CSGUITreeNode* from = GetParentNodeByLevel(&*tailNodes[size_t(rootIndex)], step * stepLength);
    RectTransform& point = RectTransform::Of(Point(pointIndex));
    point.SetParent(&from->transform());
    point.SetAnchoredPosition({});
}

// Moves the point along two lines, over and over. The path is relative to the tree, which may move.
void CSGUITreeLineMap::DOAnim(int pointIndex) {
    SceneObject& point = Point(pointIndex);
    point.SetActive(true);
    Tweens::KillAll({.target = &point.transform()});
    const Transform* at = point.transform().parent();
    CSGUITreeNode* node = at ? at->GetComponent<CSGUITreeNode>() : nullptr;
    if (!node || !(duration > 0)) return;
    std::vector<Vec3> way;
    for (const int level : {1, 2})
        way.push_back(at->InverseTransformPoint(GetParentNodeByLevel(node, level)->transform().position()));
    Tweens::MoveAlong(point.transform(), way, 2 * duration, PathType::Linear, true).SetLoops(-1);
}

void CSGUITreeLineMap::OnDestroy() {
    for (const Ref<SceneObject>& point : allLightPoints)
        if (point) Tweens::KillAll({.target = &point->transform()});
}

}  // namespace client
