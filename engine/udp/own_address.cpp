#include "engine/udp/own_address.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

namespace engine {

// The system chooses the way out and its address. Nothing is sent: the target is one that nobody has.
std::string OwnAddress() {
    const int number = socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    if (number < 0) return "";
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(9);
    inet_pton(AF_INET, "192.0.2.1", &address.sin_addr);
    socklen_t size = sizeof address;
    char text[INET_ADDRSTRLEN] = "";
    if (connect(number, reinterpret_cast<sockaddr*>(&address), size) == 0 &&
        getsockname(number, reinterpret_cast<sockaddr*>(&address), &size) == 0)
        inet_ntop(AF_INET, &address.sin_addr, text, sizeof text);
    close(number);
    return text;
}

} // namespace engine
