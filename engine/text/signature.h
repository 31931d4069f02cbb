// Signatures (Ed25519): whoever holds a secret key can show that he is the one whom others know by its public half. All are
// hexadecimal digits.
//
//   const std::string secret = SigningKey::Make(), known = SigningKey::PublicHalf(secret);
//   IsSigned(text, SigningKey::Sign(text, secret), known)
#pragma once

#include <string>

namespace engine {

namespace SigningKey {
std::string Make();
std::string PublicHalf(const std::string& i_Secret);
std::string Sign(const std::string& i_Text, const std::string& i_Secret); // empty: that is no key
} // namespace SigningKey

// False also for what is no signature, or no key.
bool IsSigned(const std::string& i_Text, const std::string& i_Signature, const std::string& i_PublicHalf);

} // namespace engine
