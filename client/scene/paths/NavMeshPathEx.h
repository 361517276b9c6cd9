// A path for walking, as a list of corners. A smoothed path keeps a distance from walls.
//
//     if (MapHelper::FindPath(hero, goal, path)) path.SmoothPath();
//     for (Vec3 next; !path.MoveToNextNode(next);) co_await WalkTo(next);
#pragma once

#include "client/Common.h"
#include "engine/navigation/Navigation.h"

namespace client {

class NavMeshPathEx {
public:
    virtual ~NavMeshPathEx() = default;

    // The engine's path. Call ResetPath() after computing it.
    NavPath& Path() { return m_path; }
    NavPathStatus Status() const { return m_path.status; }
    void ResetPath() { Begin(m_path.corners, false); }
    // Replaces the path by a straight line that ignores the navigation mesh.
    void SetDirectPath(const Vec3& source, const Vec3& target) { Begin({source, target}, true); }

    // Moves each corner that is close to a wall towards the middle of the passage. Only has an effect once after each
    // reset.
    void SmoothPath();
    void MarkSmoothed() { m_IsSmoothed = true; }

    // Sets `point` to the next corner, beginning with the one after the start of the path, and returns false. At the end of
    // the path it sets `point` to 0 and returns true.
    virtual bool MoveToNextNode(Vec3& point);
    bool HasNextNode() const { return CurIndex() < PathLength(); }
    bool GetNode(int index, Vec3& point) const;
    int CurIndex() const { return cur_index; }  // index of the corner that was returned last, or 0
    int PathLength() const { return int(m_Corners.size()); }
    bool HasPath() const { return !m_Corners.empty(); }
    const std::vector<Vec3>& corners() const { return m_Corners; }
    float CaculateAllCornersDistance() const;

private:
    void Begin(const std::vector<Vec3>& corners, bool isSmoothed);

    NavPath m_path;
    std::vector<Vec3> m_Corners;
    int cur_index = 0;
    bool m_IsSmoothed = false;
};

}  // namespace client
