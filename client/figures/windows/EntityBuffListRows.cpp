// The rows of buff lists, in order of arrival. Buffs without an icon have no row.
#include "client/entity/models/BufferModel.h"
#include "client/figures/windows/EntityBuffList.h"
#include "client/tables/BuffEffectTables.h"
#include "engine/core/Instantiate.h"

namespace client {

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

// A removed entity loses its listeners, so the target is reset; the same entity may be set again later.
void EntityBuffList::OnClearBuff(bool entityRemoved) {
    ClearRows();
    if (entityRemoved) CSGUIEntityBufferListenerBase::SetTarget(0, m_buffClick);
}
void EntityBuffList::ClearRows() {
    const int count = rowCount();
    for (auto& [handle, row] : rows_)
        if (row.object) Destroy(*row.object);
    rows_.Clear();
    RowsChanged(-count);
}

}  // namespace client
