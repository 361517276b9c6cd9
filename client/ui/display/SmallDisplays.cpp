#include "client/ui/display/SmallDisplays.h"

#include "client/frame/base/Utility.h"
#include "engine/core/Time.h"

namespace client {

void RawImgUVAnimated::Awake() {
    _rawImg = GetComponent<RawImage>();
    if (_rawImg) _initUVRect = _rawImg->uvRect();
}

void RawImgUVAnimated::Update() {
    // slower speeds count as 0; beyond `farthest`, the texture returns to its start, since floats get too imprecise
    constexpr float still = 0.000001f, farthest = 100;
    if (!_rawImg || (std::abs(_offsetXSpeed) <= still && std::abs(_offsetYSpeed) <= still)) return;
    Rect uv = _rawImg->uvRect();
    const Vec2 size = _rawImg->rectTransform().size();
    const auto flow = [&](float& at, float speed, float length, float first) {
        at += speed * Time::delta();
        if (std::abs(speed) > still && std::abs(at) >= farthest * length) at = first;
    };
    flow(uv.x, _offsetXSpeed, size.x, _initUVRect.x);
    flow(uv.y, _offsetYSpeed, size.y, _initUVRect.y);
    _rawImg->SetUvRect(uv);
}

void WndTouchMask::OnEnable() {
    openStamp = Time::time();
}
void WndTouchMask::Update() {
    if (Time::time() - openStamp > autoCloseTime) sceneObject().SetActive(false);
}

// ---- development tool

void ShowGamObjectNodeActiveState::InitNodeInfo() {
    m_NodeDict.Clear();
    for (SceneObject* node : sceneObject().Tree()) {
        std::string path = Utility::GetNodePathTree(node->transform(), "/", &transform());
        if (m_NodeDict.Find(path)) path = fmt::format("{0}_{1}", path, m_NodeDict.size());
        m_NodeDict[path] = node;
    }
}

void ShowGamObjectNodeActiveState::OnGUI() {
    Space(50);
    if (Button("隐藏显示面板")) SetEnabled(false);
    Space(8);
    if (Button("初始化节点信息")) InitNodeInfo();
    scrollPosition = BeginScrollView(scrollPosition);
    for (auto& [path, node] : m_NodeDict) {
        if (!node) continue;
        BeginRow();
        const bool isActive = node->activeSelf(), wanted = Toggle(isActive, "", Vec2{60, 60});
        if (wanted != isActive) node->SetActive(wanted);
        Space(8);
        Label(path);
        EndRow();
    }
    EndScrollView();
}

}  // namespace client
