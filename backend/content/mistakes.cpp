/*
 * Reads the title data as the game would and lists what is wrong with it, one line of text for
 * each finding. A Search first notes which file each document came from and which texts exist,
 * then parses the documents with the game's classes and follows the names in them to rewards,
 * chests, signs, themes and aircraft files. Findings are gathered in one list, most by way of
 * Tell, which adds file and line where it can. Questions that need a player are put to a state
 * with no money and no progress.
 */
#include "backend/content/mistakes.h"

#include "engine/files/files.h"
#include "engine/json/json_fields.h"
#include "engine/objects/asset.h"
#include "engine/text/text.h"
#include "engine/text/xml.h"
#include "engine/ui/icons.h"
#include "framework/backend/document_family.h"
#include "framework/core/dictionary_reader.h"
#include "game/economy/store/rewards.h"
#include "game/meta/events/task_words.h"
#include "game/records/stored_forms.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/hangar/hangar.h"
#include "game/titledata/store/chests.h"

#include <algorithm>
#include <array>
#include <filesystem>
#include <set>

namespace backend {

using game::Reward;

namespace {

// The title data alone, as rules ask for it: whether something exists depends on no player.
class NobodysState final : public game::PlayerState {
public:
    // Keeps a reference only, so the content has to outlive this.
    explicit NobodysState(const Content& i_Content) : m_Content(i_Content) {}
    int32_t Balance(game::Currency::Kind) override { return 0; }
    // Changes are dropped, so no question can influence the answer to the next.
    void ChangeBalance(game::Currency::Kind, int64_t) override {}
    int32_t Statistic(const char*) override { return 0; }
    void SetStatistic(const char*, int32_t) override {}

private:
    framework::ZoGamePlayFabPlayerDataEntry& Document(const std::string& i_Key, MakeDocument i_Make) override {
        // Made blank at the first request and then kept: the reference handed out stays valid, and
        // whoever asks again gets the same document.
        auto& document = m_Documents[i_Key];
        if (!document) document = i_Make();
        return *document;
    }
    const framework::ZoGamePlayFabTitleDataEntry& TitleDocument(const std::string& i_Key,
                                                                MakeTitleDocument i_Make) override {
        // Goes through the content's own store, so a document parsed here is the one that Get
        // returns later.
        return m_Content.Entry(i_Key, i_Make);
    }
    const Content& m_Content;
    std::map<std::string, std::unique_ptr<framework::ZoGamePlayFabPlayerDataEntry>> m_Documents;
};

// Good for one Run, which moves the list of findings out. The constructor has to gather files and
// texts first, since the checks rely on both.
class Search {
public:
    Search(const Content& i_Content, const std::vector<std::string>& i_Folders)
        : m_Content(i_Content), m_State(i_Content) {
        // Documents are kept by bare name, tables by their path within the folder, as in
        // "tables/aircraft.txt"; Tell must be given the same form. A later folder replaces an
        // entry of an earlier one, so findings point to the file that took its place.
        for (const std::string& folder : i_Folders)
            for (const std::string& path : Files::ListTree(folder))
                if (path.ends_with(".json") || path.ends_with(".txt"))
                    m_Files[path.ends_with(".txt") ? path : std::string(std::filesystem::path(path).stem())] =
                        Files::Join(folder, path);
        std::string english;
        Files::Read(Files::Join(Assets::root(), "Localization/English.txt"), english);
        for (const auto& [key, text] : framework::QDictionaryByteReader(english).ReadDictionary()) m_Texts.insert(key);
        for (const auto& [key, document] : i_Content.texts())
            if (key.starts_with("Localization")) {
                const Json rows = Json::Parse(document);
                // In lower case, because LookAtNames lowers its keys before it asks.
                for (const Json& row : rows.elements()) m_Texts.insert(ToLower(row["id"].AsText()));
            }
    }
    std::vector<std::string> Run() {
        for (const auto& [key, text] : m_Content.texts()) {
            // These hold only texts, which the constructor has read already.
            if (key.starts_with("Localization")) continue;
            ReadAll<framework::ZoGamePlayFabTitleDataEntry>(key, text);
            LookAtRewards(key, Json::Parse(text));
        }
        const Json& start = m_Content.newAccount();
        // Documents of a new account are the player's, hence the other base class. They lie inside
        // one file, so findings are told under new_account and not under their own key.
        for (const auto& [key, document] : start["documents"].members())
            ReadAll<framework::ZoGamePlayFabPlayerDataEntry>(key, document, "new_account");
        for (const Json& aircraft : start["aircraft"].elements())
            if (!m_Content.Get<game::PTD_AircraftsPurchase>().GetEntryById(aircraft.AsText()))
                Tell("new_account", aircraft.AsText(), "there is no aircraft '" + aircraft.AsText() + "'");
        const int places = m_Content.Get<game::PTD_HangarSlots>().entriesCount();
        // Without "slots" one place is assumed.
        if (start["slots"].AsInt(1) > places)
            Tell("new_account", "slots", "there are only " + std::to_string(places) + " places in the hangar");
        LookAtRewards("letters", m_Content.letters());
        LookAtChestCycles();
        LookAtNames();
        LookAtSigns();
        LookAtThemes();
        LookAtAircraft();
        return std::move(m_Found);
    }

private:
    // i_Document is a key of m_Files, i_Word what to look for in that file. If the file is unknown
    // or can't be read, the finding carries the bare key; if the word is not found, the file
    // without a line.
    void Tell(const std::string& i_Document, const std::string& i_Word, const std::string& i_What) {
        std::string where = i_Document, text;
        if (const auto file = m_Files.find(i_Document); file != m_Files.end() && Files::Read(file->second, text)) {
            where = file->second;
            if (const size_t at = Find(text, i_Word, where.ends_with(".txt")); at != text.npos)
                where += ", line " + std::to_string(1 + std::count(text.begin(), text.begin() + ptrdiff_t(at), '\n'));
        }
        const std::string line = where + ": " + i_What;
        // Several rows with the same fault lead to the first place where the word stands, and so
        // to the same line, which is told once.
        if (std::find(m_Found.begin(), m_Found.end(), line) == m_Found.end()) m_Found.push_back(line);
    }

