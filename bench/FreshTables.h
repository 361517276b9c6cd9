// For cases that play the whole game in a process where others were before it: those left rows of their own in the
// tables that all share.
//
//     ValleyGame game;
//     ReadTablesAnew(game);
#pragma once

#include "client/files/RawDataDictionary.h"
#include "tests/sample/play/ValleyGame.h"

namespace client {

inline void ReadTablesAnew(ValleyGame& game) {
    game.Until([] { return sample::Hand::Sees("Login/Panel"); });  // before that their files may not be there
    for (auto& [url, table] : RawDataConfig::s_RawDataDictAll()) try {
            table->Reload();
        } catch (const std::exception&) {  // the sample has no file for some
        }
}

}  // namespace client
