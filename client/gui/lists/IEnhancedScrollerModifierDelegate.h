// What a list and the EnhancedScrollerModifier that bends it tell each other.
#pragma once

#include "client/Common.h"

namespace engine {
class ListCell;
class RecyclingList;
}  // namespace engine

namespace client {

class IEnhancedScrollerModifierDelegate {
public:
    std::function<float(RecyclingList& list, int dataIndex)> getCellHeightCallback;  // over every other size
    std::function<void()> onAllCellViewRefreshFinish;
    std::function<void(ListCell& cell)> onCreateCellView;
    std::function<void(int now, int before)> onFocusDataIndexChange;  // from 0 on; -1: none

protected:
    ~IEnhancedScrollerModifierDelegate() = default;
};

}  // namespace client