    // Tables have no quotes, and comments that may name the same. Of a list of words only one may be meant.
    static size_t Find(const std::string& i_Text, const std::string& i_Word, bool i_bTable) {
        // A word counts only when it is bounded on both sides, so "slot_1" is not found in
        // "slot_10". With the bar as a bound, "b" is found in "a|b".
        const std::string_view around = i_bTable ? " \t\n|" : "\"|";
        size_t at = 0;
        // An empty word would be found at every place without moving on, and the loop would not
        // end.
        while ((at = i_Text.find(i_Word, at)) != i_Text.npos && !i_Word.empty()) {
            const size_t end = at + i_Word.size(), line = i_Text.rfind('\n', at) + 1;
            // In a table everything behind a # on the same line is a comment.
            const bool bComment = i_bTable && i_Text.substr(line, at - line).find('#') != i_Text.npos;
            const bool bBegins = at == 0 || around.find(i_Text[at - 1]) != around.npos;
            if (!bComment && bBegins && (end == i_Text.size() || around.find(i_Text[end]) != around.npos)) return at;
            at = end;
        }
        return i_Text.npos;
    }

    // Parses one document with the class that the game has for its key. Both an exception and a
    // key that the class did not ask for become findings, so one bad document does not end the
    // search.
    template <class Base>
    void ReadAll(const std::string& i_Key, const Json& i_Document, const std::string& i_File = {}) {
        const std::string& file = i_File.empty() ? i_Key : i_File;
        const auto& classes = framework::EntryStore<Base>::KnownClasses();
        const auto known = classes.find(i_Key);
        // A key without a class of its own may still belong to a family of documents that share
        // one.
        const ClassInfo* type = known == classes.end() ? framework::FindDocumentFamily(i_Key) : known->second;
        if (!type && i_File.empty()) Tell(file, i_Key, "the game knows no document '" + i_Key + "'");
        if (!type) return; // what players have may be the backend's alone
        std::unique_ptr<Tracked> entry(type->make());
        // Has to exist before Parse begins, as it is not handed over but collects while the
        // reading goes on.
        UnreadKeys unread;
        try {
            // A class of the wrong base throws here too, and is told like a fault in the document.
            dynamic_cast<Base&>(*entry).Parse(i_Document);
        } catch (const std::exception& error) {
            Tell(file, i_Key, error.what());
        }
        // The word between the first two quotes is what Tell looks for: in "price" the second
        // quote is at 6, so five letters from 1 are taken.
        for (const std::string& what : unread.found) // "key" in {...}
            Tell(file, what.substr(1, what.find('"', 1) - 1), "nobody reads " + what);
    }

