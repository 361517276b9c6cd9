// Coloured cards in a recycling list, for trying out its settings.
#pragma once

#include "client/Common.h"
#include "engine/ui/controls/RecyclingList.h"

namespace client {

struct CellProperty {
    int prefabIndex = 0;
    float height = 0;
};
BOOST_DESCRIBE_STRUCT(CellProperty, (), (prefabIndex, height))

class UIEnhanceScrollViewHorizontalCardDemo : public Component, public ListSource {
public:
    int NumberOfCells = 0, CellHeight = 0;
    bool FocusTween = false;  // animates the card that gets the focus
    std::unordered_map<int, CellProperty> CellProperties;
    std::vector<Ref<ListCell>> CellViewPrefabs;
    std::function<float(int dataIndex)> getCellHeightCallback;
    std::function<void()> onAllCellViewRefreshFinish;
    std::function<void(ListCell& cell)> onCreateCellView;
    std::function<void(int newDataIndex, int oldDataIndex)> onFocusDataIndexChange;
    int jumpToDataIndex = 0, scrollOffset = 0, cellOffset = 0;
    Ease tweenType = Ease::InSine;
    float duration = 0;  // seconds for a jump by one card; a jump by n cards takes 1/n of that time

    void Jump();
    int GetNumberOfCells(RecyclingList&) override { return NumberOfCells; }
    float GetCellViewSize(RecyclingList&, int dataIndex) override {
        return getCellHeightCallback ? getCellHeightCallback(dataIndex) : float(CellHeight);
    }
    ListCell* GetCellView(RecyclingList& list, int dataIndex, int cellIndex) override;

    void Start() override;
    BOOST_DESCRIBE_CLASS(UIEnhanceScrollViewHorizontalCardDemo, (Component),
                         (NumberOfCells, CellHeight, FocusTween, CellProperties, CellViewPrefabs, jumpToDataIndex,
                          scrollOffset, cellOffset, tweenType, duration, Jump),
                         (), ())

private:
    void FocusChanged(int newDataIndex, int oldDataIndex);
    Ref<RecyclingList> list_;
};

}  // namespace client
