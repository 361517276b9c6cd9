// Declares the table of a row type: its file, the number of its columns including the id, and the tag of its schema.
//
//     struct mountconfig : RawData<int>, TableRow<mountconfig> {
//         int modelID = 0, roleAnimationID = 0;
//         TABLE("config/rawdata/mountconfig", 3, "e324df4e275bebe9085f372dd336899d")
//         BOOST_DESCRIBE_CLASS(mountconfig, (RawData<int>), (modelID, roleAnimationID), (), ())
//     };
//     auto mounts = mountconfig::CreateRawDataIntDictionary();
//     if (mountconfig* mount = mounts->Get(12)) ...
//
// The file has its columns in the order in which BOOST_DESCRIBE_CLASS lists the fields.
#pragma once

#include "client/files/RawDataDictionary.h"

#define TABLE(url, keys, crc)               \
    static constexpr const char* URL = url; \
    static constexpr int MAXKEY = keys;     \
    static constexpr int SPLITTER = 1;      \
    static constexpr const char* CRC = crc;

namespace client {

template <class Row>
struct TableRow {
    // Creates the table for the file at `fileurl`, or at `URL` if that is empty.
    static auto CreateRawDataIntDictionary(const std::string& fileurl = {}) {
        return std::make_unique<RawDataIntDictionary<Row>>(fileurl.empty() ? Row::URL : fileurl, Row::MAXKEY,
                                                           Row::SPLITTER, Row::CRC);
    }
    static auto CreateRawDataDictionary(const std::string& fileurl = {}) {
        return std::make_unique<RawDataDictionary<std::string, Row>>(fileurl.empty() ? Row::URL : fileurl, Row::MAXKEY,
                                                                     Row::SPLITTER, Row::CRC);
    }
};

}  // namespace client
