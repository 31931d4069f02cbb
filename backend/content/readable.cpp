/*
 * Copies the host's two folders into a new one, tries to make a Content of it, and puts it in the
 * place of the last good copy when that works. What Content throws is both the verdict and the
 * text of the mistake. CopyFile sorts out broken JSON first, LeaveOutWhatFails then blanks bad
 * table lines one by one, and FindWhatFits falls back from single files to all tables to
 * everything that was kept. The kept folder is not replaced before a whole new set has passed.
 */
#include "backend/content/readable.h"

#include "backend/content/content.h"
#include "engine/files/files.h"
#include "engine/text/byte_order_mark.h"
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
    // Walks through the text and words the place behind the last thing that could be read. The
    // walk is less strict than the parser, for it takes a number as a key: it can return an empty
    // text for what the parser has refused, and the caller has to be ready for that.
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
        // A sign that doesn't match is left standing, so the caller can try another one at the
        // same place.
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
            // A backslash takes the next sign with it, so \" doesn't end the text. A line break
            // does end the search, so a forgotten quote is noticed in its own line and doesn't
            // swallow the rest of the file.
            for (++end; end < m_Text.size() && m_Text[end] != '"' && m_Text[end] != '\n'; ++end)
                if (m_Text[end] == '\\') ++end;
            if (end >= m_Text.size() || m_Text[end] != '"') return false;
            ++end;
        } else {
            // Whatever reaches to the next space, bracket, comma, colon or quote is given to the
            // real parser: "true" and "12" pass, "ture" doesn't. Nothing at all is refused too,
            // which is how "[1,]" fails behind its comma.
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
        // Each bracket is a call within a call, so a file of nothing but brackets would otherwise
        // use up the stack.
        if (i_Depth > c_Deepest) return false;
        const bool bObject = Take('{');
        if (!bObject && !Take('[')) return Word();
        const char end = bObject ? '}' : ']';
        // Only here may a bracket close without a value before it; behind a comma a value has to
        // follow.
        if (Take(end)) return true;
        while (true) {
            if (bObject && !Word()) return false;
            if (bObject && !Take(':')) return Misses("colon");
            if (!Value(i_Depth + 1)) return false;
            if (Take(end)) return true;
            if (!Take(',')) return Misses("comma or bracket");
        }
    }
    // Returns false so that the caller can pass it on. The levels above return at once, so the
    // innermost miss is the one that is told.
    bool Misses(const char* i_What) {
        m_Missing = i_What;
        return false;
    }

    // Only a reference: the text has to live until Describe has returned.
    const std::string& m_Text;
    size_t m_At = 0, m_LastBegin = 0, m_LastEnd = 0; // the last thing that could be read
    const char* m_Missing = nullptr;
};

// The documents of this start are copied beside those of the last one, and take their place when a game can be made of them.
class Copy {
public:
    // The key of a source is also the folder in the copy, so a name such as
    // "documents/tables/aircraft.txt" means the same file in the new and in the last copy. The new
    // and the replaced folder stand right beside the last one.
    Copy(const std::string& i_Documents, const std::string& i_Hosting, const std::string& i_Last)
        : m_Sources{{"documents/", i_Documents}, {"hosting/", i_Hosting}},
          m_New(i_Last + "_new"),
          m_Last(i_Last),
          m_Replaced(i_Last + "_old") {}

    ReadableDocuments Run() {
        if (!Files::Exists(m_Last)) Files::Move(m_Replaced, m_Last); // the program ended while it replaced them
        // Only after the line above: until then this may be the only good copy. A new folder found
        // here is left from a start that didn't finish, and none of it is used.
        Files::DeleteTree(m_Replaced);
        Files::DeleteTree(m_New);
        for (const auto& [folder, source] : m_Sources)
            for (const std::string& path : Files::ListTree(source)) CopyFile(folder + path, Files::Join(source, path));
        // Has to come before the result is put together, because it adds to the mistakes that are
        // moved out there.
        const std::string goesOnWith = FindWhatFits();
        return {Files::Join(m_Last, "documents"), Files::Join(m_Last, "hosting"), std::move(m_Mistakes), goesOnWith};
    }

private:
    // Nobody loses what a row has given him because somebody has mistyped it: a table with a slip stays as it was. The others
    // may not fit to that one, nor the other documents to all the tables of before.
    std::string FindWhatFits() {
        const std::set<std::string> faulty = LeaveOutWhatFails();
        if (m_Mistakes.empty()) {
            ReplaceLast();
            return "";
        }
        // Where the last copy has a faulty table it replaces the one with blanked lines. Where it
        // has none, as at the first start, the table without its bad lines stays.
        TakeFromLast(faulty);
        if (FindFault(m_New).empty()) {
            ReplaceLast();
            return "these files as they were at the last start, or without what can't be read";
        }
        // Only the tables go back; JSON files that could be read stay new.
        TakeFromLast(TablesOfLast());
        if (FindFault(m_New).empty()) {
            ReplaceLast();
            return "all tables as they were at the last start: the new ones don't fit together without what is wrong";
        }
        Files::DeleteTree(m_New);
        if (FindFault(m_Last).empty())
            return "all documents as they were at the last start: no game can be made of the new ones";
        std::string all;
        for (const std::string& mistake : m_Mistakes) all += "\n  " + mistake;
        throw FormatError("no game is left without what can't be read:" + all);
    }

