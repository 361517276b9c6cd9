// Assets: shared data that has no place in a scene, such as textures, meshes, materials and templates.
//
//     Strong<Material> material = MakeAsset<Material>(shader);   // lives as long as somebody holds it strongly
//     Ref<Material> glance = material.get();                     // doesn't keep it alive
//
// A bundle holds the assets it loaded. Unloading the bundle with its assets, or DestroyImmediate, destroys an asset at
// once: every Ref and Strong to it then tests as null, though the memory is freed only with the last Strong. Main
// thread only.
#pragma once

#include "engine/core/Errors.h"
#include "engine/core/Object.h"

namespace engine {

class Asset : public Object {
public:
    int strongCount() const { return strong_; }

    BOOST_DESCRIBE_CLASS(Asset, (), (), (), ())

private:
    template <class T>
    friend class Strong;
    int strong_ = 0;
};

template <class T>
class Strong {
public:
    Strong() = default;
    Strong(std::nullptr_t) {}
    Strong(T* asset) : asset_(asset) { Hold(); }
    Strong(const Strong& other) : asset_(other.asset_) { Hold(); }
    Strong(Strong&& other) noexcept : asset_(std::exchange(other.asset_, nullptr)) {}
    template <class U>
        requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>)
    Strong(const Strong<U>& other) : asset_(other.held()) {
        Hold();
    }
    Strong& operator=(Strong other) noexcept {
        std::swap(asset_, other.asset_);
        return *this;
    }
    ~Strong() {
        if (asset_ && --static_cast<Asset*>(asset_)->strong_ == 0) delete asset_;
    }

    // Returns the asset; null if the Strong is empty, or if the asset was destroyed or unloaded.
    T* get() const { return asset_ && static_cast<const Asset*>(asset_)->alive() ? asset_ : nullptr; }
    T* operator->() const { return &**this; }
    T& operator*() const {
        T* asset = get();
        if (!asset) ObjectSlots::ThrowMissing(asset_ != nullptr, typeid(T));
        return *asset;
    }
    explicit operator bool() const { return get() != nullptr; }
    // Returns the pointer even if the asset was destroyed.
    T* held() const { return asset_; }

    friend bool operator==(const Strong& a, const Strong& b) { return a.asset_ == b.asset_; }
    friend bool operator==(const Strong& a, std::nullptr_t) { return !a; }

private:
    void Hold() {
        if (asset_) ++static_cast<Asset*>(asset_)->strong_;
    }
    T* asset_ = nullptr;
};

template <class T, class... A>
Strong<T> MakeAsset(A&&... arguments) {
    return Strong<T>(new T(std::forward<A>(arguments)...));
}

// Keeps an asset as long as the program runs, and returns it. For the few that are always needed, such as the built-in
// shaders.
template <class T>
T& KeepForever(const Strong<T>& asset) {
    static auto* kept = new std::vector<Strong<T>>;
    kept->push_back(asset);
    return *asset;
}

}  // namespace engine
