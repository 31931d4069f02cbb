/*
 * Turns a folder of text files and pictures into news entries and puts them into the backend's
 * title data. Read groups the files of one piece across languages and looks for its picture;
 * Publish compares the result with the host's entries already in the documents and stops if they
 * are equal. Otherwise it routes the pictures, replaces the entries, raises the minor version and
 * serves the content again. The prefix "host_" of the ids is what tells these entries from the
 * game's own.
 */
#include "backend/hosting/host_news.h"

#include "engine/files/files.h"
#include "engine/render/texture.h"
#include "engine/text/log.h"
#include "engine/text/text.h"
#include "engine/web/web.h"
#include "framework/core/name.h"
#include "framework/runtime/static_configuration.h"

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <map>
#include <set>

namespace backend {

using namespace engine;

static const std::string c_Pictures = "assets/news/"; // below the content's home

static bool IsPicture(const std::string& i_Name) {
    return i_Name.ends_with(".jpg") || i_Name.ends_with(".jpeg") || i_Name.ends_with(".png");
}
// A file that is gone or cannot be asked gives 0, which loses against any later time where Read
// takes the maximum.
static int64_t WrittenAt(const std::string& i_Path) { // ms since 1970
    std::error_code error;
    const auto written = std::filesystem::last_write_time(i_Path, error);
    if (error) return 0;
    const auto since = std::chrono::file_clock::to_sys(written).time_since_epoch();
    return std::chrono::duration_cast<std::chrono::milliseconds>(since).count();
}

// Used twice: when the news are put together, and again for each download, so a picture that was
// exchanged meanwhile is checked anew.
bool HostNews::ReadPicture(const std::string& i_Folder, const std::string& i_Name, std::string& o_Bytes) {
    constexpr uintmax_t c_Largest = 1 << 20; // each player downloads it
    constexpr int c_Widest = 4096;
    // Only a name that stands in the folder's list passes, so one with a path in it, such as
    // ../x.png, finds nothing.
    const std::vector<std::string> names = Files::List(i_Folder); // whoever asks for it may send any name
    if (!IsPicture(i_Name) || std::find(names.begin(), names.end(), i_Name) == names.end()) return false;
    const std::string path = Files::Join(i_Folder, i_Name);
    std::error_code error;
    const uintmax_t size = std::filesystem::file_size(path, error);
    // The size is looked at before the file is read, so a huge one does not get into memory.
    if (error || size > c_Largest || !Files::Read(path, o_Bytes)) return false;
    // The ending of the name proves nothing; the bytes have to decode as a picture, with neither
    // side above 4096.
    const auto picture = Texture::DecodeLater({o_Bytes.begin(), o_Bytes.end()});
    if (picture && std::max(picture->width(), picture->height()) <= c_Widest) return true;
    o_Bytes.clear();
    return false;
}
// Where players find the one of this piece; none: it has no picture.
static std::string FindPicture(const std::string& i_Folder, const std::string& i_Piece) {
    std::string bytes;
    for (const std::string& name : Files::List(i_Folder)) {
        // Cut at the last dot, the name must be the piece's: tournament.jpg belongs to tournament,
        // but tournament.German.jpg does not.
        if (!IsPicture(name) || name.substr(0, name.rfind('.')) != i_Piece) continue;
        if (HostNews::ReadPicture(i_Folder, name, bytes)) return c_Pictures + UrlEscape(name);
        static std::set<std::string> s_Told; // the folder is read every minute
        // insert reports true only for a name that is new to the set, so each file is complained
        // about once as long as the process runs.
        if (s_Told.insert(name).second)
            Log::Warning("News are shown without {}: it is no JPEG or PNG of up to 1 MB and 4096 pixels", name);
    }
    return "";
}

Json HostNews::Read(const std::string& i_Folder) {
    constexpr size_t c_Longest = 4000, c_Most = 20; // whoever wrote more has put something else there
    struct Piece {
        int64_t written = 0;
        Json texts = Json::Array();
    };
    // Sorted by name, so the same folder gives the same order each time, which the comparison in
    // Publish relies on. It also means that the limit of c_Most goes by name, not by date.
    std::map<std::string, Piece> pieces;
    std::vector<std::string> names = Files::List(i_Folder);
    std::erase_if(names, [](const std::string& name) { return !name.ends_with(".txt"); });
    // The one without a language first: whoever finds none in his own reads that.
    std::stable_partition(names.begin(), names.end(),
                          [](const std::string& name) { return std::count(name.begin(), name.end(), '.') == 1; });
    for (const std::string& name : names) {
        std::string text;
        if (!Files::Read(Files::Join(i_Folder, name), text)) continue;
        if (text.size() > c_Longest) {
            static std::set<std::string> s_Told; // the folder is read every minute
            if (s_Told.insert(name).second)
                Log::Warning("News are not shown, they are longer than {} bytes: {}", c_Longest, name);
            // Only this file is left out; the piece still appears in its other languages.
            continue;
        }
        std::vector<std::string> lines = Split(text, '\n');
        // Guarantees a title and a preview, though perhaps empty ones, and makes begin() + 2 valid
        // below.
        lines.resize(std::max<size_t>(lines.size(), 2));
        // Three words carry a language, as in tournament.German.txt; two, as in tournament.txt,
        // mean English.
        const std::vector<std::string> words = Split(name, '.'); // tournament, German, txt
        Piece& piece = pieces[words[0]];
        // The piece is as new as the latest of its files, so a changed translation renews the date
        // for all languages.
        piece.written = std::max(piece.written, WrittenAt(Files::Join(i_Folder, name)));
        piece.texts.Append(Json::Object({{"language", words.size() > 2 ? words[1] : "English"},
                                         {"title", lines[0]},
                                         {"preview", lines[1]},
                                         {"text", std::string(Trim(Join({lines.begin() + 2, lines.end()}, "\n")))}}));
    }
    Json entries = Json::Array();
    for (const auto& [name, piece] : pieces)
        if (entries.size() < c_Most)
            entries.Append(Json::Object({{"id", "host_" + name},
                                         {"dateTime", piece.written},
                                         {"triggerPopup", "true"},
                                         {"picture", FindPicture(i_Folder, name)},
                                         {"texts", piece.texts}}));
    return entries;
}

void HostNews::Publish(const std::string& i_Folder, const std::string& i_BundlesFolder, EmbeddedBackend& io_Backend) {
    const Json ours = Read(i_Folder), known = Json::Parse(io_Backend.content().Document("News").AsText());
    Json before = Json::Array(), news = Json::Array();
    // Splits the known entries: ours from last time into before, the game's into news, where they
    // keep their order.
    for (const Json& entry : known.elements())
        (entry["id"].AsText().starts_with("host_") ? before : news).Append(entry);
    // The usual case, as the folder seldom changes. It also holds when there are no entries on
    // either side.
    if (before == ours) return;
    // The folder is captured by value, since the route lives on after this call.
    Web::Route(
        framework::RemoteStaticConf::StorageBaseURL() + c_Pictures,
        [i_Folder](const std::string& i_Name, std::string& o_Body) { return ReadPicture(i_Folder, i_Name, o_Body); });
    for (const Json& entry : ours.elements()) news.Append(entry);
    io_Backend.ChangeDocument("News", news);

    // Only a game that starts looks at the minor version. It counts days, and so many of them lie between two of our pieces.
    constexpr int64_t c_Days = 100'000, c_Revisions = 1000;
    Json server = Json::Parse(io_Backend.content().Document("ServerConfigs").AsText())[0];
    // Gives 0 to 999, derived from the content, so the same news have the same revision after a
    // restart.
    const int64_t revision = (framework::ZoHashFunctionLibrary::Hash(ours.Write(), false) & 0xffff) % c_Revisions;
    // With a minor version of 523 and revision 41 this is 523 + 42 * 100000 = 4200523. The
    // remainder first removes what an earlier round added, so 523 comes back next time. The 1
    // keeps revision 0 apart from having no news, which restores plain 523.
    server.Set("TDVersionMinor",
               server["TDVersionMinor"].AsInt64() % c_Days + (ours.size() ? 1 + revision : 0) * c_Days);
    io_Backend.ChangeDocument("ServerConfigs", Json::Array({server}));
    // Comes last, after both documents have changed.
    io_Backend.ServeContent(i_BundlesFolder);
}

} // namespace backend
