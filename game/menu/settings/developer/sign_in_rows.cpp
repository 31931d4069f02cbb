// What the networks answer with which one signs in, and a log of it. Sign-ins from here change nothing but what is kept of them:
// a network is linked on the account page.
#include "engine/time/clock.h"
#include "framework/backend/faulty_transport.h"
#include "game/common/game_options.h"
#include "game/menu/settings/developer/developer_screen.h"
#include "game/startup/kept_sign_in.h"
#include "game/startup/restarter.h"
#include "game/startup/scripted_sign_in.h"

#include <deque>

namespace game::SignInRows {

// Lets a developer script how the next sign-in ends, revoke a link, return to his own player and
// try sign-ins while reading a log on the page. What a sign-in or a state check finds goes through
// Note into s_Lines, and six fixed rows each show one element of it. Whatever changes s_Lines must
// call SettingsRow::TellChanged afterwards, or the page keeps showing old lines. Apart from the
// log lines, the rows appear only while HasLine holds.
static constexpr const char* c_Tab = "developer_sign_in";
static bool HasLine() {
    return framework::FaultyTransport::OfDeveloper() != nullptr;
}

// The id of an entry is its index in c_Answers written as text, so the third answer has "2". The
// selected text is made from GetNext in the same way and so matches an entry. std::stoi throws on
// anything that is not a number, so ids must keep this form.
static const SettingsRow s_SignIn(c_Tab,
                                  {.name = "Next sign-in at a network",
                                   .entries =
                                       [] {
                                           std::vector<ButtonDropdownEntry> entries;
                                           for (size_t i = 0; i < std::size(ScriptedSignIn::c_Answers); ++i)
                                               entries.push_back({std::to_string(i), ScriptedSignIn::c_Answers[i], {}});
                                           return entries;
                                       },
                                   .selected = [] { return std::to_string(ScriptedSignIn::GetNext()); },
                                   .choose = [](const std::string& i_Id) { ScriptedSignIn::SetNext(std::stoi(i_Id)); },
                                   .isShown = &HasLine},
                                  2);
// Who went on as somebody else cannot leave him there: that sign-in is his last way in. This device still knows its own player.
static void GoBackToOwnPlayer(const std::string&) {
    // Goes through all networks and not just the linked one, so that none is left logged in or
    // wanted.
    for (const LoginNetwork* network : LoginNetwork::All()) {
        network->LogOut();
        network->setWanted(false);
    }
    // Saving has to come before the restart, which would lose whatever is still only in memory.
    GameOptions::SaveMain();
    ApplicationUtils::RestartApp();
}
// He is told when he is back in the hangar.
static const LoginNetwork* FindLinked() {
    // Gives the first linked network in the order of All(), or null if none is linked.
    for (const LoginNetwork* network : LoginNetwork::All())
        if (network->IsLinked()) return network;
    return nullptr;
}
// The text of the button uses FindLinked without a null test and so depends on isShown, which
// demands a linked network. The choice looks again, because the link may be gone by the time the
// button is pressed.
static const SettingsRow s_Revoke(c_Tab,
                                  {.name = "The network forgets the game",
                                   .selected = [] { return std::string(FindLinked()->name); },
                                   .choose =
                                       [](const std::string&) {
                                           if (const auto* network = FindLinked())
                                               ScriptedSignIn::Revoke(network->network);
                                       },
                                   .isShown = [] { return HasLine() && FindLinked(); }},
                                  4);
static const SettingsRow s_OwnPlayer(c_Tab,
                                     {.name = "Signed in as somebody else",
                                      .selected = [] { return std::string("My own player"); },
                                      .choose = &GoBackToOwnPlayer,
                                      .isShown = &HasLine},
                                     3);
// --- the log

static constexpr const LoginNetwork& c_Network = LoginNetwork::c_Apple;
// The names in Line and the entries of s_Rows are written out for six, so another number means
// changing them too.
static constexpr size_t c_MostLines = 6;
static std::deque<std::string> s_Lines; // the newest first
// The frame number tells two otherwise equal lines apart. One line comes in at a time, so dropping
// one from the back is enough to keep the limit: a seventh pushes out the oldest.
static void Note(const std::string& i_Line) {
    s_Lines.push_front(Format("{0} ({1})", i_Line, Clock::frame));
    if (s_Lines.size() > c_MostLines) s_Lines.pop_back();
    SettingsRow::TellChanged();
}
template <bool Silent>
static void SignIn(const std::string&) {
    // Silent is a template argument, so both kinds of sign-in keep the plain signature that a
    // row's choose needs. The text is captured by value because the answer may come after this
    // function has returned.
    const std::string what = Silent ? "Quick login" : "Login";
    Services::Get<engine::SignIn>().Login(c_Network.network, Silent, [what](bool i_bGood, const std::string& i_Text) {
        // A success is described from what KeptSignIn holds, not from i_Text, so the log shows
        // what was really kept. Only a failure uses i_Text.
        const auto who = KeptSignIn::Read(c_Network);
        Note(i_bGood ? Format("{0} success: {1} ({2})", what, who.userId, who.name)
                     : Format("{0} failed: {1}", what, i_Text));
    });
}
// Being revoked outweighs a kept user id: with both, the line says "revoked". Without either,
// nobody has signed in.
static void TellState(const std::string&) {
    const bool bRevoked = Services::Get<engine::SignIn>().IsRevoked(c_Network.network);
    const bool bKnown = !KeptSignIn::Read(c_Network).userId.empty();
    Note(std::string("Credential state: ") + (bRevoked ? "revoked" : bKnown ? "authorized" : "nobody has signed in"));
}
static void Clear(const std::string&) {
    s_Lines.clear();
    SettingsRow::TellChanged();
}

template <void (*Do)(const std::string&)>
static constexpr Setting ButtonRow(const char* i_Name, std::string (*i_Button)()) {
    return {.name = i_Name, .selected = i_Button, .choose = Do, .isShown = &HasLine};
}
static const SettingsRow s_Login(c_Tab,
                                 ButtonRow<&SignIn<false>>("Third network", [] { return std::string("Sign in"); }), 10),
    s_Quick(c_Tab, ButtonRow<&SignIn<true>>("As the last time", [] { return std::string("Quick sign-in"); }), 11),
    s_State(c_Tab, ButtonRow<&TellState>("Who is signed in", [] { return std::string("Get state"); }), 12),
    s_Clear(c_Tab, ButtonRow<&Clear>("Log of sign-ins", [] { return std::string("Clear"); }), 13);

// Each row has its index built in as a template argument, so its lambdas need no capture. isShown
// guards the access in label: with two lines logged, rows 0 and 1 appear, and row 2 stays hidden
// because 2 < 2 is false.
template <size_t Index>
static Setting Line() {
    static constexpr const char* c_Names[c_MostLines] = {"line 1", "line 2", "line 3", "line 4", "line 5", "line 6"};
    return {.name = c_Names[Index],
            .selected = [] { return std::string(); },
            .isShown = [] { return Index < s_Lines.size(); },
            .label = [] { return s_Lines[Index]; }};
}
// The rows are made once and hidden while they have no line, rather than added and removed as the
// log grows.
static const SettingsRow s_Rows[c_MostLines] = {{c_Tab, Line<0>(), 20}, {c_Tab, Line<1>(), 21}, {c_Tab, Line<2>(), 22},
                                                {c_Tab, Line<3>(), 23}, {c_Tab, Line<4>(), 24}, {c_Tab, Line<5>(), 25}};

} // namespace game::SignInRows
