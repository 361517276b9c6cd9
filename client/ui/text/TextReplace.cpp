// Replaces words that some app stores don't allow.
#include "client/frame/MsgDispatcher.h"
#include "client/tables/CommonTables.h"
#include "client/tables/SharedTable.h"
#include "client/ui/text/UILocale.h"
#include "engine/text/Text.h"

namespace client {

void TextReplace::Install() {
    constexpr GlobalEventType finished = GlobalEventType::APPLICATION_EVT_LUA_UPDATE_FINISH;
    const MsgDispatcher::EventHandler listener{[](const MsgDispatcher::Parms&) { m_updateFinishFlag = true; },
                                               {uint64_t(&m_updateFinishFlag), 0}};
    MsgDispatcher::RemoveEventListener(finished, listener);  // start-up may run more than once
    MsgDispatcher::AddEventListener(finished, listener);
}

std::string TextReplace::StringReplaceForVuvIvo(const std::string& str) {
    if (!m_updateFinishFlag || str.empty()) return str;
    std::string text = ToLower(str);
    bool isReplaced = false;
    for (const textreplaceconfig& row : ReadOnce(TableOf<textreplaceconfig>(), textreplaceconfig::URL).GetData()) {
        const std::string source = ToLower(row.source_string);
        if (source.empty() || text.find(source) == std::string::npos) continue;
        text = ReplaceAll(text, source, row.dest_string);
        isReplaced = true;
    }
    return isReplaced ? text : str;
}

}  // namespace client
