// Stored paths through a map, and positions along them.
//
//     auto paths = PathInfomation::CreateFromFile(GamePath::writablePath, PathInfomation::cDataPath);
//     PathRunner runner((*paths)[12], false, PathRunner::Interpolation::Linear);
//     trap.SetPosition(start + runner.GetPathPosition(travelled / path.distance));
#pragma once

#include "client/Common.h"
#include "engine/math/Vec.h"

namespace client {

class RawFile;

struct PathPoint {
    Vec3 position;
    float weight = 0;
};
BOOST_DESCRIBE_STRUCT(PathPoint, (), (position, weight))

class PathInfomation {
public:
    static constexpr const char* cDataPath = "config/setting/objpath.bytes";
    static inline int FileVersion = 0;  // version of the file format that is read and written
    using Paths = std::map<int, PathInfomation>;

    std::vector<PathPoint> points;
    float distance = 0;  // length of the path in metres
    int id = 0;
    std::string name;

    // Reads all paths from a file. Returns empty if the file has another format version, or more data after the last
    // path.
    static std::optional<Paths> CreateFromFile(const std::string& path, const std::string& filename);
    static void SaveToFile(const std::string& filename, const Paths& input);
    static void Write(RawFile& file, const Paths& input);
    void Read(RawFile& file);
    void Write(RawFile& file) const;

    BOOST_DESCRIBE_CLASS(PathInfomation, (), (points, distance, id, name), (), ())
};

// Finds positions along a path. Refers to the path's points without copying them, so the path must outlive the runner.
class PathRunner {
public:
    enum class Interpolation { Linear = 0, SmoothStep = 1, CatmullRom = 2 };

    explicit PathRunner(const PathInfomation& path, bool islooped = true,
                        Interpolation interpolationMode = Interpolation::CatmullRom)
        : looped(islooped), interpolation(interpolationMode), m_Points(path.points) {}

    bool looped;  // the last point is connected to the first
    Interpolation interpolation;

    int realNumberOfPoints() const { return int(m_Points.size()); }
    int numberOfPoints() const { return m_Points.empty() ? 0 : realNumberOfPoints() + looped; }
    int numberOfCurves() const { return realNumberOfPoints() < 2 ? 0 : numberOfPoints() - 1; }
    // returns the valid index for any number: wrapped around on a looped path, clamped on others; -1 without points
    int GetPointIndex(int index) const;
    const PathPoint& GetPoint(int index) const { return m_Points[size_t(GetPointIndex(index))]; }
    float ParsePercentage(float percentage) const;
    // Returns a position on the path. `percentage` runs from 0 to 1 over the whole path.
    Vec3 GetPathPosition(float percentage, bool ignoreNormalisation = false) const;

private:
    const std::vector<PathPoint>& m_Points;
};

}  // namespace client
