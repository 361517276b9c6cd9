// Shakes the camera. The settings can limit this to actions of the local player, so that hits by others don't shake the
// view.
#include "client/action/ActionKind.h"
#include "client/scene/camera/CineMapCamera.h"
#include "client/steps/CameraAction.h"
#include "client/steps/Steps.h"

namespace client {
namespace {

// Selects how Impulse() builds its vector. With forward (0, 0, 1), velocity (1, 0, 0) and scale 2,
// the first three modes give (0, 0, 2), (2, 0, 0) and (2, 0, 2).
enum class VelocityMode : int32_t { forword = 0, velocity = 1, forwordPlusVelocity = 2, cameraXYPlane = 3 };
BOOST_DESCRIBE_ENUM(VelocityMode, forword, velocity, forwordPlusVelocity, cameraXYPlane)

class PunchCameraAction : public CameraAction {
public:
    std::string sourceName;
    Vec3 velocity;
    float attackTime = 0, sustainTime = 0, decayTime = 0;
    bool onlySupportMainPlayer = false;
    // true: actions of the local player's pet don't shake the camera, despite the name
    bool onlySupportPlayerPet = false;
    VelocityMode velocityMode = VelocityMode::forword;
    // Has no effect in the mode cameraXYPlane.
    float velocityScale = 1;
    BOOST_DESCRIBE_CLASS(PunchCameraAction, (CameraAction),
                         (sourceName, velocity, attackTime, sustainTime, decayTime, onlySupportMainPlayer,
                          onlySupportPlayerPet, velocityMode, velocityScale),
                         (), ())

private:
    // `onlySupportMainPlayer` takes precedence: if it is set, the pet setting isn't looked at.
    // With neither set, any creature with supportPunchCameraAction shakes the camera.
    bool IsMeant() const override {
        if (!m_Creature || !m_Creature->supportPunchCameraAction) return false;
        return onlySupportMainPlayer ? IsMainPlayer() : !(onlySupportPlayerPet && IsPlayerPet());
    }
    Vec3 Impulse(const Camera& camera) const {
        const Vec3 forward = m_Creature->GetForward();
        switch (velocityMode) {
            case VelocityMode::forword:
                return forward * velocityScale;
            case VelocityMode::velocity:
                return velocity * velocityScale;
            case VelocityMode::forwordPlusVelocity:
                return (forward + velocity) * velocityScale;
            case VelocityMode::cameraXYPlane: {
                // The diagonal between the camera's right and up, with length 1 since 0.7071 is
                // 1/√2, turned into world space. Its components scale the velocity axis by axis:
                // for an unrotated camera, (2, 2, 5) becomes about (1.41, 1.41, 0).
                const Vec3 diagonal = camera.transform().TransformDirection({0.70710677f, 0.70710677f, 0});
                return {diagonal.x * velocity.x, diagonal.y * velocity.y, diagonal.z * velocity.z};
            }
        }
        // Reached only if the setting holds a number outside the enum.
        return Vec3::zero;
    }
    void Show(CineMapCamera& camera) override {
        // Runs only if IsMeant() accepted the creature at the start of the run, so there was one
        // then. Without a target camera no impulse is generated.
        if (Camera* eye = camera.targetCamera())
            camera.GenerateImpulse(sourceName, m_Creature->GetPosition3D(), Impulse(*eye), attackTime, sustainTime,
                                   decayTime);
    }
};

}  // namespace

// Both action types run the same class and so take the same settings.
void RegisterCameraShake() {
    RegisterAction<PunchCameraAction>(ActionType::PunchCamera);
    RegisterAction<PunchCameraAction>(ActionType::ShakeCamera);
}

}  // namespace client
