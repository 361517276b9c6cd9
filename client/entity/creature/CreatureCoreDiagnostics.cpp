// Debug views of a creature: lines drawn around it, and its values as text.
#include "client/entity/casts/SkillDebug.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/creature/EntityRecord.h"
#include "client/entity/modules/NavModule.h"
#include "client/entity/skills/CreatureSkills.h"
#include "client/frame/contracts/IDebugConsole.h"
#include "client/render/DebugLines.h"
#include "engine/core/Time.h"

namespace client {

// LateUpdate calls this outside its own check of m_CanLateUpdate, so the lines are drawn even in
// frames in which the creature skips its update. Nothing is drawn until EnableRuntimeDebugUpdate
// has set the flag.
void CreatureCore::OnRuntimeDebugUpdate() {
    if (!enableRuntimeDebugUpdate) return;
    const Vec3 here = GetPosition3D();
    if (const auto* skills = FindModule<CreatureSkills>())
        DebugLines::Circle(here, skills->averageAttackRange(), Color::yellow);
    if (hasEntityCollider3D()) DebugLines::Circle(here, collisionRadius(), Color::cyan);
    // Both ends are raised by Vec3::up, which keeps the red line apart from the green one below,
    // drawn from the unraised position.
    if (const Creature* target = CurrentTarget())
        DebugLines::Line(here + Vec3::up, target->GetPosition3D() + Vec3::up, Color::red);
    if (!IsMoving()) return;
    DebugLines::Line(here, self().moveTargetPosition(), Color::green);
    NavModule* nav = FindModule<NavModule>();
    if (!nav) return;
    // The corners are copied, so raising them for display leaves the path that the creature walks
    // unchanged.
    std::vector<Vec3> corners = nav->navMeshPathEx().Path().corners;
    // Corners below the creature are lifted to its height, higher ones stay: with here.y at 2, a
    // corner at 1.5 is drawn at 2 and one at 3 stays at 3.
    for (Vec3& corner : corners) corner.y = std::max(corner.y, here.y);
    DebugLines::Polyline(corners, Color::cyan);
}

std::string CreatureCore::GetOpenAttrBufferViewContent() const {
    constexpr const char* rule = "-----------------------------\n";
    std::string view = fmt::format("{}\n{}{}\n{}state:\n", Time::realTime(), rule, name(), rule);
    view += fmt::format("\tisSwinScene:{}\n\tIsVisible:{}\n\tisHiddenByLogic:{}\n", self().isSwinScene(), IsVisible(),
                        self().isHiddenByLogic());
    // ~0u asks for all condition bits at once. Without a StateModule the answer is 0.
    view += fmt::format("\tAbnormalConditions:{}\n{}attr:\n", eAbnormalConditions::Names(CheckAbnormalCondition(~0u)),
                        rule);
    // Without attributes the text ends at the attr heading, and the buff section is left out too.
    if (!EntityAttr()) return view;
    const auto values = RecordOf(*this).GetData();
    for (int32_t id : RecordOf(*this).keys())
        std::visit([&](const auto& value) { view += fmt::format("\t[{}]={}\n", id, value); }, values.at(id));
    view += fmt::format("{}buff:\n", rule);
    for (const auto& buff : RecordOf(*this).buffs)
        view += fmt::format("\thandle = {} id = {} count = {} reset_time = {} layer = {}\n", buff->buff_handle,
                            buff->id, buff->effectCount(), buff->reset_time, buff->layer);
    return view;
}

void CreatureCore::OpenAttrBufferView() {
    // The view holds a Ref and tests it at each call, so it may outlive the creature and then
    // yields empty text.
    IDebugConsole::SetLogView([creature = Ref<CreatureCore>(this)] {
        return creature ? creature->GetOpenAttrBufferViewContent() : std::string();
    });
}

void CreatureCore::EnableRuntimeDebugUpdate() {
    enableRuntimeDebugUpdate = true;
    if (!GetComponent<SkillDebug>()) sceneObject().AddComponent<SkillDebug>();
}

}  // namespace client
