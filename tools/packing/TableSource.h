// Data tables from rows that people write:
//
//     [{"id": 1, "scencename": "town", "defaultEnter": [3, 4], "jsonData": {"music": 7}},
//      {"id": 2, "scencename": "cave"}]
//
// The row's class gives the columns: the one whose table lies at that place, or the one that the file names, as in
// "attachmentHatConfig.attachmentConfig.json" (client/tables/AllTables.h). What is left out is as in a new row, mostly
// empty; what the class doesn't know is refused. A text column may be written as an object: its JSON is the text.
#pragma once

#include "engine/files/Bytes.h"

namespace packing {

// `url` names the table as the client does, "config/rawdata/sceneconfig", in any case.
// Whether a table lies at that place.
bool IsTable(const std::string& url);
// All places where the client looks for one, in lower case.
std::vector<std::string> TableUrls();
engine::Bytes WriteTable(const std::string& url, const std::string& rowName, std::string_view rows,
                         const std::string& fileName);

}  // namespace packing
