/*
 * Turns a raw string into an address fit to be shown and opened, hands it to the system's opener,
 * and exchanges text with the clipboard. FindWebAddress escapes first and lets curl parse the
 * escaped text, so host and text describe the same string.
 */
#include "engine/web/browser.h"

#include "engine/files/process.h"
#include "engine/objects/loop.h"

#include <SDL.h>
#include <curl/curl.h>
#include <fmt/format.h>

#include <algorithm>
#include <string_view>
#include <thread>

namespace engine {

// Letters of other scripts can look like those of a host that one knows.
static bool IsPlainHost(std::string_view i_Host) {
    return std::all_of(i_Host.begin(), i_Host.end(), [](char c) {
        return isalnum(uint8_t(c)) || std::string_view("-._:[]").find(c) != std::string_view::npos;
    });
}

WebAddress FindWebAddress(const std::string& i_Url) {
    WebAddress found;
    for (char c : i_Url) {
        if (uint8_t(c) <= ' ' || c == 127 || c == '\\') return {}; // browsers read these in ways of their own
        const bool bPlain = uint8_t(c) < 128 && std::string_view("\"'<>^`{|}").find(c) == std::string_view::npos;
        // Works on bytes, so a letter of two bytes becomes two codes.
        found.text += bPlain ? std::string(1, c) : fmt::format("%{:02X}", uint8_t(c));
    }
    CURLU* parts = curl_url();
    char *host = nullptr, *scheme = nullptr;
    if (curl_url_set(parts, CURLUPART_URL, found.text.c_str(), CURLU_DISALLOW_USER) == CURLUE_OK &&
        curl_url_get(parts, CURLUPART_SCHEME, &scheme, 0) == CURLUE_OK &&
        (scheme == std::string("http") || scheme == std::string("https")) &&
        curl_url_get(parts, CURLUPART_HOST, &host, 0) == CURLUE_OK && IsPlainHost(host))
        found.host = host;
    curl_free(host);
    curl_free(scheme);
    curl_url_cleanup(parts);
    // Without a host the text is dropped too, so a refused address is empty in both.
    return found ? found : WebAddress();
}

void OpenInBrowser(const WebAddress& i_Address, std::function<void(bool)> i_OnDone) {
    std::thread([url = i_Address.text, done = std::move(i_OnDone)] {
        const bool bOpened = LeaveRunning({"xdg-open", url}, 3);
        // The opener runs on a thread of its own; its result goes through the loop, so the
        // callback does not run on that thread.
        if (done) Loop::Post([done, bOpened] { done(bOpened); });
    }).detach();
}

void CopyText(const std::string& i_Text) {
    SDL_SetClipboardText(i_Text.c_str());
}
std::string CopiedText() {
    char* text = SDL_GetClipboardText();
    std::string copied = text ? text : "";
    // SDL hands over the memory, so it is freed here, after the copy is made.
    SDL_free(text);
    return copied;
}

} // namespace engine
