// Rows for the tables of a publisher's statistics, of which later ones may refer to earlier ones. They travel as one:
//
//   EventPile pile;
//   const auto family = pile.Ensure("mobile", "os_family", {{"name", "Linux"}});
//   pile.Insert("mobile", "login", {{"os_family_id", family}, {"player_id", 1337}});
//   pile.Commit();                                                  // and gone only after the answer
#pragma once

#include "engine/json/json.h"
#include "game/common/namespace.h"

#include <string>
#include <variant>
#include <vector>

namespace game {

class EventPile {
public:
    struct Row { // of this pile
        int place = 0;
    };
    struct Column {
        std::string name;
        std::variant<Json, Row> value;
        Column(std::string i_Name, Row i_Row) : name(std::move(i_Name)), value(i_Row) {}
        template <class T>
        Column(std::string i_Name, T i_Value) : name(std::move(i_Name)), value(Json(std::move(i_Value))) {}
    };
    using Columns = std::vector<Column>;
    Row Insert(const std::string& i_Schema, const std::string& i_Table, const Columns& i_Columns);
    Row Lookup(const std::string& i_Schema, const std::string& i_Table, const Columns& i_Columns);
    Row Ensure(const std::string& i_Schema, const std::string& i_Table, const Columns& i_Columns); // one is enough
    const Json& rows() const { return m_Rows; }
    void Commit();

private:
    Row Add(const char* i_Operation, const std::string& i_Schema, const std::string& i_Table, const Columns& i_Columns);
    Json m_Rows = Json::Array();
};

void CountLogin(); // and before the first one on this machine the registration

} // namespace game
