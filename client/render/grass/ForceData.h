// Points that press grass down: a foot with its trail, the blow of a skill.
//
//     std::shared_ptr<ForceData> step = group.GetForceData(ForceDataType::Footstep, 1);
//     step->UpdatePosition(hero.position());
//     step->Recycle();                           // a finished blow does so by itself; later calls do nothing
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

    void UpdatePosition(const Vec3& position);  // less than a hand's width is none
    void UpdateScale(float scale);
    void Recycle();

private:
    friend class ForceDataGroup;
    void AdvanceTail(float delta);

    ForceDataGroup* m_Owner = nullptr;
    Vec3 center_;
    std::vector<Vec4> m_Tail;  // where it was, oldest first, and how much of that is left
    float m_Scale = 1, m_TailLife = 1;
    float easeFrom_ = 0, easeDuration_ = 0, easeTime_ = 0;
    Ease ease_ = Ease::Linear;
    bool isEasing_ = false;
    bool isDrawn_ = false;  // before that it was nowhere, and leaves no trail from there
};

class ForceDataGroup {
public:
    static constexpr size_t most = 128;  // centres and trails in one picture

    ~ForceDataGroup();
    std::shared_ptr<ForceData> GetForceData(ForceDataType type, float tailLife);
    // Shrinks from `radius` to nothing.
    std::shared_ptr<ForceData> AddImpact(ForceDataType type, float tailLife, float radius, float duration, Ease ease);
    void AdvanceEases(float delta);
    // Where each is drawn now. None: the picture may stay as it is, unless it shows another place.
    std::optional<std::vector<Matrix4>> Update(float delta, bool moved = false);
    int count() const { return int(m_ForceData.size()); }

private:
    friend class ForceData;
    std::vector<std::shared_ptr<ForceData>> m_ForceData;
    bool dirty = false;
};

}  // namespace client
