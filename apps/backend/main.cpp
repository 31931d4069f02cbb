// One backend for many players: their accounts, what the game downloads, and the matches they meet in.
//   ./build/backend [--port NUMBER] [--data FOLDER]          others play with  client --join ADDRESS
// Behind a router it needs --address, the name or number that is seen from outside; port and match servers (42640 to 42680, UDP) have to be
// open there. --bundles names the folder "bundles" that the program documents wrote; without it the host writes his content himself.
//
// On another machine it keeps match servers ready for such a host, whose file server_secret it needs:
//   ./build/backend --matches-for HOST --place NAME --at 48.78,9.18
//
// And it asks a host that runs on this machine how things are:
//   ./build/backend --ask DescribeInstances
//
// Whoever hosts reads what players write to him, and answers, also while the host runs:
//   ./build/backend --chat                 ./build/backend --chat Karla Thank you, it is mended.
//
// A letter reaches one player or all, with rewards where some are named; what somebody lost he gets back:
//   ./build/backend --letter all The tournament begins on Sunday vcs:1000 reward_small:1
//   ./build/backend --refund Karla vcp 50
//
// What they have asked on the help page, and reported in their squadrons, he reads with --reports, and answers with a letter.
//
// News are text files in his folder host/news; the head of backend/hosting/host_news.h says how they look.
#include "apps/backend/distant_place.h"
#include "apps/backend/match_servers.h"
#include "apps/backend/options.h"
#include "backend/content/bundles.h"
#include "backend/content/changed_rhythms.h"
#include "backend/content/mistakes.h"
#include "backend/content/readable.h"
#include "backend/hosting/backend_host.h"
#include "backend/hosting/host_commands.h"
#include "backend/hosting/host_news.h"
#include "backend/letters/letters.h"
#include "backend/letters/questions.h"
#include "backend/rewards/gift_codes.h"
#include "backend/squadrons/host_talk.h"
#include "backend/turned_clock.h"
#include "engine/files/files.h"
#include "engine/objects/asset.h"
#include "engine/objects/loop.h"
#include "engine/random/random.h"
#include "engine/text/log.h"
#include "engine/time/clock.h"
#include "engine/udp/datagram.h"
#include "engine/web/web.h"
#include "framework/backend/hosted_backend.h"
#include "framework/runtime/static_configuration.h"

#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <thread>

#include <sys/resource.h>
#include <sys/stat.h>

using namespace engine;

static volatile std::sig_atomic_t s_bStop = 0;

static std::string SecretFile() {
    return Files::Join(Files::Join(Files::persistentData(), "host"), "server_secret");
}
// The same one each time: servers whose match outlives this program are known again by the next.
static std::string ServerSecret() {
    const std::string file = SecretFile();
    std::string secret;
    if (Files::Read(file, secret) && secret.size() == 32) return secret;
    secret = SecretHex(16);
    if (!Files::Write(file, secret, true)) Log::Warning("{} cannot be written", file);
    return secret;
}
// Of a host elsewhere. Never an option: whoever is on this machine sees those.
static std::string SecretOfHost() {
    if (const char* told = std::getenv("AIRGAME_SERVER_SECRET")) return told;
    std::string secret;
    if (Files::Read(SecretFile(), secret) && !secret.empty()) return Split(secret, '\n').front();
    Log::Error("The host's word is missing: copy his file server_secret to {}, or say it in AIRGAME_SERVER_SECRET",
               SecretFile());
    return "";
}

// Linux gives the numbers of our ports to outgoing lines, too, and one that has just ended blocks its number for a minute.
static std::unique_ptr<backend::BackendHost> OpenDoors(backend::EmbeddedBackend& io_Backend,
                                                       const backend::BackendHost::Settings& i_Settings) {
    constexpr double c_Patience = 70; // s
    const double began = Clock::realtime();
    while (true) {
        try {
            return std::make_unique<backend::BackendHost>(io_Backend, i_Settings);
        } catch (const WebServerError& error) {
            if (s_bStop || Clock::realtime() - began > c_Patience) throw;
            static bool s_bTold = false;
            if (!std::exchange(s_bTold, true)) Log::Info("{}: trying again for a minute", error.what());
            std::this_thread::sleep_for(std::chrono::seconds(1));
        }
    }
}

