#include "client/gui/controls/preview/UIEnhanceScrollViewHorizontalCardDemo.h"

#include "engine/tween/Tween.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/text/AnyText.h"

namespace client {

void UIEnhanceScrollViewHorizontalCardDemo::Start() {
    list_ = sceneObject().GetComponentInChildren<RecyclingList>();
    if (!list_) return;
    list_->focusChanged.Add({this, &UIEnhanceScrollViewHorizontalCardDemo::FocusChanged});
    list_->allCellViewsRefreshed.Add([self = Ref<UIEnhanceScrollViewHorizontalCardDemo>(this)] {
        if (self && self->onAllCellViewRefreshFinish) self->onAllCellViewRefreshFinish();
    });
    list_->SetSource(this);
    list_->ReloadData();
}

ListCell* UIEnhanceScrollViewHorizontalCardDemo::GetCellView(RecyclingList& list, int dataIndex, int) {
    const auto found = CellProperties.find(dataIndex);
    const size_t kind = found == CellProperties.end() ? 0 : size_t(found->second.prefabIndex);
    ListCell* cell = list.GetCellView(*CellViewPrefabs.at(kind));
    constexpr Color colors[] = {{1, 0, 0, 1}, {0, 1, 0, 1}, {0, 0, 1, 1}};
    if (auto* picture = cell->GetComponent<Graphic>()) picture->SetColor(colors[dataIndex % 3]);
    cell->sceneObject().SetName(std::to_string(dataIndex));
    if (auto* label = cell->sceneObject().GetComponentInChildren<AnyText>(true)) label->SetText(cell->name());
    if (onCreateCellView) onCreateCellView(*cell);
    return cell;
}

void UIEnhanceScrollViewHorizontalCardDemo::Jump() {
    if (!list_) return;
    const int distance = std::abs(jumpToDataIndex - list_->focusIndex());
    list_->JumpToDataIndex(jumpToDataIndex, float(scrollOffset), float(cellOffset), true, tweenType,
                           duration / float(std::max(distance, 1)));
}

void UIEnhanceScrollViewHorizontalCardDemo::FocusChanged(int newDataIndex, int oldDataIndex) {
    if (onFocusDataIndexChange) onFocusDataIndexChange(newDataIndex, oldDataIndex);
    if (!FocusTween)
        return LogInfo("OnFocusDataIndexChange(newDataIndex = {0}, oldDataIndex = {1})", newDataIndex, oldDataIndex);
    if (ListCell* old = list_->GetCellViewAtDataIndex(oldDataIndex)) {
        Tweens::KillAll({.target = &old->transform()}, true);
        old->transform().SetLocalScale(Vec3::one);
    }
    if (ListCell* cell = list_->GetCellViewAtDataIndex(newDataIndex))
        Tweens::Punch(cell->transform(), Tweens::Channel::LocalScale, Vec3::one, 1);
}

}  // namespace client
