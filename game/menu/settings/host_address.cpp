/*
 * Turns the base address of the backend into what another player can type. An https address is
 * returned whole; from others the host is taken, a loopback name is replaced by this machine's own
 * address if one is found, and the port is added only if it is not the default.
 */
#include "game/menu/settings/host_address.h"

#include "engine/text/host_port.h"
#include "engine/udp/own_address.h"
#include "framework/backend/hosted_backend.h"
#include "framework/runtime/static_configuration.h"

namespace game {

std::string HostAddressForOthers() {
    const std::string& base = RemoteStaticConf::RemoteBaseUrl;
    if (base.starts_with("https")) return base;
    auto [host, port] = HostedBackend::SplitAddress(base);
    if (host == "localhost" || host == "::1" ||
        host.starts_with("127.")) // whoever runs the host himself: to others that is their own machine
        if (const std::string own = engine::OwnAddress(); !own.empty()) host = own;
    return port == HostedBackend::c_DefaultPort ? host : engine::HostInUrl(host) + ":" + std::to_string(port);
}

} // namespace game
