// The rows of daily tasks and achievements: the tables say what is asked, and here stands what it brings.
#include "backend/content/table_document.h"
#include "engine/text/errors.h"
#include "engine/text/text.h"

namespace backend {

// Each row of the table becomes three tasks, one per stage, with ids such as "<id>_early".
static const TableDocument s_DailyTasks("DailyTasks", "daily_tasks", [](const Table& i_Table) {
    struct Stage {
        // Serves twice: as the column that holds the target and as the ending of the id.
        const char* name;
        int fromLevel, toLevel, gold;
    };
    // The ranges of levels join without gap or overlap, and level 1 is in none of them. When a
    // stage is changed, its neighbour has to move along.
    static constexpr Stage c_Stages[] = {{"early", 2, 4, 2}, {"middle", 5, 9, 3}, {"late", 10, 999, 4}};
    constexpr int c_Silver = 150;  // which grows with prices
    constexpr int c_OtherTask = 1; // gold for another one instead: less than any of them pays
    constexpr int c_Films = 4;     // do a whole task
    Json rows = Json::Array();
    for (const Table::Row& row : i_Table.rows())
        for (const Stage& stage : c_Stages) {
            // A task pays in one currency and has 0 in the other. Everything but "gold" means
            // silver, so a late task pays either 4 gold or 150 silver.
            const bool bGold = row.Text("pays") == "gold";
            const int target = int(row.Number(stage.name));
            // An empty window reads as 0, and only then are films offered.
            const int window = int(row.Number("window"));
            const int films = window ? 0 : c_Films; // what it adds would be gone after the next battle
            // The two fields of a pair, such as "mnRV" and "MxRV", get the same number, so the
            // table fixes the exact amount.
            rows.Append(Json::Object({{"id", row.Text("id") + "_" + stage.name},
                                      {"mnl", stage.fromLevel},
                                      {"Mxl", stage.toLevel},
                                      {"mnCS", bGold ? 0 : c_Silver},
                                      {"MxCS", bGold ? 0 : c_Silver},
                                      {"grows", true},
                                      {"mnCP", bGold ? stage.gold : 0},
                                      {"MxCP", bGold ? stage.gold : 0},
                                      {"mnCh", c_OtherTask},
                                      {"MxCh", c_OtherTask},
                                      {"mnAC", films},
                                      {"MxAC", films},
                                      {"mnRV", target},
                                      {"MxRV", target},
                                      {"t", row.Text("type")},
                                      {"sN", window},
                                      {"con", row.Has("class") ? row.Text("class") : "none"}}));
        }
    return rows;
});

// Every achievement has the same five steps with the same rewards; the table only sets the
// progress that each step asks for.
static const TableDocument s_Achievements("AchievementsV2", "achievements", [](const Table& i_Table) {
    struct Step {
        const char *column, *type, *id;
        int amount;
    };
    // The order counts, because the number of a step is its position here. Each column named must
    // exist in the table, or Text throws.
    static constexpr Step c_Steps[] = {{"step1", "Currency", "vcs", 250},
                                       {"step2", "Currency", "vcp", 5},
                                       {"step3", "RandomAircraftCards", "any", 15},
                                       {"step4", "Currency", "vcp", 15},
                                       {"step5", "Currency", "vcp", 40}};
    Json rows = Json::Array();
    for (const Table::Row& row : i_Table.rows()) {
        Json steps = Json::Array(), conditions = Json::Array();
        // The number is taken from the size before the step is appended, so it runs from 1 to 5.
        for (const Step& step : c_Steps)
            steps.Append(Json::Object(
                {{"step", int(steps.size()) + 1},
                 {"progressToClaim", int(row.Number(step.column))},
                 {"rewards",
                  Json::Array({Json::Object(
                      {{"type", step.type}, {"id", step.id}, {"amount", step.amount}, {"grows", true}})})}}));
        // A condition is optional and has the form "type:value". With no colon, or with two, there
        // are not exactly two parts, and the error quotes the whole text.
        if (row.Has("condition")) {
            const std::vector<std::string> parts = Split(row.Text("condition"), ':');
            if (parts.size() != 2) throw FormatError("'" + row.Text("condition") + "' is no condition with a value");
            conditions.Append(Json::Object({{"type", parts[0]}, {"value", parts[1]}}));
        }
        // The task inside carries the same id as the achievement. Without a condition its list is
        // empty, but still present.
        rows.Append(Json::Object(
            {{"id", row.Text("id")},
             {"enabled", true},
             {"task", Json::Object({{"id", row.Text("id")}, {"type", row.Text("word")}, {"conditions", conditions}})},
             {"steps", steps},
             {"dependencyFeatures", Json::Array()}}));
    }
    return rows;
});

} // namespace backend
