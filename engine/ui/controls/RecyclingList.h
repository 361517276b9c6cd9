// A list of any length in which only the visible cells exist. Cells that leave the view are reused for the entries that
// come into view.
//
//     struct Mails : ListSource {
//         int GetNumberOfCells(RecyclingList&) override { return int(mails.size()); }
//         float GetCellViewSize(RecyclingList&, int dataIndex) override { return 60; }
//         ListCell* GetCellView(RecyclingList& list, int dataIndex, int cellIndex) override {
//             ListCell* cell = list.GetCellView(*mailTemplate);      // recycled, or a new copy
//             ... fill it ...
//             return cell;
//         }
//     };
//     list.SetSource(&mails);
//     list.ReloadData();
//
// The component must be on the object of a ScrollRect, and places the cells in the content of that ScrollRect.
// Listeners are called only when all cells are at their final places.
#pragma once

#include "engine/tween/Ease.h"
#include "engine/ui/controls/ScrollRect.h"

namespace engine {

class RecyclingList;

class ListCell : public Component {
public:
    // Cells with the same identifier can replace each other; by default the template's name.
    std::string cellIdentifier;
    int cellIndex = -1, dataIndex = -1;
    bool active = false;
    virtual void RefreshCellView() {}
    RectTransform& rectTransform() const { return RectTransform::Of(sceneObject()); }

    BOOST_DESCRIBE_CLASS(ListCell, (Component), (cellIdentifier), (), ())
};

class ListSource {
public:
    virtual int GetNumberOfCells(RecyclingList& list) = 0;
    virtual float GetCellViewSize(RecyclingList& list, int dataIndex) = 0;  // returns the entry's length along the list
    virtual ListCell* GetCellView(RecyclingList& list, int dataIndex, int cellIndex) = 0;

protected:
    ~ListSource() = default;
};

class RecyclingList : public Component {
public:
    int scrollDirection = 0;  // 0 vertical, 1 horizontal
    float spacing = 0, paddingBefore = 0, paddingAfter = 0;
    float lookAhead = 0;               // distance beyond the view in which cells are created, too
    bool forceLayoutOnCreate = false;  // lays out new cells immediately, and not only in the UI step of the frame
    // PlayTransitions fades in the visible cells and moves them to their places from `transitionOffset`. In seconds:
    // how long this takes for each cell, and the delay between one cell and the next.
    float transitionTime = 0.3f, transitionStagger = 0.05f;
    Vec2 transitionOffset{0, -40};

    // Fired when a cell appears or disappears, see ListCell::active. First come the cells that have disappeared, then
    // those that have appeared, in the order of their entries. A cell that is reused counts as disappeared from its old
    // entry.
    ControlEvent<ListCell&> cellViewVisibilityChanged;
    ControlEvent<Vec2, float> scrollerScrolled;  // arguments: normalised position, position in units
    ControlEvent<bool> scrollerScrollingChanged;
    ControlEvent<> allCellViewsRefreshed, allCellViewsScrolled;
    // arguments: index of the entry at the centre of the view, index of the previous one
    ControlEvent<int, int> focusChanged;

    void SetSource(ListSource* source);  // null removes all cells
    // asks the source for all cells again, and scrolls: 0 is the beginning of the list, 1 the end
    void ReloadData(float scrollPositionFactor = 0);
    void RefreshActiveCellViews();
    // Returns an unused cell of the same kind, or a copy of the template. Called by the ListSource when it has to
    // provide a cell.
    ListCell* GetCellView(ListCell& cellTemplate);

    int numberOfCells() const { return int(ends_.size()); }
    ListCell* GetCellViewAtDataIndex(int dataIndex) const;  // null if the entry has no cell at the moment
    std::vector<ListCell*> activeCellViews() const;         // in the order of their entries
    int focusIndex() const { return focus_; }

    // The distance from the beginning of the list to the beginning of the view.
    float scrollPosition() const;
    void SetScrollPosition(float position);
    float scrollSize() const;  // the largest scroll position
    int GetCellViewIndexAtPosition(float position) const;
    float GetScrollPositionForDataIndex(int dataIndex) const;

    // Scrolls until a point of an entry is at a point of the view. `scrollerOffset` is the point of the view and
    // `cellOffset` the point of the entry; both are 0 at the beginning and 1 at the end. Takes `time` seconds, or
    // happens immediately if that is 0. The jump also ends when a finger drags the list, when the list is reloaded, and
    // when another jump starts. `completed` is called in all of these cases, and immediately if the list is empty or
    // disabled.
    void JumpToDataIndex(int dataIndex, float scrollerOffset = 0, float cellOffset = 0, bool useSpacing = true,
                         Ease ease = Ease::Linear, float time = 0, std::function<void()> completed = nullptr);
    bool isJumping() const { return jump_.has_value(); }

    // Makes the list scroll on its own, at `speed` units per second. With a `step`, it pauses for a second whenever it
    // has moved by that many units. At the end of the list it continues from the beginning if `reset` is set, and stops
    // otherwise.
    void AutoMove(float speed, float step = 0, bool forward = true, bool reset = true);
    void StopAutoMove() { auto_.reset(); }
    void PlayTransitions();

    ScrollRect& scrollRect() const;
    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(RecyclingList, (Component),
                         (scrollDirection, spacing, paddingBefore, paddingAfter, lookAhead, forceLayoutOnCreate,
                          transitionTime, transitionStagger, transitionOffset, ReloadData, RefreshActiveCellViews,
                          SetScrollPosition, AutoMove, StopAutoMove, PlayTransitions),
                         (), ())

private:
    struct Jump {
        float from = 0, to = 0, time = 0, elapsed = 0;
        Ease ease{};
        std::function<void()> completed;
    };
    struct Auto {
        float speed, step, gone = 0, rest = 0;
        bool forward, reset;
    };
    struct Notice {
        Ref<ListCell> cell;
        int dataIndex;
        bool active;
    };
    bool vertical() const { return scrollDirection == 0; }
    float viewSize() const;
    float StartOf(int cell) const;
    // returns the index of the first entry that needs a cell, and the index after the last one
    std::pair<int, int> VisibleRange() const;
    void Scrolled(Vec2 normalized);
    bool ShowsAllVisible() const;
    void ShowVisible(bool anew);  // if `anew` is set, the cells that stay are created again, too
    struct Switched {
        std::vector<Notice> gone, come;
        std::exception_ptr failure;
    };
    void Switch(bool anew, Switched& all);
    void Reload(float scrollPositionFactor);
    void TellVisibility(const Notice& notice);
    void PlaceCell(ListCell& cell);
    void Recycle(ListCell& cell);
    static void EndTransition(ListCell& cell);
    void FindFocus();
    void AdvanceJump(float seconds);
    void EndJump();
    static void Complete(const std::optional<Jump>& jump);
    void AdvanceAuto(float seconds);

    ListSource* source_ = nullptr;
    std::vector<float> ends_;           // where each entry ends, from the beginning of the list
    std::vector<Ref<ListCell>> shown_;  // in the order of their entries
    std::vector<Ref<ListCell>> spare_;
    std::optional<Jump> jump_;
    std::optional<Auto> auto_;
    int focus_ = -1;
    bool scrolling_ = false, switching_ = false;
    bool reloaded_ = false;  // whether the list was reloaded while cells were created
    // the scroll position for which the cells were last updated, and that of the last frame
    float lastPosition_ = 0, framePosition_ = 0;
    float lastView_ = 0;  // size of the view at the last update of the cells
};

}  // namespace engine
