#include "client/scene/ground/SEAreaRegionData.h"

#include "engine/core/Log.h"
#include "engine/math/Numbers.h"

namespace client {

SEAreaRegionData::SEAreaRegionData(int sceneID, std::string sceneName, int width, int height)
    : sceneID(sceneID),
      sceneName(std::move(sceneName)),
      sceneWidth(width),
      sceneHeight(height),
      regionIdxs(size_t(width) * size_t(height)) {}

// ---- reading and writing the file

void SEAreaRegionData::Read(RawFile& file) {
    file.ReadInt();  // the version; there is only one so far
    sceneID = file.ReadInt();
    sceneName = file.ReadString();
    sceneWidth = file.ReadInt();
    sceneHeight = file.ReadInt();
    const int64_t cells = int64_t(sceneWidth) * sceneHeight;
    if (sceneWidth < 0 || sceneHeight < 0 || uint64_t(cells) > file.reader().left() / sizeof(int32_t))
        throw FormatError(fmt::format("{}: {} bytes can't hold {} by {} regions", file.reader().name(),
                                      file.reader().left(), sceneWidth, sceneHeight));
    regionIdxs.resize(size_t(cells));
    file.reader().ReadArray(std::span(regionIdxs));
}

SEAreaRegionData SEAreaRegionData::LoadFromBytes(Bytes bytes, const std::string& name) {
    RawFile file;
    file.ReadFromBytes(std::move(bytes), name);
    SEAreaRegionData data;
    data.Read(file);
    return data;
}

SEAreaRegionData SEAreaRegionData::LoadFromFile(const std::string& fullpath) {
    RawFile file;
    SEAreaRegionData data;
    if (file.ReadFileOnly(fullpath))
        data.Read(file);
    else
        LogError("unable to load {}", fullpath);
    return data;
}

void SEAreaRegionData::SaveToFile(const std::string& fullpath) const {
    RawFile file;
    file.StartWrite(4096);
    file.WriteInt(FileVersion);
    file.WriteInt(sceneID);
    file.WriteString(sceneName);
    file.WriteInt(sceneWidth);
    file.WriteInt(sceneHeight);
    for (int region : regionIdxs) file.WriteInt(region);
    for (int i = 0; i < 4; ++i) file.WriteString("");
    for (int i = 0; i < 3; ++i) file.WriteInt(0);
    file.EndWrite(fullpath);
    LogInfo("SEAreaRegionData Saved to {}", fullpath);
}

// ---- which cells a polygon covers

SEAreaRegionData::Box::Box(const std::vector<Vec2>& points, int width, int height)
    : left(width), bottom(height), right(0), top(0) {
    for (Vec2 point : points) {
        const int x = ToInt(point.x), y = ToInt(point.y);
        left = std::min(left, x);
        bottom = std::min(bottom, y);
        right = std::max(right, x);
        top = std::max(top, y);
    }
    left = std::max(left, 0);
    bottom = std::max(bottom, 0);
    right = std::min(right, width - 1);
    top = std::min(top, height - 1);
}

bool SEAreaRegionData::Fill(const std::vector<Vec2>& points, int idx) {
    if (points.size() < 3) return false;
    Box(points, sceneWidth, sceneHeight).ForEach([&](int x, int y) {
        if (IsPointInPolygon(points, {float(x), float(y)}, 1))
            regionIdxs[size_t(y) * size_t(sceneWidth) + size_t(x)] = idx;
    });
    return true;
}

namespace {

bool IsBetween(float value, float a, float b) {
    return value >= std::min(a, b) && value <= std::max(a, b);
}
bool IsSame(Vec2 a, Vec2 b) {  // exact, whereas == allows a tolerance
    return a.x == b.x && a.y == b.y;
}
// Rounds towards 0, but compensates for small rounding errors below a whole number.
int Double2Int(double value) {
    return ToInt(value > 0 ? value + 0.000005 : value - 0.000005);
}

}  // namespace

bool SEAreaRegionData::IsPointInPolygon(const std::vector<Vec2>& points, Vec2 at, float size) {
    if (points.size() < 3) return false;
    const Vec2 half{size / 2, size / 2};
    bool inside = false;
    for (size_t i = 0; i < points.size(); ++i) {
        const Vec2 a = points[i], b = points[(i + 1) % points.size()];
        if (IsSame(at, a)) return true;
        if (a.y == b.y && at.y == a.y && IsBetween(at.x, a.x, b.x)) return true;
        if (a.x == b.x && at.x == a.x && IsBetween(at.y, a.y, b.y)) return true;
        if (GetIntersection(at, at + Vec2{size, size}, a + half, b + half) ||
            GetIntersection(at + Vec2{size, 0}, at + Vec2{0, size}, a + half, b + half))
            return true;
        // Tests whether a ray towards greater x crosses the edge.
        if (a.y == b.y || at.x > std::max(a.x, b.x)) continue;
        if (at.y <= std::min(a.y, b.y) || at.y > std::max(a.y, b.y)) continue;
        const double x = a.x + (double(at.y) - a.y) * (double(b.x) - a.x) / (double(b.y) - a.y);
        if (a.x == b.x || at.x <= float(Double2Int(x))) inside = !inside;
    }
    return inside;
}

bool SEAreaRegionData::GetIntersection(Vec2 a1, Vec2 a2, Vec2 b1, Vec2 b2) {
    const double ax = double(a2.x) - a1.x, ay = double(a2.y) - a1.y, bx = double(b2.x) - b1.x, by = double(b2.y) - b1.y;
    const double cross = ax * by - ay * bx;
    if (cross == 0) return false;  // parallel, or one of the lines has no length
    const double along = ((double(b1.x) - a1.x) * by - (double(b1.y) - a1.y) * bx) / cross;
    const Vec2 meet{float(a1.x + along * ax), float(a1.y + along * ay)};
    return IsBetween(meet.x, a1.x, a2.x) && IsBetween(meet.x, b1.x, b2.x) && IsBetween(meet.y, a1.y, a2.y) &&
           IsBetween(meet.y, b1.y, b2.y) && !IsSame(meet, a1) && !IsSame(meet, a2);
}

}  // namespace client
