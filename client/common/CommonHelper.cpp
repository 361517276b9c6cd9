/*
 * Splits text into a shared list and writes byte counts as readable sizes.
 */
#include "client/common/CommonHelper.h"

#include "engine/text/Format.h"

namespace client::CommonHelper {

const std::vector<std::string>& QSplit_S(std::string_view a, char c) {
    static std::vector<std::string> s_QSplitOutput;
    QSplit(a, c, s_QSplitOutput);
    return s_QSplitOutput;
}

// Divides as double to keep the fraction: 1536 gives "1.5000KB", while 1048575 still counts as KB.
std::string FormatSize(int64_t size) {
    if (size >= byteToMB) return FormatText("{0:F4}M", static_cast<double>(size) / byteToMB);
    if (size >= byteToKB) return FormatText("{0:F4}KB", static_cast<double>(size) / byteToKB);
    return FormatText("{0}B", size);
}

}  // namespace client::CommonHelper
