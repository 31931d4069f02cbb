/*
 * Keeps a smoothed latency for the enabled match locations. Begin creates a ping object per
 * location and starts its endless Measure routine, which sends a few datagrams, averages the
 * echoes and hands the result to Take. StartAll begins with the title data at hand and then
 * fetches newer data, starting over if the locations differ. GetBestPing and GetLatencies read the
 * current values and wait for nothing.
 */
#include "game/menu/matchmaking/latency.h"

#include "engine/json/json.h"
#include "engine/text/text.h"
#include "engine/udp/datagram.h"
#include "framework/backend/account.h"
#include "framework/backend/data_cache.h"
#include "framework/backend/documents.h"
#include "framework/backend/hosted_backend.h"
#include "framework/runtime/static_configuration.h"

#include <fmt/format.h>

#include <cmath>

namespace game {

void GameLiftServerPing::Take(int i_Milliseconds) {
    const bool bFailed = i_Milliseconds < 1;
    // A failure after a known value is blended in as invalidPingValue, so a place gets worse step
    // by step. Without a value, or with a penalty below 1, the place ends up with no value.
    const int counted = bFailed && m_bHasValue ? settings.invalidPingValue : i_Milliseconds;
    if (counted < 1) {
        m_bHasValue = false;
        m_Value = 0;
        return;
    }
    const float factor = std::clamp(settings.lastValueFactor, 0.f, 1.f);
    // The value moves by a share of the difference: from 100 with a new 60 and a factor of 0.25 it
    // goes to 90. The first value is taken whole.
    if (std::exchange(m_bHasValue, true))
        m_Value = int(std::nearbyint(float(m_Value) + float(counted - m_Value) * factor));
    else
        m_Value = counted;
}

Routine GameLiftServerPing::Measure() {
    for (;;) {
        double total = 0;
        int answered = 0;
        for (int attempt = 0; attempt < std::max(settings.numAttempts, 1); ++attempt) {
            if (attempt) co_await RealSeconds{float(std::max(settings.attemptsInterval, 0)) * 0.001f};
            engine::Answer<double> echo;
            SendForEcho(addresses, port, settings.message.empty() ? "ping" : settings.message,
                        std::max(settings.timeout, 1), echo);
            co_await echo;
            if (echo.value() < 0) continue;
            total += echo.value();
            ++answered;
        }
        // Lost echoes are left out of the average: 40 and 60 out of three attempts give 100 / 2 /
        // 2 = 25. The floor of 1 keeps a very near place from being read by Take as a failure.
        Take(answered ? std::max(int(std::nearbyint(total / answered / 2)), 1) : -1);
        co_await RealSeconds{std::max(settings.interval, 0.f)};
    }
}

// A text form of the enabled locations, so that two states of the title data can be compared.
static std::string Beacons() {
    std::string all;
    for (const auto& location : GamePlayFab::Get<PTD_AwsGameLiftSetup>()->locations)
        if (location.bEnabled)
            all += fmt::format("{} {} {} {}|", location.id, location.pingEndpoint.domain,
                               Join(location.pingEndpoint.addresses, " "), location.pingEndpoint.port);
    return all;
}
void GameLiftAdvancedPing::StartAll() {
    m_bRuns = true;
    Begin();
    AskForPlaces();
}
// Places come and go while somebody plays, and the title data is as old as the login. At home there are none to ask about.
void GameLiftAdvancedPing::AskForPlaces() {
    const std::string key = PTD_AwsGameLiftSetup::c_Key;
    if (GamePlayFab::Get<PTD_AwsGameLiftSetup>()->locations.empty()) return;
    Ref<GameLiftAdvancedPing> self = this;
    ZoPlayFabManager::GetTitleDataMain(
        Json::Array({key}),
        [self, key](const Json& i_Result) {
            // The answer may come after this object or the title data is gone. After StopAll the
            // new data is still stored, but no measuring starts.
            if (!self || !CurrentTitleData()) return;
            const std::string before = Beacons();
            CurrentTitleData()->ParseTitleData({{key, i_Result["Data"][key]}});
            // Begin throws the measured values away, so it runs again just when the locations have
            // changed.
            if (self->m_bRuns && Beacons() != before) self->Begin();
        },
        nullptr);
}
void GameLiftAdvancedPing::Begin() {
    // Destroying the old pings stops their routines.
    m_Pings.clear();
    // A place without an address is the host that the game plays at.
    const std::string& address = RemoteStaticConf::RemoteBaseUrl;
    const auto [host, seen] = HostedBackend::SplitAddress(address);
    const int port = address.starts_with("https://") ? HostedBackend::c_DefaultPort : seen; // proxies pass no echoes on
    for (const auto& location : GamePlayFab::Get<PTD_AwsGameLiftSetup>()->locations) {
        if (!location.bEnabled) continue;
        auto ping = std::make_unique<GameLiftServerPing>();
        ping->locationId = location.id;
        ping->addresses = location.pingEndpoint.addresses;
        if (ping->addresses.empty())
            ping->addresses = {location.pingEndpoint.domain.empty() ? host : location.pingEndpoint.domain};
        // Port 0 means none was given, and the port worked out above is used.
        ping->port = location.pingEndpoint.port ? location.pingEndpoint.port : port;
        ping->settings = GamePlayFab::Get<PTD_GameLiftAdvancedPingSettings>()->ping;
        // The routine works on the ping object itself. It lives on the heap, so its address stays
        // the same when m_Pings grows.
        StartRoutine(ping->Measure(), ping->m_Measuring);
        m_Pings.push_back(std::move(ping));
    }
}
void GameLiftAdvancedPing::StopAll() {
    m_bRuns = false;
    for (const auto& ping : m_Pings) ping->m_Measuring.Stop();
}

// On equal values the earlier location wins. The pointer is good until Begin rebuilds the list.
const GameLiftServerPing* GameLiftAdvancedPing::GetBestPing() const {
    const GameLiftServerPing* best = nullptr;
    for (const auto& ping : m_Pings)
        if (ping->bHasValue() && (!best || ping->value() < best->value())) best = ping.get();
    return best;
}
Json GameLiftAdvancedPing::GetLatencies() const {
    Json latencies = Json::Array();
    for (const auto& ping : m_Pings)
        if (ping->bHasValue())
            latencies.Append(Json::Object({{"locationId", ping->locationId}, {"latency", ping->value()}}));
    return latencies;
}

} // namespace game
