// Addresses that leave the game: checked and written out before anybody sees them, and opened in the system's browser.
#pragma once

#include <functional>
#include <string>

namespace engine {

// An address of http or https as a browser may have it. One with a name before its host is none: such addresses are written
// to be read wrongly.
struct WebAddress {
    std::string text; // all of it; what is not plain is escaped
    std::string host; // whose page it is
    explicit operator bool() const { return !host.empty(); }
};
WebAddress FindWebAddress(const std::string& i_Url);

// Never through a shell. Whether it worked is told a moment later.
void OpenInBrowser(const WebAddress& i_Address, std::function<void(bool i_bOpened)> i_OnDone);

void CopyText(const std::string& i_Text); // for other programs to paste
std::string CopiedText();                 // here or in another program

} // namespace engine
