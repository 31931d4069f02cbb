// Founding, changing and showing a squadron, and finding one.
#include "backend/squadrons/pilot_squadrons.h"
#include "backend/squadrons/show.h"
#include "backend/squadrons/step.h"
#include "engine/text/characters.h"
#include "game/records/squadron_texts.h"
#include "game/results/squadrons/squadron_results.h"
#include "game/titledata/squadrons/squadrons.h"

#include <algorithm>

namespace backend {

using namespace game;

// What cannot be is put right, and what reads badly is told to the player.
static SquadronConfig ReadConfig(const Json& p, EditSquadronResult::Validation& o_Validation, Call& call) {
    using Reason = EditSquadronResult::Reason;
    const SquadronsConfig& limits = call.content.Get<PTD_SquadronsConfig>();
    // A negative number of trophies becomes 0, and any type but "CLOSED" means open.
    SquadronConfig config{
        .badgeId = p["badgeId"].AsText(),
        .name = p["name"].AsText(),
        .description = p["description"].AsText(),
        .countryCode = p["countryCode"].AsText(),
        .requiredTrophies = std::max(p["requiredTrophies"].AsInt(), 0),
        .type = p["type"].AsText() == "CLOSED" ? SquadronAccessType::Closed : SquadronAccessType::Open};
    // A text is good if cleaning would change nothing in it and it is not too long. Length is
    // counted in UTF-16 units, so most emoji count as two or more.
    auto isGood = [](const std::string& i_Text, const std::string& i_Clean, int32_t i_Limit) {
        return i_Text == i_Clean && int32_t(Utf16Length(i_Text)) <= i_Limit;
    };
    // A name gets at most one reason: whether it consists of spaces alone is asked only if it has
    // passed as a good one.
    if (!isGood(config.name, SquadronTexts::CleanName(config.name), limits.nameCharacterLimit))
        o_Validation.reasons.push_back(Reason::WrongName);
    else if (config.name.find_first_not_of(' ') == std::string::npos)
        o_Validation.reasons.push_back(Reason::EmptyName);
    if (!isGood(config.description, SquadronTexts::CleanDescription(config.description),
                limits.descriptionCharacterLimit))
        o_Validation.reasons.push_back(Reason::WrongDescription);
    o_Validation.bSucceeded = o_Validation.reasons.empty();

    // An unknown badge becomes the first one in the title data, and stays as it is only if there
    // are none. An unknown country becomes the one that stands for any. Neither counts as a
    // mistake of the player, so the validation is over before this.
    const auto& badges = call.content.Get<PTD_SquadronsBadges>();
    if (!badges.GetEntryById(config.badgeId) && badges.entriesCount()) config.badgeId = badges.GetEntryByIndex(0)->id;
    if (!call.content.Get<PTD_SquadronsCountries>().GetEntryById(config.countryCode))
        config.countryCode = PTD_SquadronsCountries::c_AnyCountry;
    return config;
}
// Reads the stored trophies of the account. Who has no row there counts as having none.
static int32_t TrophiesOf(const std::string& i_Account, Call& call) {
    return int32_t(call.player.database().Int("SELECT trophies FROM person WHERE account = ?", i_Account).value_or(0));
}

static const Function s_Create("CreateSquadron", [](Call& call) {
    // Asked before anything is read or paid, so a second squadron costs nothing.
    if (Squadrons::MemberOf(call.player.database(), call.player.id()))
        throw RuleBroken("The player is in a squadron already", BrokenRules::AlreadyInSquadron);
    EditSquadronResult::Validation validation;
    SquadronConfig config = ReadConfig(call.parameters, validation, call);
    // Who asks for more than he has would not get into his own.
    config.requiredTrophies = std::min(config.requiredTrophies, TrophiesOf(call.player.id(), call));
    // Bad texts do not throw. The answer then carries the reasons alone, no gold is taken and
    // nothing is founded.
    if (validation.bSucceeded) {
        call.player.ChangeBalance(Currency::Gold, -call.content.Get<PTD_SquadronsConfig>().createVcpCost);
        call.result.Set("FullSquadronInfo", Show::Now(Squadrons::Found(config, call), call));
    }
    call.result.Set("result", validation.ToJson());
});

static const Function s_Change("ChangeCurrentSquadron", [](Call& call) {
    const Squadron squadron = Squadrons::Mine(call);
    // Being a member is not enough for a change, so this stands before the parameters are read.
    Squadrons::RequireLeading(squadron, call);
    EditSquadronResult::Validation validation;
    SquadronConfig config = ReadConfig(call.parameters, validation, call);
    // A leader may keep a demand that he no longer meets himself, but not raise it further. With
    // 2800 trophies in a squadron that asks for 3000 he can set up to 3000; if it asks for 1000,
    // up to 2800.
    const int32_t most = std::max(TrophiesOf(call.player.id(), call), squadron.config.requiredTrophies);
    config.requiredTrophies = std::min(config.requiredTrophies, most);
    if (validation.bSucceeded) {
        Squadrons::Change(squadron, config, call);
        // The squadron above was read before the change, so it is shown by its id and not from
        // that copy.
        call.result.Set("FullSquadronInfo", Show::Now(squadron.id, call));
    }
    call.result.Set("result", validation.ToJson());
});

static const Function s_Show("GetFullSquadronInfo", [](Call& call) {
    call.bRepeatable = true;
    // An id that is missing becomes the invalid one and ends as a squadron that is gone.
    const auto squadron = Squadrons::Get(call.parameters["squadronId"].AsInt(SquadronId::invalidId), call);
    if (!squadron) throw RuleBroken("There is no such squadron", BrokenRules::SquadronIsGone);
    call.result = Json::Object({{"FullSquadronInfo", Show::Whole(*squadron, call).ToJson()}});
});
// Who is in none is told so, and not refused: he is about to look for one.
static const Function s_ShowMine("GetCurrentFullSquadronInfo", [](Call& call) {
    call.bRepeatable = true;
    // Applications are stepped before the membership is read, so whatever that changes already
    // counts in this answer.
    Squadrons::StepApplications(call);
    const auto member = Squadrons::MemberOf(call.player.database(), call.player.id());
    const auto squadron = member ? Squadrons::Get(member->squadron, call) : std::nullopt;
    if (squadron) call.result.Set("FullSquadronInfo", Show::Whole(*squadron, call).ToJson());
});

// --- finding one

static bool IsCalled(const std::string& i_Name, const std::string& i_LowerPart) {
    // Only the name is put in lower case here, so the caller has to do it for the part. An empty
    // part is found in every name.
    return ToLower(i_Name).find(i_LowerPart) != std::string::npos;
}
// As they are written: nobody steps a thousand of them for a list. Those in which something has happened last are enough, unless one
// is looked for by its name.
static std::vector<Squadron> AllSquadrons(const std::string& i_LowerPart, Call& call) {
    constexpr size_t c_Looked = 300;
    std::vector<int32_t> ids;
    Database& database = call.player.database();
    // All rows are visited, but only the first 300 that match are kept, those with the highest
    // revision. The name is compared here and not in SQL, so the same IsCalled decides for
    // squadrons of people and of pilots.
    database.Each("SELECT id, name FROM squadron ORDER BY revision DESC", [&](const Database::Row& i_Row) {
        if (ids.size() < c_Looked && IsCalled(i_Row.Text(1), i_LowerPart)) ids.push_back(int32_t(i_Row.Int(0)));
    });
    // The squadrons of pilots come in whatever they are called, so the search has to compare names
    // once more.
    std::vector<Squadron> all = PilotSquadrons::All(call);
    for (int32_t id : ids) all.push_back(*Squadrons::Find(database, id));
    return all;
}
static const Function s_Search("SearchSquadrons", [](Call& call) {
    call.bRepeatable = true;
    const std::string& country = call.parameters["countryCode"].AsText();
    const std::string& filter = call.parameters["filter"].AsText();
    // The text is cleaned in the same way as the names are when a squadron is founded, and put in
    // lower case as IsCalled needs it.
    const std::string text = ToLower(SquadronTexts::CleanName(call.parameters["text"].AsText()));
    const bool bAnywhere =
        country.empty() || country == PTD_SquadronsCountries::c_AnyCountry || filter == "BEST_GLOBAL";
    // With a text the recommendation is off: the search then goes by name, and by country unless
    // any will do, with the most trophies first.
    const bool bRecommended = filter == "RECOMMENDED" && text.empty();
    const int32_t trophies = TrophiesOf(call.player.id(), call);
    const int limit = call.content.Get<PTD_SquadronsConfig>().membersLimit;

    std::vector<Squadron> found = AllSquadrons(text, call);
    std::erase_if(found, [&](const Squadron& s) {
        if (!text.empty() && !IsCalled(s.config.name, text)) return true;
        // Whether there is room is judged by the people in it, not by all members. Who has fewer
        // trophies than a squadron asks for is not shown it.
        if (bRecommended && (s.config.requiredTrophies > trophies || s.CountPeople() >= limit)) return true;
        // A recommendation does not drop other countries, it only puts them further back through
        // the distance below.
        return !bAnywhere && !bRecommended && s.config.countryCode != country;
    });
    auto distance = [&](const Squadron& s) { // recommended are those with people, then one's own country and strength
        // For a player with 2000 trophies, a squadron of 20 members with 30000 in all has 1500 for
        // each and is 500 away. The 1 keeps a squadron without members from dividing by zero.
        const int32_t each = s.trophies / std::max(int(s.members.size()), 1);
        // Tuples are compared from left to right and false comes before true, so strength decides
        // only between squadrons that are equal in people and country.
        return std::tuple(s.CountPeople() == 0, !bAnywhere && s.config.countryCode != country,
                          std::abs(each - trophies));
    };
    std::stable_sort(found.begin(), found.end(), [&](const Squadron& a, const Squadron& b) {
        return bRecommended ? distance(a) < distance(b) : a.trophies > b.trophies;
    });
    // The list is cut only after it is sorted; cut earlier, it could lose the best ones.
    constexpr size_t c_Shown = 50;
    std::vector<SquadronBasicInfo> shown;
    for (const Squadron& squadron : found)
        if (shown.size() < c_Shown) shown.push_back(Show::Basic(squadron));
    call.result = Json::Object({{"FoundSquadrons", ToJson(shown)}});
});

} // namespace backend