// What it keeps lies apart from what a player on the same machine keeps, and what it keeps on another day apart from that.
static std::string HostsFolder(const Options& i_Options) {
    const std::string folder = Files::Join(Files::persistentData(), "host");
    return i_Options.clock ? Files::Join(folder, backend::c_TurnedFolder) : folder;
}
static backend::Database OpenPlayers(const Options& i_Options) {
    return backend::Database(Files::Join(HostsFolder(i_Options), "players.db"));
}
// As the host has read them at his start: a slip that came in since then keeps no letter back.
static backend::Content ContentOfHost(const Options& i_Options) {
    const std::string read = Files::Join(HostsFolder(i_Options), "documents"),
                      folder = Files::Exists(read) ? read : Assets::root();
    return backend::Content(Files::Join(folder, "documents"), Files::Join(folder, "hosting"));
}
static DateTime Now(const Options& i_Options) {
    return i_Options.clock ? i_Options.clock() : DateTime::UtcNow();
}

// What this host's content has and a player's game may lack, such as an aircraft of the host's own. Games fetch only that.
static std::string WriteOwnBundles() {
    const std::string folder = Files::Join(Files::persistentData(), "bundles"),
                      version = framework::RemoteStaticConf::AssetBundlesVersion();
    if (!backend::WriteBundles(Files::Join(folder, version + "/client")))
        Log::Warning("{} cannot be written: players whose game lacks an aircraft of yours can't fetch it", folder);
    return folder;
}

static int Host(const Options& i_Options) {
    rlimit files{}; // each line of a player is one
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = std::min<rlim_t>(files.rlim_max, 4096);
    setrlimit(RLIMIT_NOFILE, &files);
    umask(077); // what players keep here is for nobody else on this machine
    const std::string secret = ServerSecret();
    Files::SetPersistentData(HostsFolder(i_Options));
    const std::string documents = Files::Join(Assets::root(), "documents"),
                      hosting = Files::Join(Assets::root(), "hosting");
    const auto readable = backend::KeepReadable(documents, hosting, Files::Join(Files::persistentData(), "documents"));
    for (const std::string& mistake : readable.mistakes) Log::Error("{}", mistake);
    if (!readable.mistakes.empty()) Log::Warning("Until this is mended, the host goes on with {}", readable.goesOnWith);
    backend::EmbeddedBackend backend(Files::Join(Files::persistentData(), "players.db"), readable.documents,
                                     readable.hosting);
    std::error_code none; // an older version has let others read it
    std::filesystem::permissions(Files::Join(Files::persistentData(), "players.db"),
                                 std::filesystem::perms::owner_read | std::filesystem::perms::owner_write, none);
    if (i_Options.clock) backend.SetClock(i_Options.clock);
    for (const std::string& mistake : backend::FindMistakes(backend.content(), {documents, hosting}))
        Log::Warning("{}", mistake);
    for (const std::string& change : backend::FindChangedRhythms(
             backend.content().calendar(), Files::Join(documents, "tables/calendar.txt"),
             Files::Join(Files::persistentData(), "calendar_of_last_start.json"), Now(i_Options)))
        Log::Warning("{}", change);
    const std::string bundles = i_Options.bundles.empty() ? WriteOwnBundles() : i_Options.bundles;
    const auto doors = OpenDoors(backend, {.port = i_Options.port,
                                           .serverSecret = secret,
                                           .publicAddresses = i_Options.addresses,
                                           .bundlesFolder = bundles});
    backend::BackendHost& host = *doors;
    MatchServers servers({.host = "127.0.0.1:" + std::to_string(host.port()),
                          .secret = secret,
                          .place = backend::Places::c_Home,
                          .firstPort = i_Options.firstMatchPort,
                          .most = i_Options.matches});
    EchoServer beacon(host.port(), false); // tells players how far away this machine is
    Log::Info("Others play with: client --join ADDRESS{}",
              host.port() == framework::HostedBackend::c_DefaultPort ? "" : ":" + std::to_string(host.port()));
    Log::Info("Up to {} matches at once, on the ports from {} (UDP)", i_Options.matches, i_Options.firstMatchPort);
    Log::Info(
        "Gift codes of your own go into {}: [{}]", backend::GiftCodes::HostsFile(),
        R"({"code": "SUNDAY", "lastDay": "2027-03-14", "uses": 50, "rewards": [{"type": "Currency", "id": "vcp", "amount": 30}]})");
    backend::Place home{.name = backend::Places::c_Home, .addresses = i_Options.addresses, .most = i_Options.matches};
    home.where = i_Options.at.value_or(host.where());
    double nextNews = 0;
    while (!s_bStop) {
        constexpr double c_NewsInterval = 60; // s
        if (Clock::realtime() >= nextNews) {
            backend::HostNews::Publish(Files::Join(Files::persistentData(), "news"), bundles, backend);
            nextNews = Clock::realtime() + c_NewsInterval;
        }
        host.Work(50);
        servers.Step(Clock::realtime());
        home.servers = servers.names();
        servers.HaveMatch(host.matchmaking().Hear(home));
    }
    return 0;
}

