#include "client/assets/patch/KilnWebRequestFileDownloader.h"

namespace client {

int KilnWebRequestFileDownloader::stallTimeout = 30;

}  // namespace client
