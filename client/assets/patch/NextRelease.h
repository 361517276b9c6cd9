// What has come in of the next release. Files of two releases don't fit each other, so each waits beside its place,
// whole and under its temporary name, until nothing is missing any more.
//
//     next.Note(info);                                // it has arrived
//     if (next.Has(info)) next.TakePlace(info);       // now it is the one that counts
#pragma once

#include "client/assets/patch/AssetBundleInfo.h"

namespace client {

class NextRelease {
public:
    void Load();  // what earlier starts have brought
    void Note(const AssetBundleInfo& info);
    bool Has(const AssetBundleInfo& info) const;  // in this very version
    void TakePlace(const AssetBundleInfo& info);
    const std::map<std::string, AssetBundleInfo>& files() const { return files_; }  // by path

private:
    std::map<std::string, AssetBundleInfo> files_;
};

}  // namespace client
