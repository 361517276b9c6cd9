#include "client/hud/notices/CSGUIRollingTextView.h"

#include "engine/core/Instantiate.h"
#include "engine/core/Lists.h"
#include "engine/core/Time.h"

namespace client {

void CSGUIRollingText::SetText(const std::string& text) {
    m_Text->SetText(text);
    if (text.empty()) return;
    m_Background->SetSize(0, preferredWidth());
    m_Background->SetSize(1, preferredHeight());
}

void CSGUIRollingTextView::Reset() {
    m_MessageQueue.clear();
    const std::vector<Ref<ITextArea>> all = std::exchange(m_TextList, {});
    for (size_t i = all.size(); i-- > 0;)
        if (all[i]) Recycle(*all[i]);
}
void CSGUIRollingTextView::Recycle(ITextArea& line) {
    line.SetText("");
    line.OnRecycle();
    m_TextPool.emplace_back(&line);
}

void CSGUIRollingTextView::Update() {
    RemoveDead(m_TextList);
    RemoveDead(m_TextPool);
    if (!m_MessageQueue.empty() && int(m_TextList.size()) < maxMessgeDisplay) CreateNext();
    std::erase_if(m_TextList, [this](const Ref<ITextArea>& line) {
        const bool isOver = !Rise(*line);
        if (isOver) Recycle(*line);
        return isOver;
    });
}

bool CSGUIRollingTextView::Rise(ITextArea& line) {
    const Vec3 at = line.anchoredPosition();
    const float y = at.y + flowSpeed * Time::delta(), height = Height();
    const float way = height > 0 ? Clamp01((height / 2 + y) / height) : 1;
    if (way > 0.99999f) return false;
    line.SetAnchoredPosition({at.x, y, 0});
    line.SetLocalScale(Vec3::one * scaleCurve.Evaluate(way));
    line.SetAlpha(fadeCurve.Evaluate(way));
    return true;
}

// Adds the next line, unless the newest one is still below the lower edge of the area. The new line starts directly
// below the newest one, but never above the edge.
void CSGUIRollingTextView::CreateNext() {
    const float edge = -Height() / 2;
    Vec3 place{0, edge, 0};
    if (!m_TextList.empty()) {
        ITextArea& last = *m_TextList.back();
        const Vec3 above = last.anchoredPosition();
        if (above.y < edge) return;
        place = {above.x, std::min(edge, above.y - last.preferredHeight() - gap), 0};
    }
    ITextArea& line = TakeLine();
    line.SetText(m_MessageQueue.front());
    m_MessageQueue.pop_front();
    line.SetAnchoredPosition(place);
    m_TextList.emplace_back(&line);
}

ITextArea& CSGUIRollingTextView::TakeLine() {
    if (!m_TextPool.empty()) {
        const Ref<ITextArea> line = m_TextPool.front();
        m_TextPool.erase(m_TextPool.begin());
        return *line;
    }
    SceneObject& made = Instantiate(*textPrefab, {.parent = &transform()});
    made.SetActive(true);
    ITextArea* line = made.GetComponent<ITextArea>();
    if (!line) throw FormatError(fmt::format("\"{}\" is no template for a rolling text", textPrefab->name()));
    return *line;
}

}  // namespace client
