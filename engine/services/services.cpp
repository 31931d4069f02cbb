#include "engine/services/services.h"

#include "engine/files/files.h"
#include "engine/objects/loop.h"
#include "engine/random/random.h"
#include "engine/text/log.h"
#include "engine/time/clock.h"

#include <unordered_map>

namespace engine {

namespace {

using Table = std::unordered_map<std::type_index, std::unique_ptr<Service>>;
template <class T>
std::pair<const std::type_index, std::unique_ptr<Service> (*)()> StandIn() {
    return {typeid(T), []() -> std::unique_ptr<Service> { return std::make_unique<T>(); }};
}
Table& AllServices() {
    static Table table;
    static const bool s_bOnce = (Loop::AtReset([] { AllServices().clear(); }), true);
    (void)s_bOnce;
    return table;
}

} // namespace

Service& Services::Find(std::type_index i_Type) {
    static const std::unordered_map<std::type_index, std::unique_ptr<Service> (*)()> standIns{
        StandIn<SignIn>(), StandIn<KeyChain>(), StandIn<Store>(), StandIn<Advertisements>(), StandIn<LocalNotifications>(),
        StandIn<Analytics>(), StandIn<CrashReports>(), StandIn<Support>(), StandIn<Consent>(), StandIn<Sharing>()};
    auto& service = AllServices()[i_Type];
    if (!service) service = standIns.at(i_Type)();
    return *service;
}
void Services::Put(std::type_index i_Type, std::unique_ptr<Service> i_Service) { AllServices()[i_Type] = std::move(i_Service); }

void SignIn::Login(Network, bool, std::function<void(bool, std::string)> i_Done) {
    Loop::Post([i_Done] { i_Done(false, "cancelled"); });
}
void Store::Buy(const std::string& i_Id, std::function<void(bool, std::string)> i_Done) {
    bool bKnown = std::any_of(m_Products.begin(), m_Products.end(), [&](const StoreProduct& p) { return p.id == i_Id; });
    Loop::Post([i_Done, bKnown] { i_Done(bKnown, bKnown ? "local-" + SecretHex(8) : "unknown product"); });
}
void Advertisements::Show(const std::string&, std::function<void(bool)> i_Done) {
    m_bReady = false;
    double end = Clock::unscaledTime + 3;
    auto wait = std::make_shared<std::function<void()>>();
    *wait = [=, self = std::weak_ptr(wait)] {
        if (Clock::unscaledTime >= end) return i_Done(true);
        if (auto again = self.lock()) Loop::Post([again] { (*again)(); });
    };
    Loop::Post([wait] { (*wait)(); });
}
void LocalNotifications::AskPermission(std::function<void(bool)> i_Done) {
    Loop::Post([i_Done] { i_Done(true); });
}
void Analytics::Event(const std::string& i_Name, const Json& i_Values) { Log::Info("[Analytics] {} {}", i_Name, i_Values.IsNull() ? "" : i_Values.Write()); }
void Analytics::Purchase(const std::string& i_ProductId, double i_Price, const std::string& i_Currency) {
    Log::Info("[Analytics] purchase {} {} {}", i_ProductId, i_Price, i_Currency);
}
void Analytics::Flow(const std::string& i_Currency, double i_Amount, const std::string& i_Kind, const std::string& i_Item) {
    Log::Info("[Analytics] flow {} {} {} {}", i_Currency, i_Amount, i_Kind, i_Item);
}
void CrashReports::Note(const std::string& i_Line) {
    m_Lines.push_back(i_Line);
    if (m_Lines.size() > 200) m_Lines.erase(m_Lines.begin(), m_Lines.begin() + 100);
}
std::string CrashReports::Report() const {
    std::string text;
    for (const auto& [key, value] : m_Keys) text += key + ": " + value + "\n";
    for (const std::string& line : m_Lines) text += line + "\n";
    return text;
}
void Consent::Ask(std::function<void(bool)> i_Done) {
    Loop::Post([i_Done] { i_Done(true); });
}
void Sharing::SavePicture(const std::string& i_Path, std::function<void(bool)> i_Done) {
    std::string bytes;
    bool bGood = Files::Read(i_Path, bytes) &&
                 Files::Write(Files::Join(Files::persistentData(), "pictures/" + DateTime::Now().Format("yyyyMMdd-HHmmss") + ".png"), bytes);
    Loop::Post([i_Done, bGood] { i_Done(bGood); });
}

} // namespace engine
