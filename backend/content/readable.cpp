#include "backend/content/readable.h"

#include "backend/content/content.h"
#include "engine/files/files.h"
#include "engine/text/errors.h"
#include "engine/text/text.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <set>

namespace backend {

namespace {

// Finds the place where a text stops being JSON: the parser only says that it does.
class JsonBreak {
public:
    explicit JsonBreak(const std::string& i_Text) : m_Text(i_Text) {}
    std::string Describe() {
        const bool bWhole = Value(0) && (Skip(), m_At == m_Text.size());
        if (bWhole) return "";
        Skip();
        const auto line = 1 + std::count(m_Text.begin(), m_Text.begin() + ptrdiff_t(m_LastEnd), '\n');
        return ", line " + std::to_string(line) + ": " +
               (m_Missing ? std::string("a ") + m_Missing + " is missing" : "this is no JSON") + " behind " +
               m_Text.substr(m_LastBegin, std::min<size_t>(m_LastEnd - m_LastBegin, 60));
    }

private:
    void Skip() {
        while (m_At < m_Text.size() && std::string_view(" \t\r\n").find(m_Text[m_At]) != std::string_view::npos) ++m_At;
    }
    bool Take(char i_Sign) {
        Skip();
        if (m_At == m_Text.size() || m_Text[m_At] != i_Sign) return false;
        m_LastBegin = m_At++;
        m_LastEnd = m_At;
        return true;
    }
    bool Word() { // a text, a number, true, false or null
        Skip();
        const size_t begin = m_At;
        size_t end = begin;
        if (end < m_Text.size() && m_Text[end] == '"') {
            for (++end; end < m_Text.size() && m_Text[end] != '"' && m_Text[end] != '\n'; ++end)
                if (m_Text[end] == '\\') ++end;
            if (end >= m_Text.size() || m_Text[end] != '"') return false;
            ++end;
        } else {
            end = std::min(m_Text.find_first_of(" \t\r\n,:[]{}\"", begin), m_Text.size());
            Json value;
            if (end == begin || !Json::TryParse(m_Text.substr(begin, end - begin), value)) return false;
        }
        m_LastBegin = begin;
        m_At = m_LastEnd = end;
        return true;
    }
    bool Value(int i_Depth) {
        constexpr int c_Deepest = 250;
        if (i_Depth > c_Deepest) return false;
        const bool bObject = Take('{');
        if (!bObject && !Take('[')) return Word();
        const char end = bObject ? '}' : ']';
        if (Take(end)) return true;
        while (true) {
            if (bObject && !Word()) return false;
            if (bObject && !Take(':')) return Misses("colon");
            if (!Value(i_Depth + 1)) return false;
            if (Take(end)) return true;
            if (!Take(',')) return Misses("comma or bracket");
        }
    }
    bool Misses(const char* i_What) {
        m_Missing = i_What;
        return false;
    }

    const std::string& m_Text;
    size_t m_At = 0, m_LastBegin = 0, m_LastEnd = 0; // the last thing that could be read
    const char* m_Missing = nullptr;
};

class Copy {
public:
    Copy(const std::string& i_Documents, const std::string& i_Hosting, const std::string& i_Kept)
        : m_Sources{{"documents/", i_Documents}, {"hosting/", i_Hosting}}, m_Kept(i_Kept), m_New(i_Kept + "_new") {}

