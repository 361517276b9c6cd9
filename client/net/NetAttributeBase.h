// Values by attribute id, in up to three tables per id: signed numbers, unsigned numbers, and texts or floats. Which
// one an attribute lives in follows from the operation that wrote it, and only that kind of operation finds it again.
//
//     attributes.SetInt(creature_def::P_LEVEL, 12, true);            // true: tell listeners of a change
//     attributes.GetUInt(creature_def::P_LEVEL);                     // 0: nothing among the unsigned ones
//
// Every id that anybody uses has one dense place, the same in all stores, so values lie in plain arrays. Main thread.
#pragma once

#include "client/Common.h"
#include "client/net/NetWorkProtocolInfo.h"
#include "engine/core/Signal.h"

namespace client {

class AttributeSlots {
public:
    static int Of(int32_t id);    // given on first use
    static int Find(int32_t id);  // -1 when nobody has used the id yet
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

    // (id, new, old); for a new attribute both are the new one.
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
    void SetByte(int32_t id, uint8_t value, bool postEvent = false);  // among the unsigned ones, told as an int
    void SetString(int32_t id, std::string_view value, bool postEvent = false);
    void SetFloat(int32_t id, float value, bool postEvent = false);

    // 0 or an empty text when absent.
    int32_t GetInt(int32_t id) const { return int32_t(GetLong(id)); }
    uint32_t GetUInt(int32_t id) const { return uint32_t(GetULong(id)); }
    int64_t GetLong(int32_t id) const;
    uint64_t GetULong(int32_t id) const;
    uint8_t GetByte(int32_t id) const { return uint8_t(GetULong(id)); }
    float GetFloat(int32_t id) const;
    const std::string& GetString(int32_t id) const;
    // The same; only a text's guard tells absent from empty.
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
    std::vector<int32_t> keys() const;  // every id set since the last reset
    // All values by id. Of several under one id, the text or float wins, then the unsigned one.
    std::map<int32_t, Value> GetData() const;
    // Throws DuplicateKey when `other` already has a value in the same table.
    void CopyTo(NetAttributeBase& other) const;
    void ResetData();
    // What the other has, in place of its own. Listeners hear of each difference once all is there; the other one has
    // the old values.
    void TakeOver(NetAttributeBase& other);
    // Before the record goes back to its pool.
    virtual void OnRecycle();

    // The types in which the server sends changes.
    const AttributeTypes* typelookup() const { return _typelookup; }
    void SetTypelookup(const AttributeTypes* types) { _typelookup = types; }

    BOOST_DESCRIBE_CLASS(NetAttributeBase, (),
                         (SetInt, SetUInt, SetLong, SetULong, SetByte, SetString, SetFloat, GetInt, GetUInt, GetLong,
                          GetULong, GetByte, GetFloat, GetString, GetIntGuard, GetUIntGuard, GetLongGuard,
                          GetULongGuard, GetStringGuard, BatchSetInt, BatchSetUInt, BatchSetLong, BatchSetULong,
                          ContainsKey, ResetData),
                         (), ())

    // For decoders that know the place already; no events.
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
        int32_t text = 0;    // place in texts_
        uint32_t life = 0;   // the store's `life_` in which it was set; what is older counts as absent
        uint8_t tables = 0;  // where it has values
    };

    Entry& At(int slot, Table table) {
        if (size_t(slot) >= entries_.size()) entries_.resize(size_t(AttributeSlots::count()));
        Entry& entry = entries_[size_t(slot)];
        entry.tables = uint8_t(entry.life == life_ ? entry.tables | table : table);
        entry.life = life_;
        return entry;
    }
    // The tables in which a slot has values now.
    uint8_t TablesAt(size_t slot) const {
        return slot < entries_.size() && entries_[slot].life == life_ ? entries_[slot].tables : 0;
    }
    const Entry* Find(int32_t id, Table table) const;
    template <class T>
    void SetWhole(int32_t id, T value, bool postEvent, auto& changed);
    const std::string* FindText(int32_t id) const;
    void TellDifference(int32_t id, const NetAttributeBase& before);

    std::vector<Entry> entries_;  // by slot
    uint32_t life_ = 1;
    std::deque<std::string> texts_;  // growing, it leaves alone the texts that callers read
    size_t textCount_ = 0;
    const AttributeTypes* _typelookup = nullptr;
};

}  // namespace client
