// Reads all data tables of the game anew. For benchmarks that play the whole game: other benchmarks that ran before in
// the same process have left rows of their own in the tables.
//
//     ValleyGame game;
//     ReadTablesAnew(game);
#pragma once

#include "client/files/RawDataDictionary.h"
#include "tests/sample/play/ValleyGame.h"

namespace client {

inline void ReadTablesAnew(ValleyGame& game) {
    // the table files may be missing until the login panel appears
    game.Until([] { return sample::Hand::Sees("Login/Panel"); });
    for (auto& [url, table] : RawDataConfig::s_RawDataDictAll()) try {
            table->Reload();
        } catch (const std::exception&) {  // the sample has no file for some tables
        }
}

}  // namespace client
