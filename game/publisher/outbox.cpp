/*
 * Sends JSON messages to services and holds each one in a file until it was accepted or refused
 * for good. Send numbers a letter, writes it and queues it; OnCreated reads leftover files back in
 * after a restart. Nothing goes out before Begin, and Wait halts it again. One Deliver routine
 * runs for each service and posts its letters one after another, so they keep their order and a
 * service that is down holds up only its own.
 */
#include "game/publisher/outbox.h"

#include "engine/files/files.h"
#include "engine/random/random.h"
#include "engine/text/log.h"
#include "engine/text/text.h"
#include "engine/web/web.h"
#include "game/publisher/publisher.h"

#include <algorithm>
#include <charconv>

namespace game {

static constexpr size_t c_Kept = 1000; // the newest

static std::string Folder() {
    return Files::Join(Files::persistentData(), "outbox");
}
void Outbox::OnCreated() {
    QSingleton<Outbox>::OnCreated();
    for (const std::string& name : Files::List(Folder())) {
        std::string text;
        Json stored;
        const std::string file = Files::Join(Folder(), name);
        uint64_t number = 0;
        const bool bOurs = std::from_chars(name.data(), name.data() + name.size(), number).ec == std::errc();
        if (!bOurs || !Files::Read(file, text) || !Json::TryParse(text, stored) || !stored["message"].IsObject()) {
            Files::Delete(file); // half written when the machine went
            continue;
        }
        m_Letters.push_back({file, stored["service"].AsText(), stored["message"]});
        // With 000000000007 on disk the next number is at least 8, so a new letter does not
        // overwrite a stored one.
        m_Next = std::max(m_Next, number + 1);
    }
}

void Outbox::Keep(const Letter& i_Letter) {
    const std::string text = Json::Object({{"service", i_Letter.service}, {"message", i_Letter.message}}).Write();
    if (!Files::Write(i_Letter.file, text, true)) Log::Warning("[Outbox] {} cannot be written", i_Letter.file);
}
void Outbox::Send(const std::string& i_Service, const Json& i_Message) {
    Outbox* outbox = instance();
    if (!outbox || !Publisher::Get(i_Service)) return;
    Letter letter{Files::Join(Folder(), Format("{0:D12}", outbox->m_Next++)), i_Service, i_Message.Clone()};
    // Made once and stored with the letter, so a repeated attempt carries the same id.
    letter.message.Set("id", SecretHex(16)); // tells nothing of who sends it
    outbox->Keep(letter);
    // From the 1001st on, each new letter pushes out the oldest one, whichever service that was
    // for.
    outbox->m_Letters.push_back(std::move(letter));
    while (outbox->m_Letters.size() > c_Kept) outbox->Drop(outbox->m_Letters.begin());
    if (outbox->m_bBegun) outbox->DeliverTo(i_Service);
}
void Outbox::Drop(Letters::iterator i_Letter) {
    Files::Delete(i_Letter->file);
    m_Letters.erase(i_Letter);
}
void Outbox::ForgetAll() {
    if (Outbox* outbox = instance())
        while (!outbox->m_Letters.empty()) outbox->Drop(outbox->m_Letters.begin());
}
int Outbox::pendingCount() {
    return instance() ? int(instance()->m_Letters.size()) : 0;
}
// i_Change returns true if it altered the message; only then is the letter's file written again.
void Outbox::ChangeEach(const std::function<bool(Json&)>& i_Change) {
    if (Outbox* outbox = instance())
        for (Letter& letter : outbox->m_Letters)
            if (i_Change(letter.message)) outbox->Keep(letter);
}

void Outbox::Begin() {
    Outbox* outbox = instance();
    if (!outbox) return;
    outbox->m_bBegun = true;
    // Asking once per letter does no harm, as DeliverTo starts nothing while that service's
    // routine is running.
    for (const Letter& letter : outbox->m_Letters) outbox->DeliverTo(letter.service);
}
void Outbox::Wait() {
    // A request already under way is still seen to its end; the routine stops before the next one.
    if (Outbox* outbox = existing()) outbox->m_bBegun = false;
}
Outbox::Letters::iterator Outbox::FirstTo(const std::string& i_Service) {
    return std::ranges::find(m_Letters, i_Service, &Letter::service);
}
void Outbox::DeliverTo(const std::string& i_Service) {
    RoutineHandle& delivery = m_Deliveries[i_Service];
    if (!delivery.IsRunning()) StartRoutine(Deliver(i_Service), delivery);
}
// Takes the name by value, since the routine lives on after the call that started it.
Routine Outbox::Deliver(std::string i_Service) {
    // Searched again in each round: the list may change while the routine waits, and a kept
    // iterator would no longer be valid.
    for (auto first = FirstTo(i_Service); m_bBegun && first != m_Letters.end(); first = FirstTo(i_Service)) {
        const auto* service = Publisher::Get(i_Service);
        if (!service) co_return; // it has no address any more
        const std::string file = first->file;
        const Web::Headers headers{{"Content-Type", "application/json"}, {"Authorization", "Basic " + service->auth}};
        auto request = Web::Post(service->url, first->message.Write(), headers);
        while (!request->bDone) co_await NextFrame{};
        const int64_t status = request->status;
        // 404 drops the letter, as it would be refused again; 408, 429, 503 or no answer leave it
        // first in line for the next attempt.
        const bool bRefused = status >= 400 && status < 500 && status != 408 && status != 429;
        if (bRefused) Log::Warning("[Outbox] A message was refused with {}", status);
        const bool bGone = request->IsGood() || bRefused;
        const auto sent = std::ranges::find(m_Letters, file, &Letter::file); // the player may have taken back his yes
        if (bGone && sent != m_Letters.end()) Drop(sent);
        co_await RealSeconds{bGone ? secondsAfterMessage : secondsAfterFailure};
    }
}

} // namespace game

template struct engine::Class<game::Outbox>;
