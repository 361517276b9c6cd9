// Small containers and records that several modules share.
#pragma once

#include "client/Common.h"
#include "engine/core/Lists.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/SceneObject.h"

namespace client {

// A map that assets and templates write as {"name": value, ...}. For file formats without maps, it is stored as two
// lists: call OnBeforeSerialize before saving them and OnAfterDeserialize after loading them.
template <class K, class V>
class SerializedDictionary : public OrderedMap<K, V> {
public:
    std::vector<K> keyData;
    std::vector<V> valueData;

    void OnBeforeSerialize() {
        keyData.clear();
        valueData.clear();
        for (auto& [key, value] : *this) {
            keyData.push_back(key);
            valueData.push_back(value);
        }
    }
    // Fills the map from the two lists. If a key occurs twice, the last value is kept.
    void OnAfterDeserialize() {
        this->Clear();
        for (size_t i = 0; i < keyData.size(); ++i)
            (*this)[keyData[i]] = engine::At(valueData, static_cast<ptrdiff_t>(i));
    }
};

// A list whose elements are looked up by their text member `id`. T is any pointer type.
template <class T>
class IDObjectDictionary : public std::vector<T> {
public:
    bool TryGetItem(std::string_view key, T& value) const { return (value = GetItem(key)) != nullptr; }
    T GetItem(std::string_view key) const {
        auto found = Find(*this, key);
        return found == this->end() ? T() : *found;
    }
    bool ContainsKey(std::string_view key) const { return Find(*this, key) != this->end(); }
    T RemoveKey(std::string_view key) {
        auto found = Find(*this, key);
        if (found == this->end()) return T();
        T removed = std::move(*found);
        this->erase(found);
        return removed;
    }
    bool AddItem(T o) { return !ContainsKey(o->id) && (this->push_back(std::move(o)), true); }

private:
    static auto Find(auto& list, std::string_view key) {
        return std::find_if(list.begin(), list.end(), [&](const T& item) { return item->id == key; });
    }
};

// Caches a component lookup, including a failed one. Call OnRecycle to look again.
template <class T>
class TryGetComponentCache {
public:
    void OnCreate(SceneObject* owner) { m_Owner = owner; }
    void OnRecycle() { *this = {}; }

    bool TryGetComponent(T*& outCachedComponent) {
        if (m_HasCachedComponent == LazyBoolean::uninitialized) Keep(m_Owner->template GetComponent<T>());
        outCachedComponent = m_CachedComponent.get();
        return m_HasCachedComponent == LazyBoolean::isTrue;
    }
    // Returns the component, and adds it if it is missing. But if TryGetComponent has found none before, returns null
    // until OnRecycle is called.
    T* GetOrAddComponent() {
        if (m_HasCachedComponent == LazyBoolean::uninitialized) Keep(&m_Owner->template GetOrAddComponent<T>());
        return m_CachedComponent.get();
    }

private:
    enum class LazyBoolean : uint8_t { uninitialized = 0, isTrue = 1, isFalse = 2 };
    void Keep(T* component) {
        m_CachedComponent = component;
        m_HasCachedComponent = component ? LazyBoolean::isTrue : LazyBoolean::isFalse;
    }

    LazyBoolean m_HasCachedComponent = LazyBoolean::uninitialized;
    Ref<T> m_CachedComponent;
    Ref<SceneObject> m_Owner;
};

// Searches a list by a predicate that also receives the object to compare with.
template <class T>
class PredicateCallbackObject {
public:
    virtual ~PredicateCallbackObject() = default;
    // Returns the index of the first element that matches, or -1.
    int FindIndex(const std::vector<T>& list, T compareObject) {
        m_PredicateObject = std::move(compareObject);
        auto found = std::find_if(list.begin(), list.end(), [this](const T& item) { return Predicate_Impl(item); });
        m_PredicateObject = T();
        return found == list.end() ? -1 : static_cast<int>(found - list.begin());
    }

protected:
    virtual bool Predicate_Impl(const T& input) = 0;
    T m_PredicateObject{};
};

// Names a sound to load.
struct AssetData {
    std::string assetBundleName, assetName;
    int soundGroupID = 0, priority = 0;
    bool downloadFromLogicPacked = false, playWhenDownloaded = false;
};
BOOST_DESCRIBE_STRUCT(AssetData, (),
                      (assetBundleName, assetName, soundGroupID, priority, downloadFromLogicPacked, playWhenDownloaded))

struct NamedObject {
    std::string _ldikey;
};
BOOST_DESCRIBE_STRUCT(NamedObject, (), (_ldikey))

}  // namespace client
