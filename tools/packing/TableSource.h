// Creates data tables from rows that people write:
//
//     [{"id": 1, "scencename": "town", "defaultEnter": [3, 4], "jsonData": {"music": 7}},
//      {"id": 2, "scencename": "cave"}]
//
// The columns are the members of the row's class (client/tables/AllTables.h). That is the class whose table has this
// path, or the one that the file names, as in "attachmentHatConfig.attachmentConfig.json". Missing columns have the
// defaults of the class, mostly 0 or empty; unknown columns are refused. A text column can be written as a JSON object,
// which is stored as text.
#pragma once

#include "engine/files/Bytes.h"

namespace packing {

// Returns whether the client has a table with this path, such as "config/rawdata/sceneconfig". Ignores upper and lower
// case.
bool IsTable(const std::string& url);
// Returns the paths of all tables that the client reads, in lower case.
std::vector<std::string> TableUrls();
engine::Bytes WriteTable(const std::string& url, const std::string& rowName, std::string_view rows,
                         const std::string& fileName);

}  // namespace packing
