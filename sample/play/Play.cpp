#include "sample/play/Play.h"

#include "sample/play/ChatKeys.h"

namespace sample {

void InstallPlay() {
    Register<ChatKeys>("sample.ChatKeys");
}

}  // namespace sample
