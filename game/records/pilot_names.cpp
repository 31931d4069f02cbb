#include "game/records/pilot_names.h"

#include <cstdlib>
#include <iterator>

namespace game {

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
static_assert(c_CountryCount * 25 == PilotName::c_Count);

} // namespace

PilotName PilotName::Of(int i_Number) {
    const int number = std::abs(i_Number) % c_Count;
    const Country& country = c_Countries[number % c_CountryCount];
    const int name = number / c_CountryCount;
    return {std::string(country.first[name % 5]) + " " + country.last[name / 5], country.code};
}

} // namespace game
