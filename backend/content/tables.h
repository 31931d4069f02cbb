// The tables under content/documents/tables, from which the rows of every level are computed. A table is a text: comments
// behind "#", a line of column names, then rows; columns are parted by blanks, "-" is nothing.
#pragma once

#include "engine/json/json.h"

#include <map>
#include <string>
#include <vector>

namespace backend {
using namespace engine;

class Table {
public:
    class Row {
    public:
        std::string Text(const char* i_Column) const; // throws for an unknown column
        double Number(const char* i_Column) const;    // 0 for "-"; throws for what is no number
        bool Has(const char* i_Column) const { return !Text(i_Column).empty(); }

        const std::string& place() const { return m_Place; } // "aircraft, line 8"

    private:
        friend class Table;
        std::map<std::string, std::string> m_Values;
        std::string m_Place, m_Columns; // for error messages
    };
    static Table Parse(const std::string& i_Text, const std::string& i_Name); // throws FormatError with the line
    const std::string& name() const { return m_Name; }
    const std::vector<Row>& rows() const { return m_Rows; }
    bool HasColumn(const char* i_Column) const; // a host may have his own table from before there was one
    const Row& Find(const char* i_Column, const std::string& i_Value) const;

private:
    std::string m_Name;
    std::vector<Row> m_Rows;
};

struct Tables {
    Table aircraft, tiers, guns, armaments;
};
// The documents of aircraft and items, by key.
std::map<std::string, Json> ComputeLevelRows(const Tables& i_Tables);

} // namespace backend
