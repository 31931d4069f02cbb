/*
 * Hashes a text and writes each byte as two digits, high half first; a byte of 10 gives "0a",
 * which keeps the length fixed.
 */
#include "engine/text/digest.h"

#include <openssl/sha.h>

namespace engine {

std::string Digest(std::string_view i_Text) {
    unsigned char digest[SHA256_DIGEST_LENGTH];
    SHA256(reinterpret_cast<const unsigned char*>(i_Text.data()), i_Text.size(), digest);
    std::string text;
    for (unsigned char byte : digest) {
        text += "0123456789abcdef"[byte >> 4];
        text += "0123456789abcdef"[byte & 15];
    }
    return text;
}

} // namespace engine