    void CopyFile(const std::string& i_Name, const std::string& i_Source) {
        std::string text, last;
        Json json;
        const bool bThere = Files::Read(i_Source, text);
        if (!bThere || (i_Name.ends_with(".json") && !Json::TryParse(text, json))) {
            // The mark is taken off before the walk, which would stop at it. The temporary string
            // lives until Describe has returned, as JsonBreak needs.
            const std::string where = bThere ? JsonBreak(std::string(WithoutMark(text))).Describe() : " cannot be read";
            m_Mistakes.push_back(i_Source + (where.empty() ? ": this is no JSON" : where));
            return TakeFromLast({i_Name});
        }
        if (Files::Read(Files::Join(m_Last, i_Name), last) && last == text)
            TakeFromLast({i_Name}); // safe on the disk already, and that takes its time
        else
            Write(i_Name, text);
    }
    void Write(const std::string& i_Name, const std::string& i_Text) {
        const std::string file = Files::Join(m_New, i_Name);
        // Throws instead of noting a mistake. The last copy is still in its place then, because
        // all writing comes before the swap.
        if (!Files::Write(file, i_Text)) throw FormatError(file + " cannot be written");
    }
    void TakeFromLast(const std::set<std::string>& i_Names) { // those that were there
        for (const std::string& name : i_Names) {
            const std::filesystem::path last = Files::Join(m_Last, name), file = Files::Join(m_New, name);
            std::error_code error;
            std::string text;
            // A name that was never kept is passed over, and what the new copy has under it stays.
            if (!Files::Read(last, text)) continue;
            std::filesystem::create_directories(file.parent_path(), error);
            // A link can't be made where a file already stands. Each call sets the error anew, so
            // only that of the link decides whether the text is written instead.
            std::filesystem::remove(file, error);
            std::filesystem::create_hard_link(last, file, error);
            if (error) Write(name, text); // not every disk has links
        }
    }
    std::set<std::string> TablesOfLast() const {
        std::set<std::string> tables;
        for (const std::string& name : Files::ListTree(m_Last))
            if (name.ends_with(".txt")) tables.insert(name);
        return tables;
    }
    void ReplaceLast() {
        // Moved away first and deleted only after the new one stands in its place. If the program
        // ends between the two moves, Run finds no last copy at the next start and moves this one
        // back.
        Files::Move(m_Last, m_Replaced); // there is none at the first start
        if (!Files::Move(m_New, m_Last)) throw FormatError(m_Last + " cannot be written");
        Files::DeleteTree(m_Replaced);
    }

    static std::string FindFault(const std::string& i_Folder) { // empty: a game can be made of them
        try {
            // Made only to see whether it throws, and dropped at once.
            Content(Files::Join(i_Folder, "documents"), Files::Join(i_Folder, "hosting"));
        } catch (const std::exception& error) {
            return error.what();
        }
        return "";
    }
    // Each line of a table that fails hides those behind it. Returns the tables that have such lines.
    std::set<std::string> LeaveOutWhatFails() {
        // Each round makes a whole Content, so the number of rounds has a limit. If faults are
        // left after it, FindWhatFits sees that and falls back.
        constexpr int c_MostMistakes = 50;
        std::set<std::string> faulty;
        for (int i = 0; i < c_MostMistakes; ++i) {
            const std::string fault = FindFault(m_New); // "aircraft, line 8: what is wrong"
            if (fault.empty()) break;
            const size_t end = std::min(fault.find_first_of(",:"), fault.size());
            const std::string table = "tables/" + fault.substr(0, end) + ".txt", what = fault.substr(end);
            // The fault names no table, so there is no line to blank, and the next round would
            // only meet it again.
            if (!Files::Exists(Files::Join(m_New, "documents/" + table))) {
                m_Mistakes.push_back(AsTheHostKnowsIt(fault));
                break;
            }
            m_Mistakes.push_back(Files::Join(m_Sources["documents/"], table) + what);
            faulty.insert("documents/" + table);
            if (!LeaveOutLine("documents/" + table, what)) break;
        }
        return faulty;
    }
    bool LeaveOutLine(const std::string& i_Table, const std::string& i_What) { // ", line 8: what is wrong"
        const std::string begin = ", line ";
        int number = 0;
        std::string text;
        if (!i_What.starts_with(begin) ||
            !ReadNumber(i_What.substr(begin.size(), i_What.find(':') - begin.size()), number) ||
            !Files::Read(Files::Join(m_New, i_Table), text))
            return false;
        std::vector<std::string> lines = Split(text, '\n');
        // A line that is already empty can't be the cause that blanking removes. Without this the
        // same fault would come back in every round.
        if (number < 1 || size_t(number) > lines.size() || lines[size_t(number) - 1].empty()) return false;
        // Emptied and not erased, so the lines behind it keep the numbers that they have in the
        // host's file.
        lines[size_t(number) - 1].clear();
        Write(i_Table, Join(lines, "\n"));
        return true;
    }
    std::string AsTheHostKnowsIt(std::string i_Fault) const { // he has never seen our copy
        for (const auto& [folder, source] : m_Sources)
            i_Fault = Replace(i_Fault, Files::Join(m_New, folder), source + "/");
        return i_Fault;
    }

    std::map<std::string, std::string> m_Sources;
    const std::string m_New, m_Last, m_Replaced; // folders
    std::vector<std::string> m_Mistakes;
};

} // namespace

ReadableDocuments KeepReadable(const std::string& i_Documents, const std::string& i_Hosting,
                               const std::string& i_Kept) {
    return Copy(i_Documents, i_Hosting, i_Kept).Run();
}

} // namespace backend
