/*
 * Fetches one file's text from a repository service and hands it to a callback. Fetch finds the
 * repository in the settings, builds the url and starts a routine, which waits frame by frame,
 * unwraps the JSON answer and calls back. If nothing in the settings fits, the callback runs
 * inside Fetch itself, so callers must not count on being called later. Either way a failure
 * arrives as nullopt.
 */
#include "framework/runtime/repository_files.h"

#include "engine/json/json.h"
#include "engine/objects/fields.h"
#include "engine/text/base64.h"
#include "engine/text/log.h"
#include "engine/web/web.h"
#include "framework/runtime/coroutine_jobs.h"

namespace framework {

void RepositorySettings::Repository::Visit(Fields& v) {
    v("id", id);
    v("project", project);
    v("word", word);
}
void RepositorySettings::Visit(Fields& v) {
    v("address", address);
    v("repositories", repositories);
}

// The service wraps a file into a description of it.
static std::optional<std::string> Unwrap(const std::string& i_Answer) {
    const Json file = Json::Parse(i_Answer);
    if (!file.Has("content")) return std::nullopt; // something else answered
    const std::string content = file["content"].AsText(), encoding = file["encoding"].AsText();
    // Without an encoding the content is the text itself, and an empty one is still a file: ""
    // comes back, not nullopt.
    if (encoding.empty()) return content;
    std::string text;
    // An unknown encoding such as "rot13" is refused, not passed on undecoded.
    if (encoding != "base64" || !FromBase64(content, text)) return std::nullopt;
    return text;
}

// Takes its strings by value, since those of Fetch are gone by the time the routine resumes.
static Routine FetchRoutine(std::string i_Url, std::string i_Word, std::string i_Name,
                            RepositoryFiles::OnFile i_OnFile) {
    const auto request = Web::Get(
        i_Url, {{"Cache-Control", "max-age=0, no-cache, no-store"}, {"Pragma", "no-cache"}, {"Private-Token", i_Word}},
        20);
    while (!request->bDone) co_await NextFrame{};
    std::optional<std::string> text;
    std::string problem = request->error;
    try {
        if (request->IsGood()) text = Unwrap(request->Text());
        if (request->IsGood() && !text) problem = "the answer is no file";
    } catch (const std::exception& error) {
        // Caught here so that an answer that throws while it is unwrapped still reaches the
        // callback below.
        problem = error.what();
    }
    if (!text) Log::Error("[RepositoryFiles] {} could not be had: {}", i_Name, problem);
    i_OnFile(std::move(text));
}

void RepositoryFiles::Fetch(const std::string& i_Repository, const std::string& i_Path, OnFile i_OnFile,
                            const std::string& i_Branch) {
    const auto settings = Assets::Load<RepositorySettings>("settings/repositories");
    if (settings && !settings->address.empty() && !i_Path.empty())
        for (const auto& one : settings->repositories)
            if (one.id == i_Repository && one.project > 0) {
                const std::string url = settings->address + "/api/v4/projects/" + std::to_string(one.project) +
                                        "/repository/files/" + UrlEscape(i_Path) + "?ref=" + UrlEscape(i_Branch);
                CoroutineJob::Start(FetchRoutine(url, one.word, i_Repository + ":" + i_Path, std::move(i_OnFile)),
                                    true);
                // The callback has been moved into the routine, so the loop must not go on to
                // another match.
                return;
            }
    i_OnFile(std::nullopt);
}

} // namespace framework

template struct engine::Class<framework::RepositorySettings>;
