/*
 * Splits a host from its port and puts brackets round hosts with colons, which would otherwise
 * blur where a port begins.
 */
#include "engine/text/host_port.h"

namespace engine {

std::pair<std::string, std::string> SplitHostAndPort(std::string_view i_Text) {
    if (i_Text.starts_with('['))
        if (const size_t end = i_Text.find(']'); end != i_Text.npos) {
            const std::string_view rest = i_Text.substr(end + 1);
            return {std::string(i_Text.substr(1, end - 1)), std::string(rest.starts_with(':') ? rest.substr(1) : "")};
        }
    const size_t colon = i_Text.find(':');
    // Two colons or more without brackets mean a bare IPv6 address, kept whole; exactly one
    // separates host and port.
    if (colon == i_Text.npos || i_Text.find(':', colon + 1) != i_Text.npos) return {std::string(i_Text), ""};
    return {std::string(i_Text.substr(0, colon)), std::string(i_Text.substr(colon + 1))};
}

std::string HostInUrl(const std::string& i_Host) {
    return i_Host.find(':') == i_Host.npos ? i_Host : "[" + i_Host + "]";
}

} // namespace engine
