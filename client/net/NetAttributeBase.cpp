#include "client/net/NetAttributeBase.h"

#include "engine/core/Errors.h"

namespace client {
namespace {

// Nearly all ids are close to 0. Those are looked up in an array instead of a map.
constexpr int32_t firstNear = -512, nearCount = 1536;

struct Slots {
    Slots() { near.fill(-1); }
    std::array<int32_t, nearCount> near;
    std::unordered_map<int32_t, int32_t> far;
    std::vector<int32_t> ids;
};

Slots& slots() {
    static Slots& slots = *new Slots;
    return slots;
}

bool IsNear(int32_t id) {
    return id >= firstNear && id < firstNear + nearCount;
}

}  // namespace

// The setters of records only call this when a record has to grow. If it were inlined, the compiler would no longer
// inline the setters.
[[gnu::noinline]] std::vector<int32_t>& AttributeSlots::ids() {
    return slots().ids;
}

int AttributeSlots::Find(int32_t id) {
    if (IsNear(id)) return slots().near[size_t(id - firstNear)];
    auto found = slots().far.find(id);
    return found == slots().far.end() ? -1 : found->second;
}

int AttributeSlots::Of(int32_t id) {
    if (int slot = Find(id); slot >= 0) return slot;
    ids().push_back(id);
    return (IsNear(id) ? slots().near[size_t(id - firstNear)] : slots().far[id]) = count() - 1;
}

const NetAttributeBase::Entry* NetAttributeBase::Find(int32_t id, Table table) const {
    auto slot = size_t(AttributeSlots::Find(id));
    return TablesAt(slot) & table ? &entries_[slot] : nullptr;
}

int64_t NetAttributeBase::GetLong(int32_t id) const {
    const Entry* entry = Find(id, Signed);
    return entry ? entry->number : 0;
}

uint64_t NetAttributeBase::GetULong(int32_t id) const {
    const Entry* entry = Find(id, Unsigned);
    return entry ? entry->positive : 0;
}

float NetAttributeBase::GetFloat(int32_t id) const {
    const Entry* entry = Find(id, Number);
    return entry ? entry->real : 0;
}

const std::string* NetAttributeBase::FindText(int32_t id) const {
    const Entry* entry = Find(id, Text);
    return entry ? &texts_[size_t(entry->text)] : nullptr;
}

const std::string& NetAttributeBase::GetString(int32_t id) const {
    static const std::string empty;
    const std::string* text = FindText(id);
    return text ? *text : empty;
}

std::optional<std::string> NetAttributeBase::GetStringGuard(int32_t id) const {
    const std::string* text = FindText(id);
    return text ? std::optional(*text) : std::nullopt;
}

void NetAttributeBase::StoreFloat(int slot, float value) {
    Entry& entry = At(slot, Number);
    entry.real = value;
    entry.tables &= uint8_t(~Text);
}

void NetAttributeBase::StoreText(int slot, std::string_view value) {
    bool has = TablesAt(size_t(slot)) & Text;
    Entry& entry = At(slot, Text);
    entry.tables &= uint8_t(~Number);
    if (!has) {
        entry.text = int32_t(textCount_++);
        if (textCount_ > texts_.size()) texts_.emplace_back();
    }
    texts_[size_t(entry.text)] = value;
}

// Sets a whole number. Raises a change event if the attribute was absent or had another value. If it was absent, the
// event reports the new value as the old one, too.
template <class T>
void NetAttributeBase::SetWhole(int32_t id, T value, bool postEvent, auto& changed) {
    constexpr bool isSigned = std::is_signed_v<T>;
    const Entry* before = Find(id, isSigned ? Signed : Unsigned);
    T old = !before ? value : isSigned ? T(before->number) : T(before->positive);
    int slot = AttributeSlots::Of(id);
    isSigned ? StoreSigned(slot, int64_t(value)) : StoreUnsigned(slot, uint64_t(value));
    if (postEvent && (!before || old != value)) changed.Fire(id, value, old);
}

void NetAttributeBase::SetLong(int32_t id, int64_t value, bool postEvent) {
    SetWhole(id, value, postEvent, OnLongChangeEvent);
}
void NetAttributeBase::SetInt(int32_t id, int32_t value, bool postEvent) {
    SetWhole(id, value, postEvent, OnIntChangeEvent);
}
void NetAttributeBase::SetULong(int32_t id, uint64_t value, bool postEvent) {
    SetWhole(id, value, postEvent, OnUlongChangeEvent);
}
void NetAttributeBase::SetUInt(int32_t id, uint32_t value, bool postEvent) {
    SetWhole(id, value, postEvent, OnUIntChangeEvent);
}
void NetAttributeBase::SetByte(int32_t id, uint8_t value, bool postEvent) {
    SetWhole(id, value, postEvent, OnIntChangeEvent);
}

void NetAttributeBase::SetFloat(int32_t id, float value, bool postEvent) {
    bool isNew = !Find(id, Number) && !Find(id, Text);
    float old = isNew ? value : GetFloat(id);
    StoreFloat(AttributeSlots::Of(id), value);
    if (postEvent && (isNew || old != value)) OnFloatChangeEvent.Fire(id, value, old);
}

void NetAttributeBase::SetString(int32_t id, std::string_view value, bool postEvent) {
    if (!postEvent) return StoreText(AttributeSlots::Of(id), value);
    bool isNew = !Find(id, Number) && !Find(id, Text);
    std::optional<std::string> old = isNew ? std::string(value) : GetStringGuard(id);
    std::string text(value);
    StoreText(AttributeSlots::Of(id), text);
    if (isNew || old != text) OnStringChangeEvent.Fire(id, text, old);
}

void NetAttributeBase::BatchSetInt(const std::vector<int32_t>& idsAndValues, bool sendEvent) {
    for (size_t i = 0; i + 1 < idsAndValues.size(); i += 2) SetInt(idsAndValues[i], idsAndValues[i + 1], sendEvent);
}

void NetAttributeBase::BatchSetUInt(const std::vector<uint32_t>& idsAndValues, bool sendEvent) {
    for (size_t i = 0; i + 1 < idsAndValues.size(); i += 2)
        SetUInt(int32_t(idsAndValues[i]), idsAndValues[i + 1], sendEvent);
}

void NetAttributeBase::BatchSetLong(const std::vector<int32_t>& ids, const std::vector<int64_t>& values,
                                    bool sendEvent) {
    if (ids.size() != values.size())
        throw BadArgument(
            fmt::format("the lists of attributes differ in length: {} ids for {} values", ids.size(), values.size()));
    for (size_t i = 0; i < ids.size(); ++i) SetLong(ids[i], values[i], sendEvent);
}

void NetAttributeBase::BatchSetULong(const std::vector<int32_t>& ids, const std::vector<uint64_t>& values,
                                     bool sendEvent) {
    if (ids.size() != values.size())
        throw BadArgument(
            fmt::format("the lists of attributes differ in length: {} ids for {} values", ids.size(), values.size()));
    for (size_t i = 0; i < ids.size(); ++i) SetULong(ids[i], values[i], sendEvent);
}

bool NetAttributeBase::ContainsKey(int32_t id) const {
    return Find(id, Table(Signed | Unsigned | Number | Text)) != nullptr;
}

std::vector<int32_t> NetAttributeBase::keys() const {
    std::vector<int32_t> ids;
    for (size_t slot = 0; slot < entries_.size(); ++slot)
        if (TablesAt(slot)) ids.push_back(AttributeSlots::IdAt(int(slot)));
    return ids;
}

std::map<int32_t, NetAttributeBase::Value> NetAttributeBase::GetData() const {
    std::map<int32_t, Value> data;
    for (size_t slot = 0; slot < entries_.size(); ++slot) {
        if (!TablesAt(slot)) continue;
        const Entry& entry = entries_[slot];
        Value& value = data[AttributeSlots::IdAt(int(slot))];
        if (entry.tables & Text)
            value = texts_[size_t(entry.text)];
        else if (entry.tables & Number)
            value = entry.real;
        else if (entry.tables & Unsigned)
            value = entry.positive;
        else
            value = entry.number;
    }
    return data;
}

void NetAttributeBase::CopyTo(NetAttributeBase& other) const {
    for (size_t i = 0; i < entries_.size(); ++i) {
        uint8_t taken = other.TablesAt(i);
        if (!TablesAt(i)) continue;
        int slot = int(i);
        const Entry& entry = entries_[i];
        bool clash = entry.tables & taken || (entry.tables >= Number && taken >= Number);
        if (clash) throw DuplicateKey(fmt::format("attribute {} is there already", AttributeSlots::IdAt(slot)));
        if (entry.tables & Signed) other.StoreSigned(slot, entry.number);
        if (entry.tables & Unsigned) other.StoreUnsigned(slot, entry.positive);
        if (entry.tables & Number) other.StoreFloat(slot, entry.real);
        if (entry.tables & Text) other.StoreText(slot, texts_[size_t(entry.text)]);
    }
}

void NetAttributeBase::ResetData() {
    ++life_;
    textCount_ = 0;
}

void NetAttributeBase::TakeOver(NetAttributeBase& other) {
    std::swap(entries_, other.entries_);
    std::swap(life_, other.life_);
    std::swap(texts_, other.texts_);
    std::swap(textCount_, other.textCount_);
    std::swap(_typelookup, other._typelookup);
    for (int slot = 0; slot < AttributeSlots::count(); ++slot) TellDifference(AttributeSlots::IdAt(slot), other);
}

// Raises a change event for each value of the attribute that differs from `before`. Values are compared as the numeric
// type in which the server sends them; absent ones count as 0.
void NetAttributeBase::TellDifference(int32_t id, const NetAttributeBase& before) {
    const auto type = typelookup() ? typelookup()->find(id) : AttributeTypes::const_iterator();
    const bool isLong = typelookup() && type != typelookup()->end() &&
                        (type->second == eDataType::Int64 || type->second == eDataType::UInt64);
    if (const int64_t now = GetLong(id), old = before.GetLong(id); now != old)
        isLong ? OnLongChangeEvent.Fire(id, now, old) : OnIntChangeEvent.Fire(id, int32_t(now), int32_t(old));
    if (const uint64_t now = GetULong(id), old = before.GetULong(id); now != old)
        isLong ? OnUlongChangeEvent.Fire(id, now, old) : OnUIntChangeEvent.Fire(id, uint32_t(now), uint32_t(old));
    if (const float now = GetFloat(id), old = before.GetFloat(id); now != old) OnFloatChangeEvent.Fire(id, now, old);
    if (const std::string now = GetString(id), old = before.GetString(id); now != old)
        OnStringChangeEvent.Fire(id, now, old);
}

void NetAttributeBase::OnRecycle() {
    OnIntChangeEvent.Clear();
    OnUIntChangeEvent.Clear();
    OnLongChangeEvent.Clear();
    OnUlongChangeEvent.Clear();
    OnStringChangeEvent.Clear();
    OnFloatChangeEvent.Clear();
}

}  // namespace client
