/*
 * Runs Fetch against a web server inside the test's own process. The fetch lambda gives the server
 * and the world turns until the callback has run, and boils the outcome down to one string. The
 * handler answers with whatever next holds and keeps the path and token it was asked with.
 */
#include "framework/runtime/repository_files.h"

#include "engine/objects/loop.h"
#include "engine/text/log.h"
#include "engine/text/text.h"
#include "engine/web/web_server.h"

#include <gtest/gtest.h>

using namespace framework;

TEST(RepositoryFiles, HasAFileFromWhereTheSettingsSay) {
    TestWorld world;
    WebServer::Answer next;
    std::string asked, word;
    WebServer server(0, [&](const WebServer::Question& i_Question, WebServer::Reply i_Reply) {
        asked = i_Question.path;
        word = i_Question.Header("Private-Token");
        i_Reply(next);
    });
    auto fetch = [&](const char* i_Repository) {
        // The outer optional tells whether the callback ran, the inner one whether it got a file;
        // they end up as "no answer" and "none".
        std::optional<std::optional<std::string>> answer;
        RepositoryFiles::Fetch(i_Repository, "ConfigFiles/BackEndConfig",
                               [&](std::optional<std::string> i_Text) { answer = std::move(i_Text); });
        // The limit makes a lost callback fail the test instead of hanging it.
        for (int i = 0; i < 2000 && !answer; ++i) {
            server.Work(1);
            world.Run();
        }
        return answer.value_or("no answer").value_or("none");
    };
    EXPECT_EQ(fetch("backend"), "none") << "nobody is asked as the game ships";
    EXPECT_EQ(asked, "");

    auto settings = Assets::Load<RepositorySettings>("settings/repositories");
    settings->address = Format("http://127.0.0.1:{0}", server.port());
    settings->repositories = {{"test", 42, "open sesame"}};

    struct : Tracked {
        void Note(const LogLine& i_Line) { text += i_Line.text; }
        std::string text;
    } log;
    Log::onLine().Subscribe(&log, &decltype(log)::Note);
    // The \n in the raw string is JSON's escape, so the first base64 text has a line break inside
    // it that decoding must get over.
    const std::pair<WebServer::Answer, const char*> cases[] = {
        {{200, R"({"encoding": "base64", "content": "eyJhIjog\nMX0="})"}, "{\"a\": 1}"},
        {{200, R"({"content": "as it is"})"}, "as it is"},
        {{200, R"({"encoding": "base64", "content": "%%"})"}, "none"},
        {{200, R"({"encoding": "rot13", "content": "x"})"}, "none"},
        {{200, R"({"content": ""})"}, ""},
        {{200, "[]"}, "none"},
        {{200, "<html>"}, "none"},
        {{401, R"({"message": "401 Unauthorized"})"}, "none"},
    };
    for (const auto& [answer, text] : cases) {
        next = answer;
        EXPECT_EQ(fetch("test"), text) << answer.body;
    }
    // Compares only up to the first folder, which leaves open how the slash after it is escaped.
    EXPECT_TRUE(asked.starts_with("/api/v4/projects/42/repository/files/ConfigFiles")) << asked;
    EXPECT_EQ(word, "open sesame");
    EXPECT_EQ(log.text.find("sesame"), log.text.npos);
    EXPECT_NE(log.text.find("test:ConfigFiles/BackEndConfig"), log.text.npos);
    EXPECT_EQ(fetch("other"), "none");
    // Fetch loads this same changed asset, so it must not stay for later tests.
    Assets::Unload(settings.get());
}
