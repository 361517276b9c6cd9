// Shows the warning areas on the ground that the rows of `alarmconfig` define.
#include "client/effects/play/EffectAlarmRegion.h"
#include "client/effects/play/GameEffectMgr.h"
#include "client/tables/CommonTables.h"
#include "client/tables/SharedTable.h"

namespace client {

// Without a manager or a row for `id`, nothing is created and the result is null, so callers must
// check it.
EffectAlarmRegion* GameEffectMgr::PlayAlarm(int id, const Vec3& scale, const Vec3& basePos) {
    GameEffectMgr* manager = Instance();
    const alarmconfig* row = manager ? FindRow<alarmconfig>(id) : nullptr;
    if (!row) {
        LogInfo("Not exit id:{}", id);
        return nullptr;
    }
    EffectAlarmRegion& area =
        SceneObject::Create("EffectAlarmRegion", &manager->transform()).AddComponent<EffectAlarmRegion>();
    manager->Enter(area);
    area.SetLocalScale(scale);
    area.transform().SetPosition(basePos + Vec3::up * AlarmYOffset);
    // Taken before Spawn, because the area may already have ended when Spawn returns; `area` may
    // be handed out only if this pointer still finds it.
    const std::shared_ptr<EffectPtr> life = area.ThisWeakPtr();
    manager->Spawn(area, manager->poolname, row->assetbundleName, "", 0, Priority::eBelowNormal);
    return life->IsVaild() ? &area : nullptr;
}

EffectAlarmRegion* GameEffectMgr::CreateAlarmRect(const Vec3& basePos, float width, float height, int color) {
    return PlayAlarm(2 * ALARMKEY + color, {width, 1, height}, basePos);
}
EffectAlarmRegion* GameEffectMgr::CreateAlarmFan(const Vec3& basePos, float radius, int angle, int color) {
    // The id packs angle and color: angle 60 with color 3 adds 603. Color must stay within 0 to 9,
    // since 13 would give 613, the row of angle 61 with color 3.
    return PlayAlarm(3 * ALARMKEY + angle * 10 + color, {radius, 1, radius}, basePos);
}
EffectAlarmRegion* GameEffectMgr::CreateAlarmCircle(const Vec3& basePos, float radius, int color) {
    return PlayAlarm(4 * ALARMKEY + color, {radius, 1, radius}, basePos);
}

}  // namespace client
