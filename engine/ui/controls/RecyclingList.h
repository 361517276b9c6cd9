// A list of any length of which only what is in view exists. Views that leave serve the entries that come.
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
// It stands on the object of a ScrollRect and places the cells in its content. Every switch of views is complete, each
// at its final place, before the first notice of it.
#pragma once

#include "engine/tween/Ease.h"
#include "engine/ui/controls/ScrollRect.h"

namespace engine {

class RecyclingList;

class ListCell : public Component {
public:
    std::string cellIdentifier;  // which views can stand for each other; the template's name until it is set
    int cellIndex = -1, dataIndex = -1;
    bool active = false;
    virtual void RefreshCellView() {}
    RectTransform& rectTransform() const { return RectTransform::Of(sceneObject()); }

    BOOST_DESCRIBE_CLASS(ListCell, (Component), (cellIdentifier), (), ())
};

class ListSource {
public:
    virtual int GetNumberOfCells(RecyclingList& list) = 0;
    virtual float GetCellViewSize(RecyclingList& list, int dataIndex) = 0;  // along the list
    virtual ListCell* GetCellView(RecyclingList& list, int dataIndex, int cellIndex) = 0;

protected:
    ~ListSource() = default;
};

class RecyclingList : public Component {
public:
    int scrollDirection = 0;  // 0 vertical, 1 horizontal
    float spacing = 0, paddingBefore = 0, paddingAfter = 0;
    float lookAhead = 0;               // views are made so far beyond what is in view
    bool forceLayoutOnCreate = false;  // cells are laid out when they are made, not only at the step of the frame
    // Cell transitions: each shown cell fades in and comes from `transitionOffset`, one after the other.
    float transitionTime = 0.3f, transitionStagger = 0.05f;
    Vec2 transitionOffset{0, -40};

    // See `active`; first those that left, then those that came, in entry order. A view that serves another entry now
    // has left the old one.
    ControlEvent<ListCell&> cellViewVisibilityChanged;
    ControlEvent<Vec2, float> scrollerScrolled;  // normalised and absolute position
    ControlEvent<bool> scrollerScrollingChanged;
    ControlEvent<> allCellViewsRefreshed, allCellViewsScrolled;
    ControlEvent<int, int> focusChanged;  // the entry nearest the middle, and the one before

    void SetSource(ListSource* source);               // none: the cells go, for nobody fills them
    void ReloadData(float scrollPositionFactor = 0);  // 0 at the beginning, 1 at the end
    void RefreshActiveCellViews();
    // For sources.
    ListCell* GetCellView(ListCell& cellTemplate);

    int numberOfCells() const { return int(ends_.size()); }
    ListCell* GetCellViewAtDataIndex(int dataIndex) const;  // none when it isn't shown
    std::vector<ListCell*> activeCellViews() const;         // in entry order
    int focusIndex() const { return focus_; }

    // From the beginning of the list to the beginning of the view.
    float scrollPosition() const;
    void SetScrollPosition(float position);
    float scrollSize() const;  // the farthest position
    int GetCellViewIndexAtPosition(float position) const;
    float GetScrollPositionForDataIndex(int dataIndex) const;

    // Brings an entry to a share of the view (0 its beginning, 1 its end); `cellOffset` says which share of the entry
    // lies there. At once, or in `time` seconds; a finger that takes the list ends the jump where it is, and so do a
    // reload and another jump. `completed` is called whatever ended it, for others wait for it: at once by a list that
    // is empty or off.
    void JumpToDataIndex(int dataIndex, float scrollerOffset = 0, float cellOffset = 0, bool useSpacing = true,
                         Ease ease = Ease::Linear, float time = 0, std::function<void()> completed = nullptr);
    bool isJumping() const { return jump_.has_value(); }

    // Goes on by itself at `speed` units a second; with a step it rests a second after each. Forward, or back; at its
    // end it begins anew when `reset` says so.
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
    std::pair<int, int> VisibleRange() const;  // the second is one behind
    void Scrolled(Vec2 normalized);
    bool ShowsAllVisible() const;
    void ShowVisible(bool anew);  // the views that stay are made again, too, when `anew`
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
    std::vector<float> ends_;           // of every entry, from the list's beginning
    std::vector<Ref<ListCell>> shown_;  // in entry order
    std::vector<Ref<ListCell>> spare_;
    std::optional<Jump> jump_;
    std::optional<Auto> auto_;
    int focus_ = -1;
    bool scrolling_ = false, switching_ = false;
    bool reloaded_ = false;                       // by whoever made a view
    float lastPosition_ = 0, framePosition_ = 0;  // that was told last; in the last frame
    float lastView_ = 0;                          // its size
};

}  // namespace engine
