// Stores values by attribute id, in up to three tables per id: signed numbers, unsigned numbers, and texts or floats.
// The setter that is called chooses the table, and only getters of the same type find the value again.
//
//     attributes.SetInt(creature_def::P_LEVEL, 12, true);            // true: raise a change event
//     attributes.GetUInt(creature_def::P_LEVEL);                     // 0: there is no unsigned value
//
// Each id in use has one dense slot, which is the same in all stores, so that the values lie in plain arrays. Main
// thread only.
#pragma once

#include "client/Common.h"
#include "client/net/NetWorkProtocolInfo.h"
#include "engine/core/Signal.h"

namespace client {

class AttributeSlots {
public:
    static int Of(int32_t id);    // returns the slot of an id, which is assigned on first use
    static int Find(int32_t id);  // returns the slot of an id, or -1 if the id has never been used
    static int32_t IdAt(int slot) { return ids()[size_t(slot)]; }
    static int count() { return int(ids().size()); }

private:
    static std::vector<int32_t>& ids();
};

class NetAttributeBase {
public:
    using Value = std::variant<int64_t, uint64_t, std::string, float>;

    NetAttributeBase() = default;
    virtual ~NetAttributeBase() = default;
    NetAttributeBase(const NetAttributeBase&) = delete;

    // Parameters: id, new value, old value. For a new attribute, both values are the new one.
    Signal<void(int32_t, int32_t, int32_t)> OnIntChangeEvent;
    Signal<void(int32_t, uint32_t, uint32_t)> OnUIntChangeEvent;
    Signal<void(int32_t, int64_t, int64_t)> OnLongChangeEvent;
    Signal<void(int32_t, uint64_t, uint64_t)> OnUlongChangeEvent;
    Signal<void(int32_t, std::string, std::optional<std::string>)> OnStringChangeEvent;
    Signal<void(int32_t, float, float)> OnFloatChangeEvent;

    void SetInt(int32_t id, int32_t value, bool postEvent = false);
    void SetUInt(int32_t id, uint32_t value, bool postEvent = false);
    void SetLong(int32_t id, int64_t value, bool postEvent = false);
    void SetULong(int32_t id, uint64_t value, bool postEvent = false);
    // The value is stored as unsigned, but raises OnIntChangeEvent.
    void SetByte(int32_t id, uint8_t value, bool postEvent = false);
    void SetString(int32_t id, std::string_view value, bool postEvent = false);
    void SetFloat(int32_t id, float value, bool postEvent = false);

    // Return the value of an attribute, or 0 or an empty text if it is absent.
    int32_t GetInt(int32_t id) const { return int32_t(GetLong(id)); }
    uint32_t GetUInt(int32_t id) const { return uint32_t(GetULong(id)); }
    int64_t GetLong(int32_t id) const;
    uint64_t GetULong(int32_t id) const;
    uint8_t GetByte(int32_t id) const { return uint8_t(GetULong(id)); }
    float GetFloat(int32_t id) const;
    const std::string& GetString(int32_t id) const;
    // Older names of the functions above. Only GetStringGuard differs: it distinguishes an absent text from an empty
    // one.
    int32_t GetIntGuard(int32_t id) const { return GetInt(id); }
    uint32_t GetUIntGuard(int32_t id) const { return GetUInt(id); }
    int64_t GetLongGuard(int32_t id) const { return GetLong(id); }
    uint64_t GetULongGuard(int32_t id) const { return GetULong(id); }
    std::optional<std::string> GetStringGuard(int32_t id) const;

    void BatchSetInt(const std::vector<int32_t>& idsAndValues, bool sendEvent = false);
    void BatchSetUInt(const std::vector<uint32_t>& idsAndValues, bool sendEvent = false);
    void BatchSetLong(const std::vector<int32_t>& ids, const std::vector<int64_t>& values, bool sendEvent = false);
    void BatchSetULong(const std::vector<int32_t>& ids, const std::vector<uint64_t>& values, bool sendEvent = false);

    bool ContainsKey(int32_t id) const;
    std::vector<int32_t> keys() const;  // all ids that were set since the last reset
    // All values by id. If an id has several, the text or float takes precedence, then the unsigned value.
    std::map<int32_t, Value> GetData() const;
    // Copies all values to `other`. Throws DuplicateKey if `other` already has a value for the same id and type.
    void CopyTo(NetAttributeBase& other) const;
    void ResetData();
    // Replaces all values by those of `other`, which receives the old ones. Listeners are notified of each difference
    // after all values are in place.
    void TakeOver(NetAttributeBase& other);
    // Called before the record returns to its pool.
    virtual void OnRecycle();

    // The types in which the server sends changed values.
    const AttributeTypes* typelookup() const { return _typelookup; }
    void SetTypelookup(const AttributeTypes* types) { _typelookup = types; }

    BOOST_DESCRIBE_CLASS(NetAttributeBase, (),
                         (SetInt, SetUInt, SetLong, SetULong, SetByte, SetString, SetFloat, GetInt, GetUInt, GetLong,
                          GetULong, GetByte, GetFloat, GetString, GetIntGuard, GetUIntGuard, GetLongGuard,
                          GetULongGuard, GetStringGuard, BatchSetInt, BatchSetUInt, BatchSetLong, BatchSetULong,
                          ContainsKey, ResetData),
                         (), ())

    // Set the value of a slot without raising an event, for decoders that already know the slot.
    void StoreSigned(int slot, int64_t value) { At(slot, Signed).number = value; }
    void StoreUnsigned(int slot, uint64_t value) { At(slot, Unsigned).positive = value; }
    void StoreFloat(int slot, float value);
    void StoreText(int slot, std::string_view value);

private:
    enum Table : uint8_t { Signed = 1, Unsigned = 2, Number = 4, Text = 8 };
    struct Entry {
        int64_t number = 0;
        uint64_t positive = 0;
        float real = 0;
        int32_t text = 0;    // index in texts_
        uint32_t life = 0;   // the store's `life_` when the value was set; entries with an older one count as absent
        uint8_t tables = 0;  // which of the values above are set: a combination of `Table`
    };

    Entry& At(int slot, Table table) {
        if (size_t(slot) >= entries_.size()) entries_.resize(size_t(AttributeSlots::count()));
        Entry& entry = entries_[size_t(slot)];
        entry.tables = uint8_t(entry.life == life_ ? entry.tables | table : table);
        entry.life = life_;
        return entry;
    }
    // The tables in which a slot has a current value.
    uint8_t TablesAt(size_t slot) const {
        return slot < entries_.size() && entries_[slot].life == life_ ? entries_[slot].tables : 0;
    }
    const Entry* Find(int32_t id, Table table) const;
    template <class T>
    void SetWhole(int32_t id, T value, bool postEvent, auto& changed);
    const std::string* FindText(int32_t id) const;
    void TellDifference(int32_t id, const NetAttributeBase& before);

    std::vector<Entry> entries_;  // indexed by slot
    uint32_t life_ = 1;
    // a deque, so that growing it doesn't invalidate the texts that callers are reading
    std::deque<std::string> texts_;
    size_t textCount_ = 0;
    const AttributeTypes* _typelookup = nullptr;
};

}  // namespace client
