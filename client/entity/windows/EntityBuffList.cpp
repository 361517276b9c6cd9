#include "client/entity/windows/EntityBuffList.h"

#include "client/entity/models/BufferModel.h"
#include "client/gui/display/CSGUIImage.h"
#include "client/tables/BuffEffectTables.h"
#include "engine/core/Instantiate.h"
#include "engine/text/Format.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/text/AnyText.h"

namespace client {

// ---- the entity's word

void EntityBuffList::SetTarget(int64_t handle, const Click& click) {
    if (handle == m_handle) return;
    ClearRows();
    CSGUIEntityBufferListenerBase::SetTarget(handle, click);
}

void EntityBuffList::OnInitBuff(const std::vector<Buff>* buffs) {
    ClearRows();
    if (!buffs) return;
    const std::vector<Buff> present = *buffs;
    for (const Buff& buff : present) OnAddBuff(buff);
}

void EntityBuffList::OnAddBuff(const Buff& buff) {
    const buffconfig* config = BufferModel::Instance().GetBuffer(buff->id);
    if (rows_.Find(buff->buff_handle)) {
        OnUpdateBuff(buff);
    } else if (config && config->icon != 0 && m_IteamPrefab && m_GridRoot) {
        SceneObject& object = Instantiate(*m_IteamPrefab, {.parent = m_GridRoot.get()});
        object.SetActive(true);
        object.transform().SetLocalScale(Vec3::one);
        Row& row = rows_[buff->buff_handle] = {&object, buff};
        Fill(row, *config);
        RowsChanged(1);
    }
    Told(buff);
}
void EntityBuffList::OnUpdateBuff(const Buff& buff) {
    Row* row = rows_.Find(buff->buff_handle);
    const buffconfig* config = BufferModel::Instance().GetBuffer(buff->id);
    if (!row || !row->object || !config) return;
    row->buff = buff;
    Fill(*row, *config);
    RowsChanged(0);
}
void EntityBuffList::OnRemoveBuff(const Buff& buff) {
    if (const Row* row = rows_.Find(buff->buff_handle)) {
        if (row->object) Destroy(*row->object);
        rows_.Remove(buff->buff_handle);
        RowsChanged(-1);
    }
    Told(buff);
}

// Its listeners are forgotten with the entity; the same one may come again.
void EntityBuffList::OnClearBuff(bool entityRemoved) {
    ClearRows();
    if (entityRemoved) CSGUIEntityBufferListenerBase::SetTarget(0, m_buffClick);
}
void EntityBuffList::ClearRows() {
    const int count = rowCount();
    for (auto& [handle, row] : rows_)
        if (row.object) Destroy(*row.object);
    rows_.Clear();
    if (count > 0) RowsChanged(-count);
}

void EntityBuffList::CallBack(int first, int second, int third) {
    const auto callback = m_buffClick;
    callback(first, second, third);
}

// ---- what rows show

std::string EntityBuffList::IconOf(const buffconfig& config) const {
    return Buff_IconPath + std::to_string(config.icon);
}
void EntityBuffList::ShowIcon(Transform* place, const std::string& icon) const {
    if (place) place->sceneObject().GetOrAddComponent<CSGUIImage>().SetIcon(icon);
}
void EntityBuffList::Write(const Transform* place, const std::string& text) {
    if (AnyText* words = place ? place->GetComponent<AnyText>() : nullptr) words->SetText(text);
}

EntityBuffList::Description EntityBuffList::Describe(const otherPlayerbufferStruct& buff, const buffconfig& config,
                                                     std::string& text) {
    if (buff.layer == 0) return Description::None;
    if (buff.level == 0 || buff.level > config.descParam.size()) return Description::NoLevel;
    const auto& layers = config.descParam[size_t(buff.level - 1)];
    if (buff.layer > layers.size()) return Description::NoLayer;
    std::vector<FormatArgument> arguments;
    for (float value : layers[size_t(buff.layer - 1)]) arguments.emplace_back(value);
    text = FormatText(config.desc, std::span<const FormatArgument>(arguments));
    return Description::Text;
}

void ActiverBuffMinList::Fill(Row& row, const buffconfig& config) {
    row.object->transform().SetLocalPosition({});
    ShowIcon(&row.object->transform(), IconOf(config));
    if (Button* button = row.object->GetComponent<Button>())
        button->onClick.Add([self = Ref<ActiverBuffMinList>(this)] {
            if (self) self->CallBack();
        });
}

}  // namespace client