    void LookAtReward(const std::string& i_Document, const std::string& i_Type, const std::string& i_Id) {
        Reward::Type type{};
        // The kind has to be spelled exactly as the game does. With an unknown one there is no
        // sense in asking for the id.
        if (!game::FromExactName(i_Type, type))
            return Tell(i_Document, i_Type, "there is no kind of reward '" + i_Type + "'");
        // For these three kinds the id is not looked up.
        if (type == Reward::Type::None || type == Reward::Type::Dummy || type == Reward::Type::Random) return;
        // The amount of 1 only fills the place; the question is whether the thing exists at all.
        if (!game::RewardUtility::CanBeGiven(Reward(i_Id, type, 1), m_State))
            Tell(i_Document, i_Id, "there is no " + i_Type + " '" + i_Id + "' to be given");
    }
    // Rewards stand as records, or in lists beside each other: "rewardTypes" and "rewardIds".
    void LookAtRewards(const std::string& i_Document, const Json& i_Value) {
        for (const Json& element : i_Value.elements()) LookAtRewards(i_Document, element);
        if (!i_Value.IsObject()) return;
        // A "type" alone proves nothing, since other records have one as well. Only together with
        // an amount is it taken for a reward.
        if (i_Value["type"].IsText() && (i_Value.Has("amount") || i_Value.Has("minAmount")))
            LookAtReward(i_Document, i_Value["type"].AsText(), i_Value["id"].AsText());
        if (i_Value["type"].IsText() && i_Value.Has("progressToComplete")) {
            const auto task = engine::FromJson<game::PlayerTask>(i_Value);
            const std::string fault = game::TaskWords::FindFault(task, m_State);
            // The fault quotes the word that is wrong, and that word leads to the line. In "no gun
            // 'mg_2'" the quotes are at 7 and 12, so four letters from 8 are taken. Without quotes
            // the task's type is looked for.
            const size_t quoted = fault.find('\'');
            if (!fault.empty())
                Tell(i_Document,
                     quoted == fault.npos ? task.type : fault.substr(quoted + 1, fault.rfind('\'') - quoted - 1),
                     fault);
        }
        if (i_Value["rewardTypes"].IsText() && i_Value["rewardIds"].IsText()) {
            const auto types = Split(i_Value["rewardTypes"].AsText(), '|'),
                       ids = Split(i_Value["rewardIds"].AsText(), '|');
            if (types.size() != ids.size())
                Tell(i_Document, i_Value["rewardTypes"].AsText(), "\"rewardTypes\" and \"rewardIds\" differ in length");
            // With three types and two ids the difference is told above, and the first two pairs
            // are still looked at. An empty type is passed over.
            for (size_t i = 0; i < std::min(types.size(), ids.size()); ++i)
                if (!types[i].empty()) LookAtReward(i_Document, types[i], ids[i]);
        }
        // Rewards may lie at any depth, so each member is searched, even those of a record that
        // was itself a reward.
        for (const auto& [key, value] : i_Value.members()) LookAtRewards(i_Document, value);
    }

    void LookAtNames() {
        // The key of a text is begin, the field's value and end put together: a RewardChests row
        // with the translationKey "gold" needs "reward_chest_gold_name".
        static constexpr struct {
            const char *document, *field, *begin, *end;
        } c_Named[] = {
            {"Chests", "translationKey", "chests_battle_chest_", ""},
            {"RewardChests", "translationKey", "reward_chest_", "_name"},
            {"ChestsShop", "id", "chests_shop_", "_name"},
            {"TradeShopEvents", "translationsKey", "tradeshop_", "_description"},
            {"WheelEvents", "translationKey", "wheel_", "_name"},
        };
        // Removes the texts that exist and tells the rest in one line. A row without a name is
        // passed over, as there would be no word to look for.
        auto look = [&](const std::string& i_Document, const std::string& i_Name, std::vector<std::string> i_Texts) {
            for (std::string& text : i_Texts) text = ToLower(text);
            std::erase_if(i_Texts, [&](const std::string& i_Text) { return m_Texts.contains(i_Text); });
            if (!i_Name.empty() && !i_Texts.empty())
                Tell(i_Document, i_Name, "nothing in Localization/English.txt says " + Join(i_Texts, ", "));
        };
        for (const auto& named : c_Named) {
            // A document that is not there counts as an empty list.
            const Json document = Json::Parse(m_Content.Document(named.document).AsText("[]"));
            for (const Json& row : document.elements()) {
                const std::string name = row[named.field].AsText();
                look(named.document, name, {named.begin + name + named.end});
            }
        }
        const Json aircraft = Json::Parse(m_Content.Document("Aircrafts_Purchase").AsText("[]"));
        for (const Json& row : aircraft.elements()) {
            const std::string& id = row["id"].AsText();
            // Told of the table and not of Aircrafts_Purchase, so that the finding leads to the
            // aircraft's row there.
            look("tables/aircraft.txt", id, {id + "_name", id + "_name_short", id + "_description"});
        }
        for (const std::string& theme : m_Content.calendar().ThemesOf("event")) {
            const std::string begin = "milestone_event_" + theme;
            std::vector<std::string> texts = {begin + "_title", begin + "_description"};
            const Json event = Json::Parse(m_Content.Document("MilestoneEvents_" + theme).AsText("{}"));
            // Stages with the same id in different segments share one text, so its key is asked
            // for once. Stage "1" of the theme "x" needs "milestone_event_x_stage_1_name".
            for (const Json& segment : event["segments"].elements())
                for (const Json& stage : segment["stages"].elements())
                    if (const std::string text = begin + "_stage_" + stage["id"].AsText() + "_name";
                        std::ranges::find(texts, text) == texts.end())
                        texts.push_back(text);
            look("tables/calendar.txt", theme, texts);
        }
        for (const std::string& theme : m_Content.calendar().ThemesOf("pass"))
            look("tables/calendar.txt", theme, {"battle_pass_" + theme});
        for (const std::string& theme : m_Content.calendar().ThemesOf("shop"))
            look("tables/calendar.txt", theme, {"tradeshop_" + theme + "_tab"});
    }

