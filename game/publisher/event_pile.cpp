/*
 * Gathers table rows as JSON in m_Rows and hands them to the Outbox as one message; apart from
 * that, CountLogin reports registration and logins to the same service. Insert, Lookup and Ensure
 * differ only in the operation that Add writes. The Row they return is a position in the pile,
 * which later columns can name instead of a value.
 */
#include "game/publisher/event_pile.h"

#include "engine/files/preferences.h"
#include "engine/text/date_time.h"
#include "game/publisher/outbox.h"
#include "game/publisher/publisher.h"
#include "game/publisher/tamblor.h"

namespace game {

static constexpr const char* c_Statistics = "statistics";

EventPile::Row EventPile::Add(const char* i_Operation, const std::string& i_Schema, const std::string& i_Table,
                              const Columns& i_Columns) {
    Json columns = Json::Array();
    for (const auto& [name, value] : i_Columns) {
        const Row* row = std::get_if<Row>(&value);
        // A column that points to the first row of the pile becomes {"n": "os_family_id", "ref":
        // 0}; one with a value of its own carries it under "v".
        columns.Append(row ? Json::Object({{"n", name}, {"ref", row->place}})
                           : Json::Object({{"n", name}, {"v", std::get<Json>(value)}}));
    }
    m_Rows.Append(Json::Object({{"ts", DateTime::UtcNow().unixSeconds()},
                                {"sch", i_Schema},
                                {"tbl", i_Table},
                                {"op", i_Operation},
                                {"col", columns}}));
    return {int(m_Rows.size()) - 1};
}
EventPile::Row EventPile::Insert(const std::string& i_Schema, const std::string& i_Table, const Columns& i_Columns) {
    return Add("insert", i_Schema, i_Table, i_Columns);
}
EventPile::Row EventPile::Lookup(const std::string& i_Schema, const std::string& i_Table, const Columns& i_Columns) {
    return Add("lookup", i_Schema, i_Table, i_Columns);
}
EventPile::Row EventPile::Ensure(const std::string& i_Schema, const std::string& i_Table, const Columns& i_Columns) {
    return Add("ensure", i_Schema, i_Table, i_Columns);
}
void EventPile::Commit() {
    Outbox::Send(c_Statistics, Json::Object({{"method", "event/track"}, {"params", Json::Object({{"data", m_Rows}})}}));
    // Places count from 0 again, so a Row from before Commit must not be used in the next pile.
    m_Rows = Json::Array();
}

void CountLogin() {
    static constexpr const char* c_Registration = "registrationTs";
    const PublisherEnvironment* service = Publisher::Get(c_Statistics);
    // Leaving before the preference is written means that the registration is counted by the first
    // login that finds the service.
    if (!service) return;
    auto count = [&](const char* i_Method, Json i_Values) {
        i_Values.Set("app", service->appName);
        Outbox::Send(c_Statistics, Json::Object({{"method", i_Method}, {"params", i_Values}}));
    };
    if (!Preferences::Has(c_Registration)) {
        // Has to be stored before the login below reads it; later logins send this same time
        // along.
        Preferences::SetInt(c_Registration, int32_t(DateTime::UtcNow().unixSeconds()));
        Preferences::Save();
        count("stats/registration", Json::Object());
    }
    count("stats/login", Json::Object({{"registrationTs", Preferences::GetInt(c_Registration)},
                                       {"playerId", std::to_string(Tamblor::UserId())}}));
}

} // namespace game
