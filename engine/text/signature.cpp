/*
 * Makes and checks Ed25519 signatures with OpenSSL, with keys and signatures as lower-case
 * hexadecimal text. Signing and checking both get their key from ReadKey, make OpenSSL's one-step
 * call and answer a failure with an empty string or false. The unique_ptrs free OpenSSL's objects
 * on each way out.
 */
#include "engine/text/signature.h"

#include "engine/random/random.h"

#include <openssl/evp.h>

#include <cstdint>
#include <memory>
#include <vector>

namespace engine {

namespace {

using Bytes = std::vector<uint8_t>;
using Key = std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)>;
using Context = std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)>;
// Fixed by Ed25519: a secret key and a public half are 64 digits each as text, a signature 128.
constexpr size_t c_KeyBytes = 32, c_SignatureBytes = 64;

std::string ToHex(const Bytes& i_Bytes) {
    std::string text;
    for (const uint8_t byte : i_Bytes) {
        text += "0123456789abcdef"[byte >> 4];
        text += "0123456789abcdef"[byte & 15];
    }
    return text;
}
Bytes FromHex(const std::string& i_Text) { // anything else: no bytes
    // Looked through first, so stoi below meets nothing but pairs of digits and cannot throw.
    // Capital letters are refused too.
    if (i_Text.size() % 2 || i_Text.find_first_not_of("0123456789abcdef") != i_Text.npos) return {};
    Bytes bytes;
    for (size_t i = 0; i < i_Text.size(); i += 2) bytes.push_back(uint8_t(std::stoi(i_Text.substr(i, 2), nullptr, 16)));
    return bytes;
}

// OpenSSL's functions for a raw secret and a raw public key have the same type, so i_Read can be
// either. A text of the wrong length gives a null key, which callers test before they use it.
Key ReadKey(const std::string& i_Hex, decltype(&EVP_PKEY_new_raw_private_key) i_Read) {
    const Bytes bytes = FromHex(i_Hex);
    return {bytes.size() == c_KeyBytes ? i_Read(EVP_PKEY_ED25519, nullptr, bytes.data(), bytes.size()) : nullptr,
            &EVP_PKEY_free};
}
const uint8_t* BytesOf(const std::string& i_Text) {
    return reinterpret_cast<const uint8_t*>(i_Text.data());
}

} // namespace

std::string SigningKey::Make() {
    return SecretHex(c_KeyBytes); // any number is a key
}
std::string SigningKey::PublicHalf(const std::string& i_Secret) {
    const Key key = ReadKey(i_Secret, &EVP_PKEY_new_raw_private_key);
    Bytes half(c_KeyBytes);
    size_t size = half.size();
    return key && EVP_PKEY_get_raw_public_key(key.get(), half.data(), &size) == 1 ? ToHex(half) : "";
}
std::string SigningKey::Sign(const std::string& i_Text, const std::string& i_Secret) {
    const Key key = ReadKey(i_Secret, &EVP_PKEY_new_raw_private_key);
    const Context context(EVP_MD_CTX_new(), &EVP_MD_CTX_free);
    Bytes signature(c_SignatureBytes);
    size_t size = signature.size();
    // No digest is named because Ed25519 does its own hashing; the text therefore goes in whole,
    // not piece by piece.
    const bool bGood = key && EVP_DigestSignInit(context.get(), nullptr, nullptr, nullptr, key.get()) == 1 &&
                       EVP_DigestSign(context.get(), signature.data(), &size, BytesOf(i_Text), i_Text.size()) == 1;
    return bGood ? ToHex(signature) : "";
}

bool IsSigned(const std::string& i_Text, const std::string& i_Signature, const std::string& i_PublicHalf) {
    const Key key = ReadKey(i_PublicHalf, &EVP_PKEY_new_raw_public_key);
    const Context context(EVP_MD_CTX_new(), &EVP_MD_CTX_free);
    const Bytes signature = FromHex(i_Signature);
    // OpenSSL may also answer with a negative number, which would count as true, so each result is
    // compared with 1.
    return key && signature.size() == c_SignatureBytes &&
           EVP_DigestVerifyInit(context.get(), nullptr, nullptr, nullptr, key.get()) == 1 &&
           EVP_DigestVerify(context.get(), signature.data(), signature.size(), BytesOf(i_Text), i_Text.size()) == 1;
}

} // namespace engine