    // The calendar leaves out what runs neither now nor soon.
    Json AsWritten(const std::string& i_Document) const {
        std::string text;
        // Takes the text from the file and not from the content, so rows of themes that are not
        // running are there too. Without a readable file the result is null.
        const auto file = m_Files.find(i_Document);
        if (file == m_Files.end() || !Files::Read(file->second, text)) return {};
        Json document;
        Json::TryParse(text, document); // what can't be read was told before
        return document;
    }

    // The interface draws them itself, and nothing where it knows no such one.
    void LookAtSigns() {
        auto look = [&](const char* i_Document, const Json& i_Row) {
            const std::string sign = i_Row["assetKey"].AsText();
            float distance = 0;
            // Only the answer counts, whether the sign is known; the point 0, 0 and the distance
            // are of no interest.
            if (!sign.empty() && !IconDistance(sign, 0, 0, distance))
                Tell(i_Document, sign, "there is no sign '" + sign + "'");
        };
        for (const char* document : {"Chests", "SilverShop", "TradeShopEvents"}) {
            const Json rows = AsWritten(document);
            for (const Json& row : rows.elements()) {
                look(document, row);
                // The chests within a row have signs of their own.
                for (const Json& chest : row["chests"].elements()) look(document, chest);
            }
        }
    }

    // Victories bring the chests of a cycle one after another.
    void LookAtChestCycles() {
        // Each cycle in the file is looked at, whether or not the config uses it.
        for (const auto& [cycle, chests] : m_Content.chestCycles().members())
            for (const Json& chest : chests.elements())
                if (!m_Content.Get<game::PTD_Chests>().GetChestById(chest.AsText()))
                    Tell("chest_cycles", chest.AsText(), "there is no chest '" + chest.AsText() + "'");
        const auto& config = m_Content.Get<game::PTD_ChestsConfig>();
        std::vector<std::string> used = {config.defaultCycleId};
        if (config.bIsTutorialCycleEnabled) used.push_back(config.tutorialCycleId);
        // A cycle that is missing altogether has the size 0 as well, so both cases are told here.
        // When chests are switched off, an empty cycle does not matter.
        for (const std::string& cycle : used)
            if (config.bIsEnabled && m_Content.chestCycles()[cycle].size() == 0)
                Tell("ChestsConfig", cycle, "chest_cycles.json has no chests for '" + cycle + "'");
    }

