// The records of a table: found by key through a hash lookup, iterated in insertion order, and never moved in memory.
//
//     RecordStore<int, petaiconfig> pets;
//     for (petaiconfig& pet : pets) ...
//     if (petaiconfig* pet = pets.Find(12)) ...
//
// Records that are added during an iteration are visited, too. `Clear` removes the records, but pointers to them stay
// valid.
#pragma once

#include "client/Common.h"

namespace client {

template <class K, class V>
class RecordStore {
    using Key = std::conditional_t<std::is_same_v<K, std::string>, std::string_view, K>;
    // A hash slot: the record's number, counted from 1, or 0 if it is free. The tag is an int key itself, or some bits
    // of another key's hash.
    struct Place {
        uint32_t number, tag;
    };

public:
    class Walk {
    public:
        Walk(const RecordStore* store, size_t at) : store_(store), at_(at) {}
        V& operator*() const { return *store_->records_[at_]; }
        Walk& operator++() { return ++at_, *this; }
        bool operator==(std::default_sentinel_t) const { return at_ >= store_->records_.size(); }

    private:
        const RecordStore* store_;
        size_t at_;
    };

    size_t size() const { return records_.size(); }
    bool empty() const { return records_.empty(); }
    Walk begin() const { return {this, 0}; }
    std::default_sentinel_t end() const { return {}; }

    V* Find(Key key) const {
        if (places_.empty()) return nullptr;
        uint32_t number = places_[PlaceOf(key)].number;
        return number ? records_[number - 1] : nullptr;
    }

    // Reserves memory for this number of records in one block.
    void Reserve(size_t count) {
        if (count == 0) return;
        NewBlock(count);
        records_.reserve(records_.size() + count);
        Spread(records_.size() + count);
    }

    // Lets `fill` set up a new record and its key. If the key is taken, drops the record and returns false.
    template <class Fill>
    bool Add(Fill fill) {
        if (blocks_.empty() || blocks_.back().size() == blocks_.back().capacity()) NewBlock(16 + records_.size() / 2);
        V& record = blocks_.back().emplace_back();
        try {
            fill(record);
        } catch (...) {
            Drop(record);
            throw;
        }
        if ((records_.size() + 1) * 3 > places_.size() * 2) Spread(records_.size() * 2 + 8);
        Place& place = places_[PlaceOf(record.id)];
        if (place.number) {
            Drop(record);
            return false;
        }
        records_.push_back(&record);
        place = {static_cast<uint32_t>(records_.size()), TagOf(record.id)};
        return true;
    }

    void Clear() { TakeOut(); }

    // The records that `TakeOut` has removed. They can be put back, in place of those that were added meanwhile.
    struct Reach {
        std::vector<V*> records;
        std::vector<Place> places;
    };
    Reach TakeOut() { return {std::exchange(records_, {}), std::exchange(places_, {})}; }
    void PutBack(Reach reach) {
        records_ = std::move(reach.records);
        places_ = std::move(reach.places);
    }
    // Puts a removed record back. It replaces the record with the same key, if there is one; otherwise it becomes the
    // last one.
    void PutBack(V& record) {
        Spread(records_.size() + 1);
        Place& place = places_[PlaceOf(record.id)];
        if (place.number) return void(records_[place.number - 1] = &record);
        records_.push_back(&record);
        place = {static_cast<uint32_t>(records_.size()), TagOf(record.id)};
    }

private:
    // Frees the record if it is the last one of its block. If more were added while it was filled, its memory stays
    // unused.
    void Drop(V& record) {
        std::vector<V>& last = blocks_.back();
        if (!last.empty() && &record == &last.back()) last.pop_back();
    }
    void NewBlock(size_t count) {
        blocks_.emplace_back();
        blocks_.back().reserve(count);
    }

    static constexpr bool tagIsKey = std::is_integral_v<K> && sizeof(K) == 4;
    static uint32_t TagOf(Key key) {
        if constexpr (tagIsKey)
            return static_cast<uint32_t>(key);
        else
            return static_cast<uint32_t>(std::hash<Key>()(key));
    }

    // Returns the index of the key's slot, or of the free slot where the key belongs.
    size_t PlaceOf(Key key) const {
        size_t mask = places_.size() - 1;
        uint32_t tag = TagOf(key);
        size_t at = (tag * 0x9E3779B97F4A7C15u >> 32) & mask;
        while (places_[at].number && !IsAt(places_[at], key, tag)) at = (at + 1) & mask;
        return at;
    }
    bool IsAt(const Place& place, Key key, uint32_t tag) const {
        return place.tag == tag && (tagIsKey || records_[place.number - 1]->id == key);
    }

    // Rehashes with slots for `count` records, at most two thirds of them taken.
    void Spread(size_t count) {
        size_t size = 16;
        while (size * 2 < count * 3) size *= 2;
        if (size <= places_.size()) return;
        places_.assign(size, {});
        for (size_t i = 0; i < records_.size(); ++i)
            places_[PlaceOf(records_[i]->id)] = {static_cast<uint32_t>(i + 1), TagOf(records_[i]->id)};
    }

    std::vector<std::vector<V>> blocks_;  // never grow beyond their reserved capacity, so that records don't move
    std::vector<V*> records_;
    std::vector<Place> places_;
};

}  // namespace client
