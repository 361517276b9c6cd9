#include "engine/render/rig/Impulse.h"

#include "engine/core/Time.h"

namespace engine {
namespace {

struct Impulse {
    Vec3 position, velocity;
    float attack, sustain, decay, frequency, radius, dissipation;
    int channel;
    double start;

    float age() const { return float(Time::exactTime() - start); }
    float length() const { return attack + sustain + decay; }
    // Returns the current strength: it rises to 1, stays there, and fades to 0.
    float Strength() const {
        const float t = age();
        if (t < attack) return t / attack;
        if (t < attack + sustain) return 1;
        const float left = decay > 0 ? 1 - (t - attack - sustain) / decay : 0;
        return left > 0 ? left * left : 0;
    }
};
std::vector<Impulse> impulses;
constexpr float shakesPerSecond = 9;

}  // namespace

void ImpulseDefinition::GenerateImpulse(const Vec3& position, const Vec3& velocity) const {
    impulses.push_back({position, velocity * amplitudeGain, attackTime, sustainTime, decayTime, frequencyGain,
                        impactRadius, dissipationDistance, channel, Time::exactTime()});
}

Vec3 ImpulseListener::ShakeAt(const Vec3& position, int channelMask, bool use2DDistance) {
    std::erase_if(impulses,
                  [](const Impulse& impulse) { return impulse.age() >= impulse.length() || impulse.age() < 0; });
    Vec3 sum;
    for (const Impulse& impulse : impulses) {
        if (!(impulse.channel & channelMask)) continue;
        Vec3 way = position - impulse.position;
        if (use2DDistance) way.y = 0;
        const float far = impulse.dissipation > 0 ? Clamp01((way.length() - impulse.radius) / impulse.dissipation)
                          : way.length() > impulse.radius ? 1
                                                          : 0;
        sum += impulse.velocity * (impulse.Strength() * (1 - far) *
                                   std::cos(impulse.age() * shakesPerSecond * impulse.frequency * 2 * kPi));
    }
    return sum;
}

void ImpulseListener::AfterStage(VirtualCamera&, RigStage stage, CameraPose& pose, float) {
    if (stage == applyAfter) pose.position += ShakeAt(pose.position, channelMask, use2DDistance) * gain;
}

}  // namespace engine