    // An event without its document is an empty page, and a shop without its row has nothing to sell.
    void LookAtThemes() {
        for (const std::string& theme : m_Content.calendar().ThemesOf("event")) {
            const std::string document = "MilestoneEvents_" + theme;
            // The id is compared only when the document exists, as at() would throw without it.
            if (!m_Content.texts().contains(document))
                Tell("tables/calendar.txt", theme, "the event '" + theme + "' has no document " + document + ".json");
            else if (const std::string id = Json::Parse(m_Content.texts().at(document))["id"].AsText(); id != theme)
                Tell(document, id, "the id of this event has to be '" + theme + "'");
        }
        constexpr std::pair<const char*, const char*> c_Patterns[] = {{"shop", "TradeShopEvents"},
                                                                      {"wheel", "WheelEvents"}};
        // Unlike events, all themes of one rhythm share a document, with a row for each. The rows
        // come from AsWritten, otherwise a theme that is due much later would be told as missing.
        for (const auto& [rhythm, document] : c_Patterns) {
            std::set<std::string> known;
            const Json rows = AsWritten(document);
            for (const Json& row : rows.elements()) known.insert(row["id"].AsText());
            for (const std::string& theme : m_Content.calendar().ThemesOf(rhythm))
                if (!known.contains(theme))
                    Tell("tables/calendar.txt", theme,
                         std::string(document) + ".json has no row for the " + rhythm + " '" + theme + "'");
        }
        for (const std::string& theme : m_Content.calendar().ThemesOf("league"))
            if (!m_Texts.contains("league_season_name_" + theme))
                Tell("tables/calendar.txt", theme,
                     "nothing in Localization/English.txt says league_season_name_" + theme);
    }

    // Players fetch its model from here: what is wrong with it would keep them from it, each on his machine.
    void LookAtAircraft() {
        const Json rows = Json::Parse(m_Content.Document("Aircrafts_Purchase").AsText("[]"));
        for (const Json& row : rows.elements()) {
            const std::string id = row["id"].AsText(), folder = "aircraft/" + id;
            std::string text;
            const auto match = m_Content.Get<game::PTD_AircraftsMatch>().GetEntryById(id);
            const std::vector<std::string> classes = {"f", "lf", "m", "a", "b"};
            // An aircraft without a match record is passed over here, since there is no class to
            // compare.
            if (match && std::ranges::find(classes, match->tag) == classes.end())
                Tell("tables/aircraft.txt", id,
                     "'" + match->tag + "' is no class of aircraft: " + Join(classes, ", ") + " are");
            if (!Assets::ReadFile(folder + "/aircraft.xml", text)) {
                Tell("tables/aircraft.txt", id, "there is no " + Files::Join(Assets::root(), folder + "/aircraft.xml"));
                // Without the main file nothing else about this aircraft can be checked.
                continue;
            }
            for (const char* name : {"/aircraft.xml", "/shape.xml"}) {
                const std::string file = Files::Join(Assets::root(), folder + name);
                // Here it can only be shape.xml that is missing, since aircraft.xml was read
                // above; an aircraft may do without it.
                if (!Assets::ReadFile(folder + name, text)) continue;
                try {
                    // The result is thrown away; only the exception matters. The search for names
                    // below works on the raw text, so it goes on after a fault.
                    XmlNode::Parse(text);
                } catch (const std::exception& error) {
                    m_Found.push_back(file + ": " + error.what());
                }
                // Cut at the quotes, every second piece is a value: a="x" b="y" gives a=, x, b=, y
                // and an empty rest, so the values are at 1 and 3.
                const auto quoted = Split(text, '"');
                for (size_t i = 1, line = 1; i < quoted.size(); i += 2) {
                    // Has to come before the continue, otherwise the line breaks ahead of a
                    // skipped value would be missing from later line numbers.
                    line += size_t(std::count(quoted[i - 1].begin(), quoted[i - 1].end(), '\n'));
                    if (!quoted[i].starts_with("aircraft/") || quoted[i].find('$') != std::string::npos) continue;
                    // A name may stand without its ending, so it is tried as it is and then with
                    // three endings. This overwrites text, which does no harm because quoted holds
                    // strings of its own.
                    const bool bThere = std::ranges::any_of(
                        std::array{"", ".xml", ".png", ".jpg"},
                        [&](const char* i_End) { return Assets::ReadFile(quoted[i] + i_End, text); });
                    if (!bThere)
                        m_Found.push_back(file + ", line " + std::to_string(line) + ": there is no '" + quoted[i] +
                                          "'");
                }
            }
        }
    }

    // Not owned; it has to outlive the search.
    const Content& m_Content;
    NobodysState m_State;
    std::map<std::string, std::string> m_Files; // by the document's name
    std::set<std::string> m_Texts;              // keys with English words
    std::vector<std::string> m_Found;
};

} // namespace

// i_Folders should be those that the content was read from, in the same order, otherwise findings
// name the wrong file or none. An empty result means that nothing was found.
std::vector<std::string> FindMistakes(const Content& i_Content, const std::vector<std::string>& i_Folders) {
    return Search(i_Content, i_Folders).Run();
}

} // namespace backend
