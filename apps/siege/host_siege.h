// Besieges a host of ours on this machine: what strangers send to its HTTP side and to its beacon.
#pragma once

#include <functional>
#include <string>

// True when it held. The folder has our programs, the port is free.
using SiegeReport = std::function<bool(const char* i_What, bool i_bGood, const std::string& i_Details)>;
bool BesiegeHost(const std::string& i_Programs, int i_Port, const SiegeReport& i_Report);
