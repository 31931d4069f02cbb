/*
 * Checks the reading of routing tables with made-up lines, and the timing of answers with real
 * connections to this machine.
 */
#include "engine/web/line.h"

#include "engine/objects/loop.h"

#include <gtest/gtest.h>

#include <thread>

using namespace engine;
using Reachability = Web::Reachability;

TEST(Line, IsThereWhenARouteLeadsOutside) {
    constexpr const char* c_Head = "Iface\tDestination\tGateway\tFlags\tRefCnt\tUse\tMetric\tMask\tMTU\tWindow\tIRTT\n";
    auto found = [&](const std::string& i_Routes, const char* i_Ipv6Routes = "") {
        return ReachabilityFrom(c_Head + i_Routes, i_Ipv6Routes);
    };
    // The destination is a local network and not zero, so this route does not lead outside.
    const std::string neighbours = "eth0\t0001A8C0\t00000000\t0001\t0\t0\t0\t00FFFFFF\t0\t0\t0\n";
    const std::string phone = "wwan0\t00000000\t0101A8C0\t0003\t0\t0\t700\t00000000\t0\t0\t0\n";
    const std::string cable = "eth0\t00000000\t0101A8C0\t0003\t0\t0\t100\t00000000\t0\t0\t0\n";
    EXPECT_EQ(found(neighbours), Reachability::None);
    EXPECT_EQ(found(neighbours + phone), Reachability::Cellular);
    // The cable wins although the phone comes first.
    EXPECT_EQ(found(phone + cable), Reachability::Wifi);
    const std::string zero(32, '0');
    // Completes the ten words of an IPv6 line: metric and two counters here, then flags and
    // device. Flags 00200200 hold the bit 0x200 of a refusing route, 00000003 do not.
    const std::string end = " 00000400 00000002 00000000 ";
    EXPECT_EQ(found("", (zero + " 00 " + zero + " 00 " + zero + end + "00200200 lo\n").c_str()), Reachability::None);
    EXPECT_EQ(found("", (zero + " 00 " + zero + " 00 " + zero + end + "00000003 wlan0\n").c_str()), Reachability::Wifi);
    EXPECT_EQ(found("", (zero + " 00 " + zero + " 00 " + zero + end + "00200200 eth0\n").c_str()), Reachability::None);
}

TEST(Line, SomebodyWhoRefusesHasAnswered) {
    auto ask = [](const char* i_Address) {
        const auto echo = AskForEcho(i_Address, 9); // nobody listens there
        // Up to 500 rounds of 10 ms, about five seconds. The result arrives through Loop::Post, so
        // without Loop::Frame bDone would stay false.
        for (int i = 0; i < 500 && !echo->bDone; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            Loop::Frame(0.01);
        }
        EXPECT_TRUE(echo->bDone);
        return echo->milliseconds;
    };
    EXPECT_GT(ask("127.0.0.1"), 0);
    EXPECT_EQ(ask("no number"), -1);
}
