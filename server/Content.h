#pragma once

#include <string>

#include "server/DataTables.h"
#include "server/Routes.h"

namespace StandIn {

// The content server: every file that was packed, under "/content/".
void AddContent(Routes& routes, const std::string& packed);

// Lists the bundles for those who download them. The packer names them, with the group that each belongs to, in
// AssetBundles/bundles.json; the files lie beside it, with "_" for "/" and ".ab" at the end.
void PublishBundles(DataTables& tables, const std::string& packed, const std::string& address);

}  // namespace StandIn
