/*
 * Sends requests over the local network interface to a server in the same process, then checks how
 * a form turns into a request body. The first test has to drive the server and the engine's loop
 * by hand until the answer is in. The second compares the exact text of a plain form and of one
 * with a file.
 */
#include "engine/web/web.h"

#include "engine/objects/loop.h"
#include "engine/web/web_server.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Web, AsksInAnyWayAndTellsHowItWasAnswered) {
    // Port 0 lets the system pick a free port; the one it picked is read back through port() for
    // the address.
    WebServer server(0, [](const WebServer::Question& i_Question, WebServer::Reply i_Reply) {
        i_Reply({200, i_Question.method + " " + i_Question.body, "text/plain"});
    });
    for (const char* method : {"PUT", "DELETE", "HEAD"}) {
        // HTTP gives an answer to HEAD no body, so that turn expects empty bytes where PUT expects
        // "PUT x".
        const bool bHead = method == std::string("HEAD");
        const auto request =
            Web::Send(method, "http://127.0.0.1:" + std::to_string(server.port()) + "/", bHead ? "" : "x");
        // The count has an end so that a lost answer fails the assertion below instead of hanging
        // the test.
        for (int i = 0; i < 2000 && !request->bDone; ++i) {
            server.Work(1);
            Loop::Frame();
        }
        ASSERT_TRUE(request->IsGood()) << method << ": " << request->error;
        EXPECT_EQ(request->bytes(), bHead ? "" : std::string(method) + " x");
        EXPECT_EQ(request->Header("content-type"), "text/plain");
        EXPECT_EQ(request->Header("Missing"), "");
        EXPECT_GT(request->seconds, 0);
    }
}

TEST(WebForm, SendsFieldsAsInAnAddressAndFilesAsParts) {
    WebForm form{{{.name = "who", .value = "Ann & Ben"}, {.name = "age", .value = "7"}}};
    Web::Headers headers;
    EXPECT_EQ(form.Write(headers), "who=Ann%20%26%20Ben&age=7");
    ASSERT_EQ(headers.size(), 1u);
    EXPECT_EQ(headers[0].second, "application/x-www-form-urlencoded");

    // One part with a file is enough to change the body from address style to multipart.
    form.parts.push_back({.name = "picture", .value = "a part of it", .file = "a.png", .type = "image/png"});
    headers.clear();
    const std::string body = form.Write(headers);
    // The border must not occur in the content, and the content here holds the word "part".
    const std::string border = headers[0].second.substr(headers[0].second.find('=') + 1);
    EXPECT_NE(border, "part") << "the picture has this word";
    EXPECT_NE(body.find("name=\"picture\"; filename=\"a.png\"\r\nContent-Type: image/png\r\n\r\na part of it\r\n--" +
                        border + "--\r\n"),
              body.npos);
}