    ReadableDocuments Run() {
        if (!Files::Exists(m_Kept)) Files::Move(m_New, m_Kept); // the program ended between the two
        Files::DeleteTree(m_New);
        for (const auto& [folder, source] : m_Sources)
            for (const std::string& path : Files::ListTree(source)) CopyFile(folder + path, Files::Join(source, path));
        const bool bGood = LeaveOutWhatFails();
        // Nobody loses what a row has given him because somebody has mistyped it.
        if (!m_Damaged.empty() && (PutBack(m_Damaged) || !bGood) && !Reads()) Refuse();
        if ((!bGood && m_Damaged.empty()) || m_bNoGame) Refuse();
        Files::DeleteTree(m_Kept);
        if (!Files::Move(m_New, m_Kept)) throw FormatError(m_Kept + " cannot be written");
        return {Files::Join(m_Kept, "documents"), Files::Join(m_Kept, "hosting"), std::move(m_Mistakes)};
    }

private:
    void CopyFile(const std::string& i_Name, const std::string& i_Source) {
        std::string text, old;
        if (!Files::Read(i_Source, text)) return m_Mistakes.push_back(i_Source + " cannot be read");
        Json json;
        if (i_Name.ends_with(".json") && !Json::TryParse(text, json)) {
            const std::string where = JsonBreak(text).Describe();
            m_Mistakes.push_back(i_Source + (where.empty() ? ": this is no JSON" : where));
            if (!Files::Read(Files::Join(m_Kept, i_Name), text)) {
                // Whoever comes would begin without anything, for good.
                m_bNoGame |= i_Name.ends_with("/new_account.json");
                return;
            }
        }
        m_Names.insert(i_Name);
        const std::string kept = Files::Join(m_Kept, i_Name), copy = Files::Join(m_New, i_Name);
        std::error_code error = std::make_error_code(std::errc::no_such_file_or_directory);
        if (Files::Read(kept, old) && old == text) { // safe on the disk already, and that takes its time
            std::filesystem::create_directories(std::filesystem::path(copy).parent_path(), error);
            std::filesystem::create_hard_link(kept, copy, error);
        }
        if (error) Files::Write(copy, text);
    }
    bool Reads() {
        m_Fault.clear();
        try {
            Content(Files::Join(m_New, "documents"), Files::Join(m_New, "hosting"));
        } catch (const std::exception& error) {
            m_Fault = error.what();
        }
        return m_Fault.empty();
    }
    // Each line of a table that fails hides those behind it.
    bool LeaveOutWhatFails() {
        constexpr int c_MostMistakes = 50;
        for (int i = 0; i < c_MostMistakes; ++i) {
            if (Reads()) return true;
            const std::string table = m_Fault.substr(0, m_Fault.find_first_of(",:")),
                              name = "documents/tables/" + table + ".txt";
            const std::string line = ", line ";
            int number = 0;
            std::string text;
            if (!m_Names.contains(name) || !Files::Read(Files::Join(m_New, name), text)) {
                m_Mistakes.push_back(m_Fault);
                break;
            }
            m_Mistakes.push_back(Files::Join(m_Sources["documents/"], "tables/" + table + ".txt") +
                                 m_Fault.substr(table.size()));
            m_Damaged.insert(name);
            const std::string rest = m_Fault.substr(table.size());
            if (!rest.starts_with(line) || !ReadNumber(rest.substr(line.size(), rest.find(':') - line.size()), number))
                break;
            std::vector<std::string> lines = Split(text, '\n');
            if (number < 1 || size_t(number) > lines.size() || lines[size_t(number) - 1].empty()) break;
            lines[size_t(number) - 1].clear();
            std::string left;
            for (const std::string& one : lines) left += one + '\n';
            Files::Write(Files::Join(m_New, name), left);
        }
        // A table may be named by what others miss in it, so all go back together.
        for (const std::string& name : m_Names)
            if (name.ends_with(".txt")) m_Damaged.insert(name);
        return false;
    }
    bool PutBack(const std::set<std::string>& i_Names) {
        bool bAny = false;
        std::string text;
        for (const std::string& name : i_Names)
            if (Files::Read(Files::Join(m_Kept, name), text)) bAny |= Files::Write(Files::Join(m_New, name), text);
        return bAny;
    }
    [[noreturn]] void Refuse() {
        std::string all;
        for (const std::string& mistake : m_Mistakes) all += "\n  " + mistake;
        Files::DeleteTree(m_New);
        throw FormatError("no game is left without what can't be read:" + all);
    }

    std::map<std::string, std::string> m_Sources;
    std::string m_Kept, m_New, m_Fault;
    std::set<std::string> m_Names, m_Damaged; // all files; tables with lines left out
    std::vector<std::string> m_Mistakes;
    bool m_bNoGame = false;
};

} // namespace

ReadableDocuments KeepReadable(const std::string& i_Documents, const std::string& i_Hosting,
                               const std::string& i_Kept) {
    return Copy(i_Documents, i_Hosting, i_Kept).Run();
}

} // namespace backend
