// Points that press the grass down: a foot with its trail, or the impact of a skill.
//
//     std::shared_ptr<ForceData> step = group.GetForceData(ForceDataType::Footstep, 1);
//     step->UpdatePosition(hero.position());
//     step->Recycle();                           // impacts do this by themselves; calling it twice is harmless
#pragma once

#include "client/Common.h"
#include "engine/math/Matrix4.h"
#include "engine/tween/Ease.h"

namespace client {

enum class ForceDataType { Footstep = 0, Force = 1 };

class ForceDataGroup;

class ForceData {
public:
    ForceDataType m_ForceDataType = ForceDataType::Footstep;
    const Vec3& center() const { return center_; }
    int tailCount() const { return int(m_Tail.size()); }

    void UpdatePosition(const Vec3& position);  // moves the point, unless the distance is less than 0.1 m
    void UpdateScale(float scale);
    void Recycle();

private:
    friend class ForceDataGroup;
    void AdvanceTail(float delta);

    ForceDataGroup* m_Owner = nullptr;
    Vec3 center_;
    std::vector<Vec4> m_Tail;  // earlier positions, oldest first; w: the remaining strength, 1 to 0
    float m_Scale = 1, m_TailLife = 1;
    float easeFrom_ = 0, easeDuration_ = 0, easeTime_ = 0;
    Ease ease_ = Ease::Linear;
    bool isEasing_ = false;
    // whether the point has been drawn since it was created; until then, it leaves no trail when it moves
    bool isDrawn_ = false;
};

class ForceDataGroup {
public:
    static constexpr size_t most = 128;  // maximum number of points that are drawn into the force map, trails included

    ~ForceDataGroup();
    std::shared_ptr<ForceData> GetForceData(ForceDataType type, float tailLife);
    // Adds an impact whose radius shrinks from `radius` to 0 within `duration` seconds.
    std::shared_ptr<ForceData> AddImpact(ForceDataType type, float tailLife, float radius, float duration, Ease ease);
    void AdvanceEases(float delta);
    // Returns the places and radii to draw into the force map, or an empty value if nothing has changed since it was
    // last drawn. `moved`: the area that the force map covers has moved.
    std::optional<std::vector<Matrix4>> Update(float delta, bool moved = false);
    int count() const { return int(m_ForceData.size()); }

private:
    friend class ForceData;
    std::vector<std::shared_ptr<ForceData>> m_ForceData;
    bool dirty = false;
};

}  // namespace client