static int LeadMatches(const Options& i_Options) {
    const std::string secret = SecretOfHost();
    if (secret.empty()) return 2;
    const std::string address = framework::HostedBackend::BaseAddress(i_Options.host);
    if (!address.starts_with("https://") && !address.starts_with("http://127."))
        Log::Warning("The host's word travels to {} unencrypted. Outside of your own network use https or a tunnel.",
                     i_Options.host);
    Files::SetPersistentData(Files::Join(Files::persistentData(), "place_" + i_Options.place));
    DistantPlace place({.host = i_Options.host,
                        .secret = secret,
                        .place = i_Options.place,
                        .firstPort = i_Options.firstMatchPort,
                        .most = i_Options.matches},
                       {.name = i_Options.place,
                        .addresses = i_Options.addresses,
                        .beacon = i_Options.port,
                        .where = *i_Options.at,
                        .most = i_Options.matches});
    Log::Info("Up to {} matches at once, on the ports from {} (UDP); players measure port {}", i_Options.matches,
              i_Options.firstMatchPort, i_Options.port);
    constexpr auto c_Frame = std::chrono::milliseconds(50);
    for (; !s_bStop; std::this_thread::sleep_for(c_Frame)) {
        Loop::Frame(0.05); // answers arrive in it
        if (!place.Step(Clock::realtime())) return 1;
    }
    return 0;
}

static int Ask(const Options& i_Options) {
    const std::vector<std::string>& words = i_Options.question;
    const std::string secret = SecretOfHost();
    if (secret.empty()) return 2;
    Json values = Json::Array(), answer;
    for (size_t i = 1; i < words.size(); ++i) values.Append(words[i]);
    const std::string address =
        "http://127.0.0.1:" + std::to_string(i_Options.port) + backend::BackendHost::c_ServerFolder;
    const auto request = Web::Post(
        address + "ask", Json::Object({{"command", words.empty() ? "" : words[0]}, {"values", values}}).Write(),
        {{backend::BackendHost::c_SecretHeader, secret}}, 10);
    while (!request->bDone) Loop::Frame();
    if (!request->IsGood()) Log::Error("No host of this folder answers on port {}: {}", i_Options.port, request->error);
    if (!request->IsGood()) return 1;
    if (Json::TryParse(request->bytes(), answer) && !answer.IsNull()) {
        Log::Info("{}", answer.WritePretty());
        return 0;
    }
    for (const std::string& name : backend::HostCommands::Names()) Log::Info("--ask {}", name);
    return 2;
}

static int WriteToPlayers(const Options& i_Options) {
    backend::Database database = OpenPlayers(i_Options);
    std::string text;
    if (i_Options.doing == Options::Doing::Reports) {
        std::fputs(backend::Questions::List(database).c_str(), stdout);
        return 0;
    }
    bool bDone = false;
    if (i_Options.doing == Options::Doing::Refund)
        bDone = backend::Letters::Refund(database, i_Options.question, text);
    else if (i_Options.doing == Options::Doing::TakePaint)
        bDone = backend::Letters::TakePaint(database, i_Options.question, text);
    else if (i_Options.doing == Options::Doing::CloseChat)
        bDone = backend::HostTalk::Close(database, i_Options.question, text);
    else
        bDone = backend::Letters::Write(database, ContentOfHost(i_Options), i_Options.question, Now(i_Options), text);
    std::fputs(text.c_str(), bDone ? stdout : stderr);
    return bDone ? 0 : 2;
}
static int TalkToPlayers(const Options& i_Options) {
    backend::Database database = OpenPlayers(i_Options);
    std::string text;
    const bool bKnown = backend::HostTalk::Run(database, i_Options.question, Now(i_Options), text);
    if (!bKnown) Log::Error("No player is called '{}'", i_Options.question[0]);
    std::fputs(text.c_str(), stdout);
    return bKnown ? 0 : 2;
}

int main(int argc, char** argv) {
    const auto options = Options::Read(argc, argv);
    if (!options) return 2;
    std::setvbuf(stdout, nullptr, _IOLBF, 0); // whoever hosts reads along, also through a file
    std::signal(SIGPIPE, SIG_IGN);            // who reads along may stop
    std::signal(SIGINT, [](int) { s_bStop = 1; });
    std::signal(SIGTERM, [](int) { s_bStop = 1; });
    using Doing = Options::Doing;
    if (options->doing == Doing::Ask) return Ask(*options);
    try {
        if (options->doing == Doing::Chat) return TalkToPlayers(*options);
        if (options->doing != Doing::Host) return WriteToPlayers(*options);
        return options->host.empty() ? Host(*options) : LeadMatches(*options);
    } catch (const std::exception& error) { // a damaged file of players, a port that is taken
        Log::Error("Nothing is hosted: {}", error.what());
        return 1;
    }
}
