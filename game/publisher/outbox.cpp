#include "game/publisher/outbox.h"

#include "engine/files/files.h"
#include "engine/random/random.h"
#include "engine/text/log.h"
#include "engine/text/text.h"
#include "engine/web/web.h"
#include "game/publisher/publisher.h"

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
    letter.message.Set("id", SecretHex(16)); // tells nothing of who sends it
    outbox->Keep(letter);
    outbox->m_Letters.push_back(std::move(letter));
    while (outbox->m_Letters.size() > c_Kept) outbox->DropFirst();
}
void Outbox::DropFirst() {
    Files::Delete(m_Letters.front().file);
    m_Letters.pop_front();
}
void Outbox::ForgetAll() {
    if (Outbox* outbox = instance())
        while (!outbox->m_Letters.empty()) outbox->DropFirst();
}
int Outbox::pendingCount() {
    return instance() ? int(instance()->m_Letters.size()) : 0;
}
void Outbox::ChangeEach(const std::function<bool(Json&)>& i_Change) {
    if (Outbox* outbox = instance())
        for (Letter& letter : outbox->m_Letters)
            if (i_Change(letter.message)) outbox->Keep(letter);
}

void Outbox::Begin() {
    if (Outbox* outbox = instance()) outbox->StartRoutine(outbox->Deliver(), outbox->m_Delivery);
}
Routine Outbox::Deliver() {
    while (true) {
        const auto* service = m_Letters.empty() ? nullptr : Publisher::Get(m_Letters.front().service);
        if (!service) {
            co_await RealSeconds{m_Letters.empty() ? 0 : secondsAfterFailure};
            continue;
        }
        const std::string file = m_Letters.front().file;
        const Web::Headers headers{{"Content-Type", "application/json"}, {"Authorization", "Basic " + service->auth}};
        auto request = Web::Post(service->url, m_Letters.front().message.Write(), headers);
        while (!request->bDone) co_await NextFrame{};
        const int64_t status = request->status;
        const bool bRefused = status >= 400 && status < 500 && status != 408 && status != 429;
        if (bRefused) Log::Warning("[Outbox] A message was refused with {}", status);
        const bool bGone = request->IsGood() || bRefused;
        if (bGone && !m_Letters.empty() && m_Letters.front().file == file) DropFirst();
        co_await RealSeconds{bGone ? secondsAfterMessage : secondsAfterFailure};
    }
}

} // namespace game

template struct engine::Class<game::Outbox>;
