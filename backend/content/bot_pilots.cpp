#include "backend/content/bot_pilots.h"

#include "engine/random/random.h"
#include "game/economy/aircraft_data_utility.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/hangar/equipment.h"

#include <algorithm>
#include <numeric>

namespace backend {

using namespace game;

namespace {

struct Country {
    const char* code;
    const char* first[5];
    const char* last[5];
};
constexpr Country c_Countries[] = {
    {"GB", {"Alfie", "Nora", "Rupert", "Edith", "Hugh"}, {"Penhallow", "Marsh", "Wexford", "Thorne", "Ashby"}},
    {"US", {"Hank", "Dolly", "Wade", "June", "Earl"}, {"Colter", "Beaumont", "Rigby", "Landry", "Stokes"}},
    {"DE", {"Karla", "Jürgen", "Lotte", "Emil", "Anton"}, {"Rehbach", "Steinau", "Vogler", "Hainfeld", "Kroll"}},
    {"FR", {"Margot", "Luc", "Odette", "Rémy", "Gaston"}, {"Valcourt", "Delorme", "Sauvin", "Marchal", "Brisac"}},
    {"IT", {"Renzo", "Livia", "Dario", "Elsa", "Nico"}, {"Fontanel", "Bardi", "Corvino", "Salvia", "Monteri"}},
    {"PL", {"Zosia", "Janek", "Halina", "Marek", "Olek"}, {"Zawilski", "Borecki", "Lipnik", "Sowa", "Wrona"}},
    {"FI", {"Aino", "Eero", "Helmi", "Toivo", "Veikko"}, {"Korpela", "Hakala", "Lumivaara", "Saarto", "Rautio"}},
    {"JP", {"Haru", "Kenta", "Sachi", "Taro", "Yuki"}, {"Mizuhara", "Kitano", "Hayase", "Onda", "Shirai"}},
    {"AU", {"Bluey", "Maeve", "Clancy", "Ruby", "Jock"}, {"Darrow", "Kelso", "Wattle", "Brannigan", "Finch"}},
    {"CA", {"Wes", "Adele", "Miles", "Fern", "Gil"}, {"Northcott", "Labelle", "Rowan", "Tremaine", "Birch"}},
    {"NL", {"Joost", "Saskia", "Pim", "Fenna", "Daan"}, {"Veldman", "Terhorst", "Kuyper", "Zeeland", "Brouwer"}},
    {"NO", {"Sigrid", "Leif", "Ingrid", "Odd", "Tora"}, {"Fjeldstad", "Haugland", "Nes", "Solvik", "Brekke"}},
    {"CZ", {"Milada", "Vojta", "Alena", "Hynek", "Dita"}, {"Holub", "Jezek", "Krasny", "Polan", "Vrba"}},
};
constexpr int c_CountryCount = int(std::size(c_Countries));

std::string IdOf(int i_Number) {
    return "bot" + std::to_string(i_Number);
}
bool IsFighter(const std::string& i_Tag) {
    return i_Tag == "f" || i_Tag == "lf" || i_Tag == "m";
}

class Armoury { // the aircraft to choose from
public:
    explicit Armoury(const Content& i_Content)
        : m_Content(i_Content),
          m_Aircrafts(i_Content.Get<PTD_AircraftsPurchase>(), i_Content.Get<PTD_AircraftsMatch>()) {}

    MmAircraft Choose(int i_Tier, bool i_bFighter, int i_ItemLevel, Random& io_Random) const {
        std::vector<std::shared_ptr<const PTD_Aircraft>> fitting;
        for (int tier = std::max(i_Tier, 0); tier >= 0 && fitting.empty(); --tier) {
            for (const auto& aircraft : m_Aircrafts) {
                if (aircraft->tier == tier && (!i_bFighter || IsFighter(aircraft->tag))) fitting.push_back(aircraft);
            }
        }
        MmAircraft chosen;
        chosen.skinId = PUD_AircraftsSkins::c_DefaultSkin;
        if (fitting.empty()) return chosen;
        const auto& aircraft = fitting[size_t(io_Random.Range(0, int(fitting.size())))];
        AircraftEquip& equip = chosen.equip.equip;
        equip = AircraftDataUtility::MakeEquip(AircraftDataUtility::MakeBaseDepot(
            *aircraft, m_Content.Get<PTD_GunSockets>(), m_Content.Get<PTD_ArmamentSockets>()));
        Raise<PTD_EnginesPurchase>(equip.engine, i_ItemLevel);
        Raise<PTD_FuselagesPurchase>(equip.fuselage, i_ItemLevel);
        Raise<PTD_ArmorsPurchase>(equip.armor, i_ItemLevel);
        for (auto& gun : equip.guns) Raise<PTD_GunsPurchase>(gun, i_ItemLevel);
        return chosen;
    }

private:
    template <class Levels, class Item>
    void Raise(Item& io_Item, int i_Level) const {
        io_Item.level = std::clamp(i_Level, 1, std::max(m_Content.Get<Levels>().GetMaxLevelFor(io_Item.id), 1));
    }
    const Content& m_Content;
    PTD_Aircrafts m_Aircrafts;
};

MmBot MakePilot(const Armoury& i_Armoury, int i_Number, const BotOrder& i_Order) {
    Random random(i_Number + 1); // the same for ever
    const Country& country = c_Countries[i_Number % c_CountryCount];
    const int name = i_Number / c_CountryCount;
    MmBot bot;
    bot.playerId = IdOf(i_Number);
    MmPlayerAdditionalData& more = bot.playerData.additionalData;
    more.name = std::string(country.first[name % 5]) + " " + country.last[name / 5];
    more.countryCode = country.code;
    more.level = std::max(i_Order.level + random.Range(-2, 3), 1);
    more.botAiParams = MmBotAiParams{i_Order.skill, i_Order.performance};
    const int lower = i_Number % 4 == 3 ? 1 : 0; // every fourth comes with older aircraft
    for (size_t slot = 0; slot < i_Order.tiers.size(); ++slot)
        bot.playerData.aircrafts.push_back(
            i_Armoury.Choose(i_Order.tiers[slot] - lower, slot == 0, i_Order.itemLevel, random));
    return bot;
}

} // namespace

float BotPilots::SkillOfLevel(int i_Level) {
    constexpr float c_First = 0.2f, c_Last = 0.8f, c_LastLevel = 20;
    return std::clamp(c_First + (c_Last - c_First) * float(i_Level - 1) / (c_LastLevel - 1), c_First, c_Last);
}
std::vector<MmBot> BotPilots::Find(const Content& i_Content, const BotOrder& i_Order) {
    static_assert(c_CountryCount * 25 >= c_Count, "two pilots would share a name");
    std::vector<int> numbers(c_Count);
    std::iota(numbers.begin(), numbers.end(), 0);
    Random::Shared().Shuffle(numbers);
    const Armoury armoury(i_Content);
    std::vector<MmBot> bots;
    for (int number : numbers) {
        if (int(bots.size()) >= i_Order.count) break;
        if (std::find(i_Order.excluded.begin(), i_Order.excluded.end(), IdOf(number)) == i_Order.excluded.end())
            bots.push_back(MakePilot(armoury, number, i_Order));
    }
    return bots;
}

} // namespace backend
