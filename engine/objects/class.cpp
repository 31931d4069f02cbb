/*
 * Records classes by type and by name, and finds them by names in several spellings. Register
 * makes one ClassInfo for a type and, if asked, lists it under its full and its simple name. Find
 * goes from the exact simple name to looser matches, and DerivesFrom walks the compiler's run-time
 * type records. The records live as long as the program, so pointers to them can be kept.
 */
#include "engine/objects/class.h"

#include <cxxabi.h>

#include <algorithm>
#include <map>
#include <memory>
#include <mutex>
#include <typeindex>
#include <unordered_map>

namespace engine {

namespace {

struct ClassTable {
    std::recursive_mutex mutex; // copies of live objects may add classes without a name later on
    std::unordered_map<std::type_index, std::unique_ptr<ClassInfo>> byType;
    // These point to records that byType owns. The unique_ptr there keeps a record's address fixed
    // when the hash table grows.
    std::map<std::string, const ClassInfo*, std::less<>> byName, bySimpleName;
};
ClassTable& TheClasses() {
    // Classes register from static initialisers in no fixed order, so the table is made by
    // whichever comes first.
    static ClassTable* table = new ClassTable;
    return *table;
}

// "... [with T = game::Hangar; ...]" and "... [with T = game::Hangar]"
std::string TypeName(std::string_view i_Pretty) {
    size_t at = i_Pretty.find("T = ");
    if (at == i_Pretty.npos) return std::string(i_Pretty);
    i_Pretty.remove_prefix(at + 4);
    std::string name(i_Pretty.substr(0, i_Pretty.find_first_of(";]")));
    while (true) { // {anonymous}:: says nothing
        size_t anonymous = name.find("{anonymous}::");
        if (anonymous == name.npos) return name;
        // 13 is the length of "{anonymous}::". The search starts over, as nested ones can follow.
        name.erase(anonymous, 13);
    }
}

std::string Normalised(std::string_view i_Name) {
    std::string name;
    // "Game.Outer+Inner, Module" becomes "Game::Outer::Inner". Upper and lower case stay as they
    // are.
    for (char c : i_Name.substr(0, i_Name.find(','))) {
        if (c == '.' || c == '+')
            name += "::";
        else if (c != ' ')
            name += c;
    }
    return name;
}

// The bases of a class stand in its run-time type record; no instance is needed.
bool Derives(const std::type_info& i_Type, const std::type_info& i_Base) {
    if (i_Type == i_Base) return true;
    if (auto* single = dynamic_cast<const abi::__si_class_type_info*>(&i_Type))
        return Derives(*single->__base_type, i_Base);
    // A class with a single plain base has the record above; several bases or a virtual one are
    // listed here. A class without bases is neither and ends at false.
    if (auto* several = dynamic_cast<const abi::__vmi_class_type_info*>(&i_Type))
        for (unsigned i = 0; i < several->__base_count; ++i)
            if (Derives(*several->__base_info[i].__base_type, i_Base)) return true;
    return false;
}

size_t EditDistance(std::string_view a, std::string_view b) {
    // One row of the usual table is enough: row[j] is the cost of turning the letters of a read so
    // far into the first j of b. "Hanger" to "Hangar" costs 1.
    std::vector<size_t> row(b.size() + 1);
    for (size_t j = 0; j <= b.size(); ++j) row[j] = j;
    for (size_t i = 1; i <= a.size(); ++i) {
        size_t diagonal = std::exchange(row[0], i);
        for (size_t j = 1; j <= b.size(); ++j) {
            size_t replace = diagonal + (std::tolower(a[i - 1]) != std::tolower(b[j - 1]));
            // Keeps the old value before it is overwritten, since the next column needs it as its
            // upper left neighbour.
            diagonal = row[j];
            row[j] = std::min({replace, row[j] + 1, row[j - 1] + 1});
        }
    }
    return row.back();
}

} // namespace

std::string NearestName(std::string_view i_Name, const std::vector<std::string>& i_Known) {
    auto best = std::min_element(i_Known.begin(), i_Known.end(), [&](const std::string& a, const std::string& b) {
        return EditDistance(i_Name, a) < EditDistance(i_Name, b);
    });
    // Among equally near names the first one wins; an empty list gives an empty string.
    return best == i_Known.end() ? std::string() : *best;
}

bool ClassInfo::DerivesFrom(const std::type_info& i_Base) const {
    return Derives(*type, i_Base);
}

const ClassInfo& Classes::Register(std::string_view i_PrettyName, const std::type_info& i_Type, Tracked* (*i_Make)(),
                                   bool i_bByName) {
    ClassTable& table = TheClasses();
    std::lock_guard lock(table.mutex);
    // A type that ClassOf recorded earlier keeps its record, and a later registration by name only
    // adds the names to it.
    auto& info = table.byType[i_Type];
    if (!info) {
        std::string name = TypeName(i_PrettyName);
        // Colons inside template arguments must not count: "game::Box<engine::Item>" has the
        // simple name "Box<engine::Item>".
        size_t colon = name.substr(0, name.find('<')).rfind("::");
        info.reset(new ClassInfo{name, colon == name.npos ? name : name.substr(colon + 2), &i_Type, i_Make});
    }
    if (i_bByName) {
        table.byName[info->name] = info.get();
        // emplace keeps the first class when two share a simple name; the other is still found by
        // its full name.
        table.bySimpleName.emplace(info->simple, info.get());
    }
    return *info;
}

const ClassInfo* Classes::Find(std::string_view i_Name) {
    ClassTable& table = TheClasses();
    if (auto it = table.bySimpleName.find(i_Name); it != table.bySimpleName.end()) return it->second;
    std::string name = Normalised(i_Name);
    if (auto it = table.byName.find(name); it != table.byName.end()) return it->second;
    // "Outer::Inner" finds "game::Outer::Inner", and "other::game::Hangar" finds "game::Hangar".
    // The colons in the comparison keep "Hangar" from matching "BigHangar".
    for (const auto& [full, info] : table.byName) // without the outer namespace, or with a foreign one
        if (full.ends_with("::" + name) || name.ends_with("::" + full)) return info;
    // Last comes the simple part alone: "Game.Hangar" fails above because of its capital G, but
    // "Hangar" is found here.
    size_t colon = name.rfind("::");
    if (colon == name.npos) return nullptr;
    auto it = table.bySimpleName.find(name.substr(colon + 2));
    return it == table.bySimpleName.end() ? nullptr : it->second;
}

const ClassInfo* Classes::Find(const std::type_info& i_Type) {
    ClassTable& table = TheClasses();
    std::lock_guard lock(table.mutex);
    auto it = table.byType.find(i_Type);
    return it == table.byType.end() ? nullptr : it->second.get();
}

std::vector<const ClassInfo*> Classes::DerivedFrom(const std::type_info& i_Base) {
    std::vector<const ClassInfo*> found;
    for (const auto& [name, info] : TheClasses().byName)
        if (*info->type != i_Base && info->DerivesFrom(i_Base)) found.push_back(info);
    return found;
}

std::string Classes::Nearest(std::string_view i_Name) {
    std::vector<std::string> names;
    for (const auto& entry : TheClasses().bySimpleName) names.push_back(entry.first);
    return NearestName(i_Name, names);
}

// Classes that ClassOf recorded without a name are not counted.
size_t Classes::count() {
    return TheClasses().byName.size();
}

} // namespace engine
