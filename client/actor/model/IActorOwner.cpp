#include "client/actor/model/IActorOwner.h"

namespace client {

const std::string& IActorOwner::customFaceAssetBundleName() const {
    static const std::string none;
    return none;
}

IActorOwner& IActorOwner::Nobody() {
    struct Neutral final : IActorOwner {};
    static Neutral nobody;
    return nobody;
}

}  // namespace client
