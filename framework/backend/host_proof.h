// A host shows that he is the one whom this game knows, before it tells him anything that opens an account. He signs a question
// that is new each time, together with the addresses under which players reach him. So whoever passes the question on to the real
// host gets an answer that is of no use to him: his own address is not in it.
//
//   const auto proof = HostProof::Ask("http://192.168.0.7:42637/");
//   co_await proof;
//   if (proof.value().key == known) ...                                      // it is he
#pragma once

#include "engine/json/json.h"
#include "engine/objects/routine.h"

#include <string>
#include <vector>

namespace framework::HostProof {

struct Outcome {
    bool bAnswered = false; // else nobody is there
    std::string key;        // the public half of his; empty: he has shown nothing that can be believed
};
// From now on the game reaches this host under the number that has answered, whatever his name leads to later.
engine::Answer<Outcome> Ask(const std::string& i_BaseAddress);

// The host's half: what he answers to the call.
constexpr const char* c_Call = "ProveHost";
engine::Json Answer(const engine::Json& i_Request, const std::string& i_SecretKey,
                    const std::vector<std::string>& i_Addresses);

} // namespace framework::HostProof
