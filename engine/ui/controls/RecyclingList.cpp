#include "engine/ui/controls/RecyclingList.h"

#include "engine/core/Attempt.h"
#include "engine/core/Instantiate.h"
#include "engine/core/MainThread.h"
#include "engine/core/Time.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/layout/LayoutGroup.h"

namespace engine {

ScrollRect& RecyclingList::scrollRect() const {
    ScrollRect* scroll = GetComponent<ScrollRect>();
    if (!scroll || !scroll->content)
        throw InvalidOperation(
            fmt::format("the list \"{}\" needs a ScrollRect with a content on the same object", name()));
    return *scroll;
}

// ---- positions of entries and of the view

float RecyclingList::viewSize() const {
    const Vec2 size = scrollRect().view().size();
    return vertical() ? size.y : size.x;
}
float RecyclingList::StartOf(int cell) const {
    return cell <= 0 ? paddingBefore : ends_[size_t(cell) - 1] + spacing;
}
float RecyclingList::scrollSize() const {
    return std::max(0.0f, (ends_.empty() ? paddingBefore : ends_.back()) + paddingAfter - viewSize());
}
float RecyclingList::scrollPosition() const {
    const Vec2 place = scrollRect().content->anchoredPosition();
    return vertical() ? place.y : -place.x;
}

void RecyclingList::SetScrollPosition(float position) {
    ScrollRect& scroll = scrollRect();
    position = Clamp(position, 0.0f, scrollSize());
    const Vec2 place = scroll.content->anchoredPosition();
    scroll.content->SetAnchoredPosition(vertical() ? Vec2{place.x, position} : Vec2{-position, place.y});
    scroll.StopMovement();
    Scrolled(scroll.normalizedPosition());
}

int RecyclingList::GetCellViewIndexAtPosition(float position) const {
    const auto place = std::lower_bound(ends_.begin(), ends_.end(), position);
    return std::min(int(place - ends_.begin()), numberOfCells() - 1);
}
float RecyclingList::GetScrollPositionForDataIndex(int dataIndex) const {
    return StartOf(std::clamp(dataIndex, 0, std::max(0, numberOfCells() - 1)));
}

std::pair<int, int> RecyclingList::VisibleRange() const {
    if (ends_.empty()) return {0, 0};
    const float start = scrollPosition() - lookAhead, end = start + viewSize() + 2 * lookAhead;
    const int first = int(std::upper_bound(ends_.begin(), ends_.end(), start) - ends_.begin());
    int last = first;
    while (last < numberOfCells() && StartOf(last) < end) ++last;
    return {first, last};
}

// ---- cells

ListCell* RecyclingList::GetCellViewAtDataIndex(int dataIndex) const {
    for (const Ref<ListCell>& cell : shown_)
        if (cell && cell->dataIndex == dataIndex) return cell.get();
    return nullptr;
}

std::vector<ListCell*> RecyclingList::activeCellViews() const {
    std::vector<ListCell*> cells;
    for (const Ref<ListCell>& cell : shown_)
        if (cell) cells.push_back(cell.get());
    return cells;
}

ListCell* RecyclingList::GetCellView(ListCell& cellTemplate) {
    const std::string& identifier =
        cellTemplate.cellIdentifier.empty() ? cellTemplate.name() : cellTemplate.cellIdentifier;
    for (size_t i = 0; i < spare_.size(); ++i) {
        ListCell* cell = spare_[i].get();
        if (!cell || cell->cellIdentifier != identifier) continue;
        spare_.erase(spare_.begin() + ptrdiff_t(i));
        cell->sceneObject().SetActive(true);
        return cell;
    }
    ListCell& made = Instantiate(cellTemplate, {.parent = scrollRect().content.get()});
    made.cellIdentifier = identifier;
    if (scrollRect().content->GetComponent<LayoutGroup>())  // otherwise the layout group would place the cells, too
        made.sceneObject().GetOrAddComponent<LayoutElement>().ignored = true;
    made.sceneObject().SetActive(true);
    if (forceLayoutOnCreate) Layout::Force(made.rectTransform());
    return &made;
}

void RecyclingList::EndTransition(ListCell& cell) {
    auto* group = cell.GetComponent<CanvasGroup>();
    if (group && Tweens::KillAll({.target = group}) > 0) group->SetAlpha(1);
}

void RecyclingList::Recycle(ListCell& cell) {
    EndTransition(cell);
    cell.active = false;
    cell.sceneObject().SetActive(false);
    spare_.push_back(&cell);
}

void RecyclingList::PlaceCell(ListCell& cell) {
    RectTransform& rect = cell.rectTransform();
    const float start = StartOf(cell.dataIndex), size = ends_[size_t(cell.dataIndex)] - start;
    if (vertical()) {  // as wide as the content, and anchored to its upper edge
        rect.SetAnchors({0, 1}, {1, 1});
        rect.SetSizeDelta({0, size});
        rect.SetAnchoredPosition({0, -start - size * (1 - rect.pivot().y)});
    } else {
        rect.SetAnchors({0, 0}, {0, 1});
        rect.SetSizeDelta({size, 0});
        rect.SetAnchoredPosition({start + size * rect.pivot().x, 0});
    }
}

bool RecyclingList::ShowsAllVisible() const {
    const auto [first, last] = VisibleRange();
    return !shown_.empty() && shown_.front() && shown_.back() && shown_.front()->dataIndex == first &&
           shown_.back()->dataIndex == last - 1;
}

void RecyclingList::SetSource(ListSource* source) {
    source_ = source;
    if (source) return;
    ends_.clear();
    ShowVisible(true);
}

void RecyclingList::ShowVisible(bool anew) {
    if (switching_ || (!anew && (!source_ || ShowsAllVisible()))) return;
    Switched all;
    switching_ = true;
    reloaded_ = false;
    Switch(anew, all);
    // While the cells were created, the source may have reloaded the list, so that they show old data. They are created
    // again, but only a few times, since a source might reload the list for every cell.
    bool wasReloaded = false;
    for (int round = 0; round < 10 && std::exchange(reloaded_, false); ++round) {
        wasReloaded = true;
        Switch(true, all);
    }
    switching_ = false;
    for (const Notice& each : all.gone) TellVisibility(each);
    for (const Notice& each : all.come) TellVisibility(each);
    if (wasReloaded && !anew) allCellViewsRefreshed.Fire();  // if `anew` is set, the caller fires the event
    if (all.failure) std::rethrow_exception(all.failure);
}

void RecyclingList::Switch(bool anew, Switched& all) {
    const auto [first, last] = VisibleRange();
    const auto isSame = [](const Ref<ListCell>& cell) {
        return [&cell, index = cell->dataIndex](const Notice& each) {
            return each.cell == cell && each.dataIndex == index;
        };
    };
    std::map<int, Ref<ListCell>> kept;
    for (const Ref<ListCell>& cell : std::exchange(shown_, {})) {
        if (!cell) continue;
        if (!anew && cell->dataIndex >= first && cell->dataIndex < last) {
            kept[cell->dataIndex] = cell;
            continue;
        }
        // A cell that was added and removed within the same update isn't reported.
        if (std::erase_if(all.come, isSame(cell)) == 0) all.gone.push_back({cell, cell->dataIndex, false});
        Recycle(*cell);
    }
    // If creating a cell fails, the entry is left out; the caller gets the exception when all others are in place.
    // Creating a cell can also make the list shorter.
    for (int i = first; i < std::min(last, numberOfCells()); ++i) {
        Ref<ListCell> cell;
        if (auto known = kept.extract(i)) {
            cell = known.mapped();
        } else if (source_) {
            try {
                cell = source_->GetCellView(*this, i, i);
            } catch (...) {
                all.failure = std::current_exception();
            }
            if (!cell) continue;
            cell->dataIndex = cell->cellIndex = i;
            if (i >= numberOfCells()) {
                Recycle(*cell);
                break;
            }
            cell->active = true;
            PlaceCell(*cell);
            all.come.push_back({cell, i, true});
            std::erase_if(all.gone, isSame(cell));
        }
        if (cell) shown_.push_back(cell);
    }
    for (auto& [index, cell] : kept)
        if (cell) shown_.push_back(cell);  // left over if the list has become shorter; the next update removes them
}

// Notifies the listeners that a cell has appeared or disappeared. They must see the cell in the state that is reported,
// but a cell that has disappeared may already be in use for another entry. So the reported state is set during the
// call, and the present one is restored afterwards, unless a listener has changed it.
void RecyclingList::TellVisibility(const Notice& notice) {
    if (!notice.cell) return;
    ListCell& cell = *notice.cell;
    const auto isAsTold = [&] { return cell.dataIndex == notice.dataIndex && cell.active == notice.active; };
    // an earlier listener has scrolled the list, so this notice is out of date
    if (notice.active && !isAsTold()) return;
    const int index = std::exchange(cell.dataIndex, notice.dataIndex);
    const bool active = std::exchange(cell.active, notice.active);
    cellViewVisibilityChanged.Fire(cell);
    if (!notice.cell || !isAsTold()) return;
    cell.dataIndex = index;
    cell.active = active;
}

void RecyclingList::ReloadData(float factor) {
    const std::optional<Jump> ended = std::exchange(jump_, std::nullopt);
    try {
        Reload(factor);
    } catch (...) {
        Complete(ended);
        throw;
    }
    Complete(ended);
}

void RecyclingList::Reload(float factor) {
    ends_.clear();
    const int count = source_ ? std::max(0, source_->GetNumberOfCells(*this)) : 0;
    ends_.reserve(size_t(count));
    for (int i = 0; i < count; ++i) ends_.push_back(StartOf(i) + std::max(0.0f, source_->GetCellViewSize(*this, i)));

    RectTransform& content = *scrollRect().content;
    const float length = (ends_.empty() ? paddingBefore : ends_.back()) + paddingAfter;
    if (vertical()) {
        content.SetAnchors({0, 1}, {1, 1});
        content.SetPivot({0.5f, 1});
        content.SetSizeDelta({0, length});
    } else {
        content.SetAnchors({0, 0}, {0, 1});
        content.SetPivot({0, 0.5f});
        content.SetSizeDelta({length, 0});
    }
    const float position = scrollSize() * Clamp01(factor);
    content.SetAnchoredPosition(vertical() ? Vec2{0, position} : Vec2{-position, 0});
    scrollRect().StopMovement();
    lastPosition_ = position;
    lastView_ = viewSize();
    reloaded_ = true;  // tells ShowVisible that the cells it is creating are out of date
    if (switching_) return;
    ShowVisible(true);
    FindFocus();
    allCellViewsRefreshed.Fire();
}

void RecyclingList::RefreshActiveCellViews() {
    for (const Ref<ListCell>& cell : std::vector(shown_))
        if (cell) cell->RefreshCellView();
    allCellViewsRefreshed.Fire();
}

// ---- scrolling

void RecyclingList::Scrolled(Vec2 normalized) {
    if (switching_ || ends_.empty()) return;
    const float position = scrollPosition(), view = viewSize();
    const bool moved = std::exchange(lastPosition_, position) != position,
               grew = std::exchange(lastView_, view) != view;  // the size of the view has changed
    if (!moved && !grew) return;
    ShowVisible(false);
    FindFocus();
    if (!moved) return;
    scrollerScrolled.Fire(normalized, position);
    allCellViewsScrolled.Fire();
}

void RecyclingList::FindFocus() {
    const int now = ends_.empty() ? -1 : GetCellViewIndexAtPosition(scrollPosition() + viewSize() / 2);
    const int before = std::exchange(focus_, now);
    if (before != now) focusChanged.Fire(now, before);
}

void RecyclingList::JumpToDataIndex(int dataIndex, float scrollerOffset, float cellOffset, bool useSpacing, Ease ease,
                                    float time, std::function<void()> completed) {
    if (ends_.empty()) return Complete(Jump{.completed = std::move(completed)});
    dataIndex = std::clamp(dataIndex, 0, numberOfCells() - 1);
    const float start = StartOf(dataIndex), size = ends_[size_t(dataIndex)] - start, around = useSpacing ? spacing : 0;
    const float target =
        Clamp(start - around * (1 - cellOffset) + (size + around) * cellOffset - scrollerOffset * viewSize(), 0.0f,
              scrollSize());
    scrollRect().StopMovement();
    if (!activeAndEnabled()) time = 0;  // a disabled list isn't updated, so it must jump immediately
    const std::optional<Jump> ended =
        std::exchange(jump_, Jump{scrollPosition(), target, time, 0, ease, std::move(completed)});
    Complete(ended);
    if (jump_ && jump_->time <= 0) AdvanceJump(0);
}

void RecyclingList::AdvanceJump(float seconds) {
    jump_->elapsed += seconds;
    const float share = jump_->time > 0 ? Clamp01(jump_->elapsed / jump_->time) : 1;
    SetScrollPosition(share >= 1 ? jump_->to : LerpUnclamped(jump_->from, jump_->to, Evaluate(jump_->ease, share)));
    // Listeners may have reloaded the list or started another jump.
    if (jump_ && jump_->elapsed >= jump_->time) EndJump();
}

void RecyclingList::EndJump() {
    Complete(std::exchange(jump_, std::nullopt));
}

// Calls `completed`, which may start another jump, as in a list that goes round. In a list that is disabled or empty,
// that jump ends immediately. Its `completed` is therefore called in another frame; otherwise the calls would never
// end.
void RecyclingList::Complete(const std::optional<Jump>& jump) {
    static bool tells = false;
    if (!jump || !jump->completed) return;
    if (tells) return MainThread::Post(jump->completed);
    struct Turn {
        Turn() { tells = true; }
        ~Turn() { tells = false; }
    } turn;
    Attempt("the callback of a list's jump", jump->completed);
}

void RecyclingList::AutoMove(float speed, float step, bool forward, bool reset) {
    auto_ = Auto{std::fabs(speed), step, 0, 0, forward, reset};
}

void RecyclingList::AdvanceAuto(float seconds) {
    constexpr float rest = 1;
    if (auto_->rest > 0) {
        auto_->rest -= seconds;
        return;
    }
    float way = auto_->speed * seconds;
    if (auto_->step > 0 && auto_->gone + way >= auto_->step) {
        way = auto_->step - auto_->gone;
        auto_->gone = 0;
        auto_->rest = rest;
    } else {
        auto_->gone += way;
    }
    const float position = scrollPosition(), end = auto_->forward ? scrollSize() : 0;
    if (position == end) {
        if (!auto_->reset) return StopAutoMove();
        return SetScrollPosition(scrollSize() - end);
    }
    SetScrollPosition(position + (auto_->forward ? way : -way));
}

void RecyclingList::PlayTransitions() {
    float delay = 0;
    for (ListCell* cell : activeCellViews()) {
        EndTransition(*cell);
        PlaceCell(*cell);
        CanvasGroup& group = cell->sceneObject().GetOrAddComponent<CanvasGroup>();
        RectTransform& rect = cell->rectTransform();
        const Vec2 end = rect.anchoredPosition(), start = end + transitionOffset;
        group.SetAlpha(0);
        rect.SetAnchoredPosition(start);
        Tweens::To([] { return Vec4{}; },
                   [&group, &rect, start, end](const Vec4& share) {
                       group.SetAlpha(share.x);
                       rect.SetAnchoredPosition(Lerp(start, end, share.x));
                   },
                   Vec4{1}, transitionTime, &group)
            .SetDelay(delay)
            .SetUnscaled();
        delay += transitionStagger;
    }
}

void RecyclingList::LateUpdate() {
    const float seconds = Time::unscaledDelta();
    const bool taken = (jump_ || auto_) && scrollRect().dragging();
    if (jump_)
        taken ? EndJump() : AdvanceJump(seconds);
    else if (auto_ && !taken)
        AdvanceAuto(seconds);
    if (ScrollRect* scroll = GetComponent<ScrollRect>(); scroll && scroll->content) {
        Scrolled(scroll->normalizedPosition());
        const bool moved = std::exchange(framePosition_, lastPosition_) != lastPosition_;
        const bool moving = moved || scroll->dragging();
        if (std::exchange(scrolling_, moving) != moving) scrollerScrollingChanged.Fire(moving);
    }
}

void RecyclingList::OnEnable() {
    if (ScrollRect* scroll = GetComponent<ScrollRect>())
        scroll->onValueChanged.AddUnique({this, &RecyclingList::Scrolled});
}
void RecyclingList::OnDisable() {
    if (ScrollRect* scroll = GetComponent<ScrollRect>())
        scroll->onValueChanged.Remove({this, &RecyclingList::Scrolled});
    EndJump();
}

}  // namespace engine
