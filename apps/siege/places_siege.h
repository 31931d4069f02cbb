// A host with three machines that lead his matches, all of them on this one. One machine falls in mid-match: its players must be in
// a new match within a minute, and nobody elsewhere may notice.
#pragma once

#include "apps/siege/host_siege.h"

bool LoseAPlace(const std::string& i_Programs, int i_Port, const SiegeReport& i_Report); // true: it went as it should
