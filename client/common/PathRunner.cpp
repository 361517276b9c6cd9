#include "client/common/PathRunner.h"

#include "client/common/CurveMath.h"
#include "client/files/RawFile.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/math/Numbers.h"

namespace client {
namespace {

constexpr size_t bytesOfPoint = 16;

}  // namespace

std::optional<PathInfomation::Paths> PathInfomation::CreateFromFile(const std::string& path,
                                                                    const std::string& filename) {
    RawFile file;
    file.ReadData(path, filename);
    int version = file.ReadInt();
    if (version != FileVersion) {
        LogError("File version not match {} {} {}", version, FileVersion, file.FileName);
        return std::nullopt;
    }
    Paths paths;
    for (int i = 0, count = file.ReadInt(); i < count; ++i) {
        int key = file.ReadInt();
        if (paths.contains(key)) throw DuplicateKey(fmt::format("path {} is listed twice in {}", key, file.FileName));
        paths[key].Read(file);
    }
    if (file.EndOfFile()) return paths;
    LogError("RawFile error {}", file.FileName);
    return std::nullopt;
}

void PathInfomation::SaveToFile(const std::string& filename, const Paths& input) {
    RawFile file;
    file.StartWrite(4096);
    Write(file, input);
    file.EndWrite(filename);
}

void PathInfomation::Write(RawFile& file, const Paths& input) {
    file.WriteInt(FileVersion);
    file.WriteInt(int(input.size()));
    for (auto& [key, path] : input) {
        file.WriteInt(key);
        path.Write(file);
    }
}

void PathInfomation::Read(RawFile& file) {
    id = file.ReadInt();
    name = file.ReadString();
    distance = file.ReadFloat();
    int count = file.ReadInt();
    if (count < 1) return;
    if (size_t(count) > size_t(file.PackageLength() - file.Tell()) / bytesOfPoint)
        throw PastTheEnd(fmt::format("the file ends before path {} has its {} points", id, count));
    points.resize(size_t(count));
    for (PathPoint& point : points) {
        point.position = {file.ReadFloat(), file.ReadFloat(), file.ReadFloat()};
        point.weight = file.ReadFloat();
    }
}

void PathInfomation::Write(RawFile& file) const {
    file.WriteInt(id);
    file.WriteString(name);
    file.WriteFloat(distance);
    file.WriteInt(int(points.size()));
    for (const PathPoint& point : points)
        for (float value : {point.position.x, point.position.y, point.position.z, point.weight}) file.WriteFloat(value);
}

int PathRunner::GetPointIndex(int index) const {
    if (m_Points.empty()) return -1;
    const int curves = numberOfCurves();
    if (!looped || curves == 0) return std::clamp(index, 0, curves);
    return (index % curves + curves) % curves;
}

float PathRunner::ParsePercentage(float percentage) const {
    if (percentage == 0 || percentage == 1) return percentage;
    // a path of length 0 gives an infinite or invalid percentage
    if (!std::isfinite(percentage)) return percentage > 0 ? 1 : 0;
    return looped ? std::fmod(percentage, 1.0f) : std::clamp(percentage, 0.0f, 1.0f);
}

Vec3 PathRunner::GetPathPosition(float percentage, bool ignoreNormalisation) const {
    if (m_Points.size() < 2) {
        LogError("Not enough points to define a curve");
        return m_Points.empty() ? Vec3::zero : m_Points[0].position;
    }
    const float way = (ignoreNormalisation ? percentage : ParsePercentage(percentage)) * float(numberOfCurves());
    const int index = ToInt(std::floor(way));
    const float t = Clamp01(way - float(index));
    auto position = [&](int place) { return GetPoint(place).position; };
    const Vec3 from = position(index), to = position(index + 1);
    switch (interpolation) {
        case Interpolation::Linear:
            return Lerp(from, to, t);
        case Interpolation::SmoothStep:
            return Lerp(from, to, CurveMath::SmoothStep(t));
        case Interpolation::CatmullRom:
            return CurveMath::CalculateCatmullRom(position(index - 1), from, to, position(index + 2), t);
    }
    return Vec3::zero;
}

}  // namespace client
