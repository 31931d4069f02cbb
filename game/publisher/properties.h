// These properties are what a publisher's service has computed about this player, such as what he has paid: asked once
// after each login, and kept for whoever wants to know. Nobody waits for it, and without an answer all is 0.
#pragma once

#include "framework/runtime/singleton.h"
#include "game/common/namespace.h"

#include <optional>
#include <string>
#include <vector>

namespace game {

struct PublisherProperties {
    std::string appVersion, deviceName;
    int64_t lastActive = 0, campaign = 0, secondsSinceRegistration = 0, firstBattle = 0; // moments: s since 1970
    int32_t gold = 0, silver = 0, tokens = 0, level = 0, tierAircrafts = 0;
    std::vector<std::string> aircrafts;
    int64_t secondsSincePayment = 0;
    // Payments in the last so many days, and what is to be expected in the next 28.
    int32_t goldPackSum = 0, goldPackCount = 0, count = 0, count3 = 0, count7 = 0, count28 = 0;
    int32_t most = 0, most3 = 0, most5 = 0, most7 = 0, most10 = 0, most14 = 0, most21 = 0, most28 = 0, mostInStore7 = 0;
    int32_t sum = 0, sum3 = 0, sum7 = 0, sum28 = 0, expected28 = 0;
    void Visit(Fields& v);
    static std::optional<PublisherProperties> Read(const std::string& i_Answer, int64_t i_Player); // none: no answer
};

class PropertiesOfPlayer : public QSingleton<PropertiesOfPlayer> {
public:
    void Refresh(); // while one is under way, another one changes nothing
    const PublisherProperties& properties() const { return m_Properties; }
    bool IsRefreshing() const { return m_Asking.IsRunning(); }
    float secondsBetweenTries = 5;

private:
    Routine Ask(int64_t i_Player);
    int64_t m_Player = 0; // whose they are
    PublisherProperties m_Properties;
    RoutineHandle m_Asking;
};

} // namespace game
