#include "client/net/EntityAttribute.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace client {

template <class T>
static ObjectPool<T>& Pool() {
    static auto& pool =
        *new ObjectPool<T>(fmt::format("EntityAttribute@{}", int(T().typeID())), [](T& record) { record.OnRecycle(); });
    return pool;
}
template <class T>
static void Recycle(T* record) {
    Pool<T>().Recycle(std::unique_ptr<T>(record));
}

template <class T>
CountedPtr<T> EntityAttribute::Get() {
    return CountedPtr<T>(Pool<T>().Get().release());
}
template CountedPtr<entity_attr> EntityAttribute::Get();
template CountedPtr<creature_attr> EntityAttribute::Get();
template CountedPtr<monster_attr> EntityAttribute::Get();
template CountedPtr<actor_attr> EntityAttribute::Get();

void entity_attr::DeleteSelf() {
    Recycle(this);
}
void creature_attr::DeleteSelf() {
    Recycle(this);
}
void monster_attr::DeleteSelf() {
    Recycle(this);
}
void actor_attr::DeleteSelf() {
    Recycle(this);
}

void EntityAttribute::OnRecycle() {
    ResetData();
    buffs.clear();
    SetTypelookup(nullptr);
    NetAttributeBase::OnRecycle();
}

void EntityAttribute::OnAttributeChanged(std::span<const attributeStruct> entries) {
    CountedPtr<EntityAttribute> keep(this);  // a listener may remove the entity
    for (size_t i = 0; i < entries.size(); ++i) {
        const attributeStruct& entry = entries[i];
        int32_t id = entry.attr_type;
        auto type = typelookup() ? typelookup()->find(id) : AttributeTypes::const_iterator();
        if (!typelookup() || type == typelookup()->end()) {
            LogError("not attr_type {} found i = {}", id, i);
            continue;
        }
        if (type->second == eDataType::Int) SetInt(id, int32_t(entry.attr_value), true);
        if (type->second == eDataType::UInt) SetUInt(id, entry.attr_value, true);
        if (type->second != eDataType::Int64 && type->second != eDataType::UInt64) continue;
        if (++i == entries.size()) {
            LogError("the 64-bit attribute {} was received without its upper half", id);
            return;
        }
        uint64_t value = Utils::ToUlong(entry.attr_value, entries[i].attr_value);
        if (type->second == eDataType::Int64)
            SetLong(id, int64_t(value), true);
        else
            SetULong(id, value, true);
    }
}

void entity_attr::OnRecycle() {
    EntityAttribute::OnRecycle();
    LastMoveStartTime = -1;
}

void entity_attr::UpdateMovePosition(int32_t sx, int32_t sy, int32_t tx, int32_t ty) {
    set_x(sx);
    set_y(sy);
    set_tx(tx);
    set_ty(ty);
    LastMoveStartTime = Time::unscaledTime();
}

bool entity_attr::IsMoving() const {
    if (tx() < 0 || ty() < 0 || (tx() == 0 && ty() == 0) || (x() == 0 && y() == 0)) return false;
    return x() != tx() || y() != ty();
}

}  // namespace client
