// Both ends of the line between players and a host, in one process.
#include "backend/hosting/backend_host.h"
#include "engine/files/files.h"
#include "engine/objects/loop.h"
#include "engine/services/device.h"
#include "engine/udp/long_addresses.h"
#include "engine/web/web.h"
#include "framework/backend/host_proof.h"
#include "framework/backend/hosted_backend.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <deque>
#include <filesystem>

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

namespace backend {
namespace {

using namespace framework;

// Gives each test a fresh backend in memory, a host on a free port and a player's line to it. The
// order of the members matters: the host needs the backend, the address needs the host's port, and
// the line needs the address.
class Hosting : public testing::Test {
protected:
    struct Outcome {
        Json result;
        PlayFabErrorPtr error;
    };
    // Makes a call look synchronous: it sends, then runs both ends until the callback has come. On
    // success the error is null.
    Outcome Ask(const std::string& i_Call, const Json& i_Request, const std::string& i_Ticket = "") {
        Outcome outcome;
        bool bAnswered = false;
        line->Send(i_Call, i_Ticket, i_Request, [&](const Json& i_Result, PlayFabErrorPtr i_Error) {
            outcome = {i_Result, i_Error};
            bAnswered = true;
        });
        RunUntil(bAnswered);
        return outcome;
    }
    // The flag is taken by reference because callbacks change it while the loop runs. Host and
    // player share one thread, so each gets a turn in every round; waiting for one alone would
    // stop the other.
    void RunUntil(const bool& i_bDone) {
        for (int i = 0; i < 5000 && !i_bDone; ++i) {
            // A test may have taken the host away, to see what players notice.
            if (host) host->Work(1);
            world.Run(1);
        }
        // Fails after 5000 rounds instead of hanging. An ASSERT leaves only this function, so the
        // test that called it goes on.
        ASSERT_TRUE(i_bDone);
    }
    static Json Login(const char* i_Device, bool i_bCreate) {
        return Json::Object({{"AndroidDeviceId", i_Device}, {"CreateAccount", i_bCreate}});
    }

