#include "client/entity/models/PlayerAvatarModel.h"

#include "client/entity/models/ActorModelModel.h"

namespace client {

const actorinitconfig* PlayerAvatarModel::GetAvatarDefault(int job) {
    return FindRow<actorinitconfig>(job);
}

// Returns the value for a job. Jobs are numbered from 1.
static float OfJob(const SharedList<float>& values, int job, float usual) {
    return job >= 1 && size_t(job) <= values.size() ? values[size_t(job - 1)] : usual;
}
float PlayerAvatarModel::GetAdBoardOffset(int mountModel, int job) {
    const mountappearanceconf* mount = MountModel::GetMountConfig(mountModel);
    return mount ? OfJob(mount->billboardHeight, job, defaultMountBillboardOffset) : defaultMountBillboardOffset;
}
float PlayerAvatarModel::GetCameraDistOffset(int mountModel, int job) {
    const mountappearanceconf* mount = MountModel::GetMountConfig(mountModel);
    return mount ? OfJob(mount->cameraDist, job, 0) : 0;
}

}  // namespace client
