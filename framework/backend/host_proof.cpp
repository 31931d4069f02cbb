#include "framework/backend/host_proof.h"

#include "engine/objects/loop.h"
#include "engine/random/random.h"
#include "engine/text/signature.h"
#include "engine/web/web.h"
#include "framework/backend/hosted_backend.h"

#include <algorithm>

namespace framework {

using namespace engine;

constexpr size_t c_QuestionLength = 64;

// Begins with what is signed, so that an answer to this question is never taken for anything else.
static std::string TextToSign(const std::string& i_Question, const Json& i_Addresses) {
    return "airgame host\n" + i_Question + "\n" + i_Addresses.Write();
}

Json HostProof::Answer(const Json& i_Request, const std::string& i_SecretKey,
                       const std::vector<std::string>& i_Addresses) {
    const std::string& question = i_Request["Question"].AsText();
    if (question.size() != c_QuestionLength) return Json::Object();
    Json addresses = Json::Array();
    for (const std::string& address : i_Addresses) addresses.Append(address);
    return Json::Object({{"Key", SigningKey::PublicHalf(i_SecretKey)},
                         {"Addresses", addresses},
                         {"Signature", SigningKey::Sign(TextToSign(question, addresses), i_SecretKey)}});
}

static HostProof::Outcome Judge(const WebRequest& i_Request, const std::string& i_Question) {
    if (!i_Request.status) return {};
    Json answer;
    if (const PlayFabErrorPtr error = HostedBackend::Read(i_Request.bytes(), answer))
        return {.bAnswered = error->Error != PlayFabErrorCode::Unknown}; // an older host refuses what he does not know
    const std::string& key = answer["Key"].AsText();
    const auto& addresses = answer["Addresses"].elements();
    const bool bHis = std::find(addresses.begin(), addresses.end(), Json(i_Request.address)) != addresses.end();
    const bool bGood = bHis && IsSigned(TextToSign(i_Question, answer["Addresses"]), answer["Signature"].AsText(), key);
    return {true, bGood ? key : ""};
}

engine::Answer<HostProof::Outcome> HostProof::Ask(const std::string& i_BaseAddress) {
    constexpr double c_Patience = 15; // s
    const std::string name = HostedBackend::SplitAddress(i_BaseAddress).first,
                      question = SecretHex(c_QuestionLength / 2);
    Web::KeepTo(name, "");
    // With a header for one address alone: else the answer might come from wherever a stranger sends us on to.
    const auto request = Web::Post(
        i_BaseAddress + (HostedBackend::c_CallFolder + 1) + c_Call, Json::Object({{"Question", question}}).Write(),
        {{"Content-Type", "application/json"}, {HostedBackend::c_TicketHeader, ""}}, c_Patience);
    engine::Answer<Outcome> answer;
    request->onDone = [answer, name, question, request](const WebRequest& i_Request) { // which lives until then
        const Outcome outcome = Judge(i_Request, question);
        if (!outcome.key.empty()) Web::KeepTo(name, i_Request.address);
        answer(outcome);
    };
    return answer;
}

} // namespace framework
