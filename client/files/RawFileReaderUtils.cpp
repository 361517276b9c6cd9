#include "client/files/RawFileReaderUtils.h"

#include "engine/core/Transform.h"
#include "engine/math/Scalar.h"

namespace client {
namespace {

template <class T>
SharedList<T> Block(RawFile& file, uint32_t count) {
    return SharedList<T>(count, [&](T* items) { file.reader().ReadArray(std::span<T>(items, count)); });
}

// Returns a list with this number as its only entry. All records with such a list share it.
const SharedList<int32_t>& Single(int32_t value) {
    static std::unordered_map<int32_t, SharedList<int32_t>> lists;
    SharedList<int32_t>& list = lists[value];
    if (!list) list = {value};
    return list;
}

}  // namespace

Vec2 RawFileReaderUtils::ReadVector2(RawFile& file) {
    std::array<float, 2> v;
    file.reader().ReadArray(std::span<float>(v));
    return {v[0], v[1]};
}

Vec3 RawFileReaderUtils::ReadVector3(RawFile& file) {
    std::array<float, 3> v;
    file.reader().ReadArray(std::span<float>(v));
    return {v[0], v[1], v[2]};
}

Vec4 RawFileReaderUtils::ReadVector4(RawFile& file) {
    std::array<float, 4> v;
    file.reader().ReadArray(std::span<float>(v));
    return {v[0], v[1], v[2], v[3]};
}

Quat RawFileReaderUtils::ReadQuaternion(RawFile& file) {
    return Quat::Euler(ReadVector3(file));
}

void RawFileReaderUtils::ReadTransform(RawFile& file, Transform& trans) {
    trans.SetLocalPosition(ReadVector3(file));
    trans.SetLocalRotation(ReadQuaternion(file));
    trans.SetLocalScale(ReadVector3(file));
}

SharedList<int32_t> RawFileReaderUtils::List_intRead(RawFile& file) {
    static const SharedList<int32_t> pairs[] = {{0, 0}, {0, 1}, {1, 0}, {1, 1}};
    uint32_t count = file.reader().ReadCount(4);
    if (count == 1) return Single(file.ReadInt());
    if (count != 2) return Block<int32_t>(file, count);
    int32_t a = file.ReadInt(), b = file.ReadInt();
    if ((a | b | 1) == 1) return pairs[a * 2 + b];
    return {a, b};
}

SharedList<float> RawFileReaderUtils::List_floatRead(RawFile& file) {
    static const SharedList<float> zero = {0}, one = {1}, zeros = {0, 0, 0}, ones = {1, 1, 1};
    uint32_t count = file.reader().ReadCount(4);
    if (count != 1 && count != 3) return Block<float>(file, count);
    std::array<float, 3> values;
    std::span<float> read(values.data(), count);
    file.reader().ReadArray(read);
    auto allNear = [&](float to) {
        return std::all_of(read.begin(), read.end(), [=](float v) { return NearlyEqual(v, to); });
    };
    if (allNear(0)) return count == 1 ? zero : zeros;
    if (allNear(1)) return count == 1 ? one : ones;
    return SharedList<float>(count, [&](float* items) { std::copy(read.begin(), read.end(), items); });
}

SharedList<bool> RawFileReaderUtils::List_boolRead(RawFile& file) {
    uint32_t count = file.reader().ReadCount(1);
    ByteView bytes = file.reader().ReadBytes(count);
    return SharedList<bool>(count, [&](bool* items) {
        std::transform(bytes.begin(), bytes.end(), items, [](uint8_t byte) { return byte != 0; });
    });
}

}  // namespace client
