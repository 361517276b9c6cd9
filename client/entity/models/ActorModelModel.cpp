#include "client/entity/models/ActorModelModel.h"

#include "client/script/PlinthConfigLookup.h"

namespace client {

void ActorModelModel::OfferToScripts() {
    static WritableTable<zhibaomodelconfig> table(TableOf<zhibaomodelconfig>());
    PlinthConfigLookup::OfferTable(PlinthConfigLookup::WritableDataType::zhiBaoConfig, table);
}

}  // namespace client
