// A host behind a proxy, whom players reach by either sort of address. While two of them fly he changes a document of his and starts
// anew: whoever is in a match by then must be paid.
#pragma once

#include "apps/siege/host_siege.h"

bool FlyWhileTheHostChanges(const std::string& i_Programs, int i_Port, const SiegeReport& i_Report);
