// A pool for objects that own buffers. The objects are sorted into classes by buffer size, so that a request gets an
// object of about the right size.
//
//     MemoryObjectPoolManager<NetPacket> pool(256, 5, 64);   // classes for at least 1024, 768, 512, 256 and 0 bytes
//     pool.Push(std::move(packet));
//     std::unique_ptr<NetPacket> packet = pool.Pop(300);      // null if the pool is empty
//
// Not thread-safe: threads that share a pool must lock it around every call.
#pragma once

#include "client/Common.h"

namespace client {

template <class T>  // T needs `int ByteLength() const`
class MemoryObjectPoolManager {
public:
    MemoryObjectPoolManager(int thrusholdInByte, int poolCount, int poolCapacity) : classes_(size_t(poolCount)) {
        for (int i = 0; i < poolCount; ++i) {
            classes_[size_t(i)].threshold = thrusholdInByte * (poolCount - 1 - i);
            classes_[size_t(i)].free.reserve(size_t(poolCapacity));
        }
    }

    int byteLength() const { return byteLength_; }
    int objectCount() const {
        size_t count = 0;
        for (const Class& each : classes_) count += each.free.size();
        return int(count);
    }

    void Push(std::unique_ptr<T> object) {
        int size = object->ByteLength();
        for (Class& each : classes_) {
            if (size < each.threshold) continue;
            each.byteLength += size;
            byteLength_ += size;
            each.free.push_back(std::move(object));
            return;
        }
    }

    // Takes an object from the pool. Size 0 returns one of the smallest class available. Other sizes prefer an object
    // of their own class or the next smaller one; only if there is none, a larger one is returned.
    std::unique_ptr<T> Pop(int size) {
        Class* found = nullptr;
        for (Class& each : classes_) {
            if (each.free.empty()) continue;
            found = &each;
            if (size != 0 && each.threshold <= size) break;
        }
        if (!found) return nullptr;
        std::unique_ptr<T> object = std::move(found->free.back());
        found->free.pop_back();
        found->byteLength -= object->ByteLength();
        byteLength_ -= object->ByteLength();
        return object;
    }

    std::string PrintPool() const {
        std::string report = "内存池块:\n";
        for (size_t i = 0; i < classes_.size(); ++i)
            report += fmt::format("\tindex={} above={} count={} dataSize={}\n", i, classes_[i].threshold,
                                  classes_[i].free.size(), ByteToString(classes_[i].byteLength));
        return report + "Total data size : " + ByteToString(byteLength_) + "\n";
    }

    static std::string ByteToString(int count) { return fmt::format("{} ({:.1f}kb)", count, count / 1024.0); }

private:
    struct Class {
        int threshold = 0, byteLength = 0;
        std::vector<std::unique_ptr<T>> free;
    };

    std::vector<Class> classes_;  // largest threshold first
    int byteLength_ = 0;
};

}  // namespace client
