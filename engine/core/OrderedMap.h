// A map that keeps the order in which its keys were added, and that may change during an iteration:
//
//     for (auto& [name, pool] : pools)
//         if (pool.Tick()) pools.Remove(name);      // `name` and `pool` stay valid until the iteration ends
//
// Entries added during an iteration are first visited by the next one; removed ones are skipped. Values never move in
// memory.
#pragma once

#include "engine/core/Errors.h"

namespace engine {

template <class K, class V>
class OrderedMap {
    struct Node {
        std::pair<const K, V> entry;
        size_t place;
    };
    // Lets texts be found by a std::string_view, without making a std::string first.
    using Probe = std::conditional_t<std::is_same_v<K, std::string>, std::string_view, K>;
    struct Hash {
        using is_transparent = void;
        size_t operator()(const Probe& key) const { return std::hash<Probe>()(key); }
        size_t operator()(const Node* node) const { return std::hash<Probe>()(node->entry.first); }
    };
    struct Equal {
        using is_transparent = void;
        static const K& Key(const Node* node) { return node->entry.first; }
        static const Probe& Key(const Probe& key) { return key; }
        bool operator()(const auto& a, const auto& b) const { return Key(a) == Key(b); }
    };

    template <class Map, class Entry>
    class Walk {
    public:
        explicit Walk(Map& map) : map_(&map), end_(map.order_.size()) {
            ++map.walks_;
            Skip();
        }
        Walk(const Walk& other) : map_(other.map_), place_(other.place_), end_(other.end_) { ++map_->walks_; }
        Walk& operator=(const Walk&) = delete;
        ~Walk() {
            if (--map_->walks_ == 0) map_->Tidy();
        }

        Entry& operator*() const { return map_->order_[place_]->entry; }
        Entry* operator->() const { return &**this; }
        Walk& operator++() { return ++place_, Skip(), *this; }
        bool operator==(std::default_sentinel_t) const { return place_ >= end_; }

    private:
        void Skip() {
            while (place_ < end_ && !map_->order_[place_]) ++place_;
        }
        Map* map_;
        size_t place_ = 0, end_;
    };

public:
    using key_type = K;
    using mapped_type = V;
    using value_type = std::pair<const K, V>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<value_type> entries) {
        for (auto& [key, value] : entries) Add(key, value);
    }
    OrderedMap(const OrderedMap& other) {
        for (auto& [key, value] : other) Add(key, value);
    }
    OrderedMap(OrderedMap&& other) noexcept { Swap(other); }
    OrderedMap& operator=(OrderedMap other) {
        if (walks_ == 0) return Swap(other), *this;
        Clear();
        for (auto& [key, value] : other) Append(key, std::move(value));
        return *this;
    }

    size_t size() const { return found_.size(); }
    bool empty() const { return found_.empty(); }
    auto begin() { return Walk<OrderedMap, value_type>(*this); }
    auto begin() const { return Walk<const OrderedMap, const value_type>(*this); }
    std::default_sentinel_t end() const { return {}; }

    bool Contains(const Probe& key) const { return found_.contains(key); }
    // Returns the key's value, or null if the key is missing.
    V* Find(const Probe& key) {
        auto at = found_.find(key);
        return at == found_.end() ? nullptr : &(*at)->entry.second;
    }
    const V* Find(const Probe& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
    // Returns the key's value. Throws KeyNotFound if the key is missing.
    V& At(const Probe& key) {
        if (V* value = Find(key)) return *value;
        throw KeyNotFound("no entry for " + Name(key));
    }
    const V& At(const Probe& key) const { return const_cast<OrderedMap*>(this)->At(key); }
    // Returns the key's value, and adds a default value first if the key is missing.
    V& operator[](const Probe& key) {
        V* value = Find(key);
        return value ? *value : Append(K(key), V());
    }

    // Adds an entry. Throws DuplicateKey if the key exists already.
    V& Add(K key, V value) {
        if (Contains(key)) throw DuplicateKey("there is an entry already for " + Name(key));
        return Append(std::move(key), std::move(value));
    }
    // Adds an entry. Returns false and changes nothing if the key exists already.
    bool TryAdd(K key, V value) { return !Contains(key) && (Append(std::move(key), std::move(value)), true); }

    bool Remove(const Probe& key) {
        auto at = found_.find(key);
        if (at == found_.end()) return false;
        size_t place = (*at)->place;
        found_.erase(at);
        Bury(place);
        if (walks_ == 0) Tidy();
        return true;
    }

    void Clear() {
        found_.clear();
        for (size_t place = 0; place < order_.size(); ++place) Bury(place);
        if (walks_ == 0) Tidy();
    }

    bool operator==(const OrderedMap& other) const {
        if (size() != other.size()) return false;
        for (auto a = begin(), b = other.begin(); a != end(); ++a, ++b)
            if (a->first != b->first || !(a->second == b->second)) return false;
        return true;
    }

private:
    V& Append(K key, V value) {
        order_.push_back(std::make_unique<Node>(Node{{std::move(key), std::move(value)}, order_.size()}));
        found_.insert(order_.back().get());
        return order_.back()->entry.second;
    }

    // Keeps a removed entry alive until no iteration can refer to it any more.
    void Bury(size_t place) {
        if (order_[place]) {
            buried_.push_back(std::move(order_[place]));
            ++gaps_;
        }
    }

    void Tidy() const {
        if (gaps_ > order_.size() / 2) {
            std::erase(order_, nullptr);
            for (size_t place = 0; place < order_.size(); ++place) order_[place]->place = place;
            gaps_ = 0;
        }
        auto buried = std::move(buried_);  // the destructor of a value may call this map again
        buried_.clear();
    }

    void Swap(OrderedMap& other) noexcept {
        order_.swap(other.order_);
        found_.swap(other.found_);
        buried_.swap(other.buried_);
        std::swap(gaps_, other.gaps_);
    }

    static std::string Name(const Probe& key) {
        if constexpr (fmt::is_formattable<Probe>::value)
            return fmt::format("\"{}\"", key);
        else
            return "this key";
    }

    mutable std::vector<std::unique_ptr<Node>> order_, buried_;  // removed entries leave a gap while an iteration runs
    std::unordered_set<Node*, Hash, Equal> found_;
    mutable size_t gaps_ = 0;
    mutable int walks_ = 0;
};

}  // namespace engine
