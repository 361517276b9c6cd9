#include "client/entity/casts/SkillDebug.h"

#include "client/tables/SkillTables.h"
#include "engine/core/Time.h"
#include "engine/render/Material.h"
#include "engine/render/effects/LineRenderer.h"

namespace client {
namespace {

constexpr float CM = EntityDefines::CMETER_TO_METER;

// Fades the line out while lowering it.
Sequence Fade(Ref<LineRenderer> line, Color color, float seconds) {
    for (float left = seconds; left > 0 && line; left -= Time::delta()) {
        const float share = left / seconds;
        line->material().SetColor("_Color", {color.r * share, color.g * share, color.b * share, color.a * share});
        line->transform().SetPosition(line->transform().position() - Vec3::up * ((1 - share) * 0.05f / seconds));
        co_await NextFrame();
    }
    if (line) Destroy(line->sceneObject());
}

void Draw(const ActorEasyCollider2D& area, Vec2 position, Color color, float seconds) {
    LineRenderer& line = SceneObject::Create("skill area").AddComponent<LineRenderer>();
    line.SetSharedMaterial(MakeAsset<Material>(Shader::Find("Color")).get());
    line.startWidth = line.endWidth = 0.05f;
    line.useWorldSpace = false;
    area.Draw(line, position, 1);
    line.StartSequence(Fade(Ref<LineRenderer>(&line), color, std::max(seconds, 0.01f)));
}

}  // namespace

void SkillDebug::OnCast(const Creature& caster, const skillaction& action) {
    if (auto* debug = caster.GetComponent<SkillDebug>()) debug->StartUseSkill(action);
}

void SkillDebug::StartUseSkill(const skillaction& action) {
    auto* creature = GetComponent<Creature>();
    const SharedList<int>& sizes = action.RangeParam;
    if (!creature || sizes.empty()) return;
    const float first = float(sizes[0]), second = sizes.size() > 1 ? float(sizes[1]) : 0;
    const Vec3 base =
        creature->GetPosition3D() + creature->GetForward() * (float(std::max(action.centerOffset, 0)) * CM);
    Show(base, creature->GetForward(), action.rangeType, creature->Dir(), {first * CM, second * CM, first * CM, second},
         skillColor, showTime);
}

void SkillDebug::DrawServerSkillEffectRange(int, int type, int x, int z, int first, int second, int third, int) {
    const Vec3 base{float(x) * CM, transform().position().y, float(z) * CM};
    const auto show = [&](int shape, int radius) {
        Show(base, Quat::Euler(0, float(second), 0) * Vec3::forward, shape, float(third),
             {float(first) * CM, float(second) * CM, float(radius) * CM, float(third)}, Color::green, 2);
    };
    if (type != skillaction::ring) return show(type, first);
    show(skillaction::circle, first);
    show(skillaction::circle, second);
}

void SkillDebug::Show(const Vec3& base, const Vec3& forward, int shape, float direction, const Sizes& sizes,
                      Color color, float seconds) {
    auto* creature = GetComponent<Creature>();
    if (!creature) return;
    ActorEasyCollider2D area(*creature);
    if (shape == skillaction::rectangle)
        area.SetRectangleForward(base, direction, sizes.width, sizes.length);
    else if (shape == skillaction::circle)
        area.SetCircleCollider(base, sizes.radius);
    else if (shape == skillaction::fan)
        area.SetFanColliderForward(base, forward, sizes.radius, sizes.opening);
    else
        return;
    Draw(area, base.xz(), color, seconds);
}

}  // namespace client