    TestWorld world;
    EmbeddedBackend backend{":memory:", "content/documents"};
    // The port stays 0, so the system picks a free one and tests can run side by side.
    std::unique_ptr<BackendHost> host =
        std::make_unique<BackendHost>(backend, BackendHost::Settings{.bundlesFolder = "content/maps"});
    std::string address = HostedBackend::BaseAddress("127.0.0.1:" + std::to_string(host->port()));
    std::shared_ptr<HostedBackend> line = std::make_shared<HostedBackend>(address);
};

TEST_F(Hosting, AnswersAndErrorsArriveAsTheBackendGaveThem) {
    // An unknown device that may not create an account is an error of the backend, and must arrive
    // with its own code.
    EXPECT_EQ(Ask("LoginWithAndroidDeviceID", Login("one", false)).error->Error, PlayFabErrorCode::AccountNotFound);
    const Json one = Ask("LoginWithAndroidDeviceID", Login("one", true)).result;
    const Json two = Ask("LoginWithAndroidDeviceID", Login("two", true)).result;
    EXPECT_NE(one["PlayFabId"].AsText(), two["PlayFabId"].AsText());

    // The ticket from the login goes along as a header, which is how the backend knows that the
    // name is for the second player.
    const Json info =
        Ask("UpdateUserTitleDisplayName", Json::Object({{"DisplayName", "Zo-e_1"}}), two["SessionTicket"].AsText())
            .result;
    EXPECT_EQ(info["DisplayName"].AsText(), "Zo-e_1");
    // A made-up ticket must bring back both the code and a text that can be shown.
    const PlayFabErrorPtr stranger = Ask("GetUserData", Json::Object(), "guessed").error;
    ASSERT_TRUE(stranger);
    EXPECT_EQ(stranger->Error, PlayFabErrorCode::NotAuthenticated);
    EXPECT_FALSE(stranger->ErrorMessage.empty());
}

TEST_F(Hosting, WhatIsTooLongOrNoQuestionIsRefused) {
    // The text alone is as long as a whole body may be, and the JSON around it goes beyond that.
    EXPECT_TRUE(Ask("GetTime", Json::Object({{"x", std::string(WebServer::c_LongestBody, 'x')}})).error);
    // Sent past HostedBackend, which would only write valid JSON. The array is not closed, so
    // AnswerCall cannot parse it and answers 400.
    auto nonsense = Web::Post(address + "call/GetTime", "{\"Keys\": [");
    RunUntil(nonsense->bDone);
    EXPECT_EQ(nonsense->status, 400);
    EXPECT_FALSE(Ask("LoginWithAndroidDeviceID", Login("one", true)).error) << "others are served as before";
}

TEST_F(Hosting, StrangersHoldNobodyUpAndLeadNoMatch) {
    // A bare socket, since a proper client would not leave a question unfinished. The connection
    // stays open until the object is destroyed.
    struct Line { // says something and then nothing more
        int socket = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
        Line(int i_Port, const std::string& i_Text) {
            sockaddr_in to{};
            to.sin_family = AF_INET;
            to.sin_port = htons(uint16_t(i_Port));
            to.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
            EXPECT_EQ(connect(socket, reinterpret_cast<sockaddr*>(&to), sizeof to), 0);
            EXPECT_EQ(send(socket, i_Text.data(), i_Text.size(), MSG_NOSIGNAL), ssize_t(i_Text.size()));
        }
        ~Line() { close(socket); }
    };
    // A deque builds its elements in place and does not move them when it grows. A copied Line
    // would close the socket that the other still uses.
    std::deque<Line> lines;
    for (int i = 0; i < 50; ++i) {
        // Promises 9999 bytes and sends one, so the server has to keep waiting for the rest.
        lines.emplace_back(host->port(), "POST /call/GetTime HTTP/1.1\r\nHost: x\r\nContent-Length: 9999\r\n\r\n{");
        // The length is given because the text begins with a zero byte, at which a plain C string
        // would end.
        lines.emplace_back(host->port(), std::string("\0\xff noise", 8));
        host->Work(0);
    }
    // All 100 connections are still open here, and a real player has to be served beside them.
    EXPECT_FALSE(Ask("LoginWithAndroidDeviceID", Login("one", true)).error);

    // Nobody but its own servers hears about its matches, and no file but those for players leaves the machine.
    for (const char* path : {"server/ready", "server/active", "server/came", "prod/%2e%2e/%2e%2e/CMakeLists.txt",
                             "prod/bundles/%2e%2e/documents/Configs.json", "etc/passwd"}) {
        // The header is empty, and so is the secret of this host: AnswerServer must refuse even
        // though the two are equal. The paths with %2e%2e are escaped dots that try to climb out
        // of the folder.
        auto request = Web::Post(address + path, "{}", {{BackendHost::c_SecretHeader, ""}});
        RunUntil(request->bDone);
        EXPECT_GE(request->status, 400) << path;
    }
}

TEST_F(Hosting, AHostProvesWhoHeIsAndNobodyCanPassHisProofOn) {
    // The proof arrives later, so both ends are run until it is there; if it does not come, the
    // outcome is an empty one and the key is missing.
    auto ask = [&](const std::string& i_Address) {
        const auto proof = HostProof::Ask(i_Address);
        for (int i = 0; i < 5000 && !proof.IsReady(); ++i) {
            host->Work(1);
            world.Run(1);
        }
        return proof.IsReady() ? proof.value() : HostProof::Outcome();
    };
    const std::string port = std::to_string(host->port()), key = ask(address).key;
    ASSERT_FALSE(key.empty());
    // Asker and host are both on the loopback here, so AnswerProof adds whichever address was
    // reached, and the key is the same under each.
    EXPECT_EQ(ask("http://localhost:" + port + "/").key, key);
    EXPECT_EQ(ask("http://127.0.0.2:" + port + "/").key, key) << "the same machine under another address";
    if (LongAddresses(0, true).IsThere()) { // not every system has them
        EXPECT_EQ(ask(HostedBackend::BaseAddress("[::1]:" + port)).key, key);
    }

    // A stranger asks the real host what he is asked, and gives the answer as his own.
    WebServer stranger(0, [&](const WebServer::Question& i_Question, WebServer::Reply i_Reply) {
        const auto passedOn = Web::Post(address + i_Question.path.substr(1), i_Question.body);
        // The callback holds the request, which keeps it alive after this handler has returned.
        passedOn->onDone = [passedOn, i_Reply](const WebRequest& i_Answer) { i_Reply({200, i_Answer.bytes()}); };
    });
    bool bAnswered = false;
    const auto proof = HostProof::Ask("http://127.0.0.3:" + std::to_string(stranger.port()) + "/");
    // Three parties take turns now: the stranger needs the host's answer before he can give his
    // own.
    for (int i = 0; i < 5000 && !bAnswered; ++i) {
        stranger.Work(1);
        host->Work(1);
        world.Run(1);
        bAnswered = proof.IsReady();
    }
    ASSERT_TRUE(bAnswered);
    // An answer did come, so the empty key below means that the proof was rejected, not that
    // nobody was there.
    EXPECT_TRUE(proof.value().bAnswered);
    EXPECT_EQ(proof.value().key, "");
}

TEST_F(Hosting, AHostThatIsGoneIsAnErrorAndItsReturnIsNoticed) {
    // Kept because the line still points to this port, and the second host has to come back under
    // it.
    const int port = host->port();
    ASSERT_FALSE(Ask("LoginWithAndroidDeviceID", Login("one", true)).error);
    host = nullptr;
    const PlayFabErrorPtr error = Ask("LoginWithAndroidDeviceID", Login("one", false)).error;
    ASSERT_TRUE(error);
    // There was no HTTP answer at all, which is what 0 stands for here.
    EXPECT_EQ(error->HttpCode, 0);
    host = std::make_unique<BackendHost>(backend, BackendHost::Settings{.port = port});
    // The account was made before the host went away. It is in the backend, which stayed, so the
    // login works without creating one.
    EXPECT_FALSE(Ask("LoginWithAndroidDeviceID", Login("one", false)).error);
}

TEST_F(Hosting, AddressesAreTakenAsPlayersWriteThem) {
    // Without a port, http gets 42637, while https is left as it is. A bare IPv6 address is put in
    // brackets, since its own colons could not be told from the one before a port.
    const std::pair<const char*, const char*> cases[] = {{"192.168.0.7", "http://192.168.0.7:42637/"},
                                                         {"friend.example:80", "http://friend.example:80/"},
                                                         {"http://friend.example", "http://friend.example:42637/"},
                                                         {"https://friend.example/", "https://friend.example/"},
                                                         {"https://friend.example/air/", "https://friend.example/air/"},
                                                         {"2001:db8::7", "http://[2001:db8::7]:42637/"},
                                                         {"[2001:db8::7]:80", "http://[2001:db8::7]:80/"}};
    for (const auto& [written, meant] : cases) EXPECT_EQ(HostedBackend::BaseAddress(written), meant);
    EXPECT_EQ(HostedBackend::SplitAddress("http://[2001:db8::7]:80/"), std::pair(std::string("2001:db8::7"), 80));

    const std::string home = Device::uniqueId();
    // The same name must lead to the same id again, different names to different ones, and an
    // empty name back to the device's own. The last step also leaves the device as other tests
    // expect it.
    Device::UseIdFor("a");
    const std::string there = Device::uniqueId();
    Device::UseIdFor("b");
    EXPECT_NE(Device::uniqueId(), there);
    EXPECT_NE(Device::uniqueId(), home);
    Device::UseIdFor("a");
    EXPECT_EQ(Device::uniqueId(), there);
    Device::UseIdFor("");
    EXPECT_EQ(Device::uniqueId(), home);
}

} // namespace
} // namespace backend
