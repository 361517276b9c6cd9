#include "sample/play/Play.h"

#include "sample/play/ChatKeys.h"
#include "sample/play/Player.h"

namespace sample {

void InstallPlay() {
    Register<Player>("sample.Player");
    Register<ChatKeys>("sample.ChatKeys");
}

}  // namespace sample
