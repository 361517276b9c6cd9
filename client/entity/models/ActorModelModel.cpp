#include "client/entity/models/ActorModelModel.h"

#include "client/script/PlinthConfigLookup.h"

namespace client {

void ActorModelModel::OfferToScripts() {
    static WritableTable<zhibaomodelconfig> table(TableOf<zhibaomodelconfig>());
    GetZhiBaoConfig();  // a row that scripts write needs a table that has been read
    PlinthConfigLookup::OfferTable(PlinthConfigLookup::WritableDataType::zhiBaoConfig, table);
}

}  // namespace client
