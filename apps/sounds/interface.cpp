// Clicks and signals of the menus: wood, felt and small bells, nothing that pierces when it is heard a hundred times.
#include "apps/sounds/synth.h"

namespace sounds {

namespace {

Wave Tap(double i_Tone, double i_Fade, double i_Softness, int i_Seed) {
    Wave tap = Make(i_Fade * 8, [&](double t) {
        return std::sin(c_Turn * i_Tone * t) * Fall(t, i_Fade) +
               0.4 * std::sin(c_Turn * i_Tone * 2.76 * t) * Fall(t, i_Fade * 0.4);
    });
    // Mix does not lengthen its target, so these 0.02 s must fit into i_Fade * 8; a fade of 0.004
    // still gives 0.032 s.
    Wave felt = Through(Filter::Low(i_Softness), Noise(0.02, i_Seed));
    Shape(felt, [](double t) { return Fall(t, 0.002); });
    Mix(tap, felt, 0, 0.8);
    // The noise need not start at zero, so without the short rise the sound could begin with a
    // jump.
    FadeEnds(tap, 0.0006, i_Fade);
    return tap;
}

// A bar of a glockenspiel, played with a soft mallet.
Wave Bell(double i_Tone, double i_Ring) {
    // After four ring times exp(-4), about 0.018, of the ground tone is left; the fade over the
    // last half takes that down to zero.
    Wave bell = Make(i_Ring * 4, [&](double t) {
        return Rise(t, 0.002) * (std::sin(c_Turn * i_Tone * t) * Fall(t, i_Ring) +
                                 0.25 * std::sin(c_Turn * i_Tone * 2 * t) * Fall(t, i_Ring * 0.5) +
                                 0.12 * std::sin(c_Turn * i_Tone * 2.76 * t) * Fall(t, i_Ring * 0.15));
    });
    FadeEnds(bell, 0.0005, i_Ring * 2);
    return bell;
}

Wave Bells(std::vector<std::pair<double, double>> i_Notes, double i_Ring, double i_Peak) { // time, tone
    Wave all = Silence(i_Notes.back().first + i_Ring * 4);
    for (auto [at, tone] : i_Notes) Mix(all, Bell(tone, i_Ring), at, 0.6);
    all = Room(all, 0.9, 0.05, 0.5, 0.12);
    // Has to come after Room, which stops while a little of its echo is still sounding.
    FadeEnds(all, 0.0005, 0.3);
    // The root mean square cannot exceed the largest sample, so with a loudness of 1 and a peak
    // below 1 it is the peak that decides the gain.
    Level(all, 1, i_Peak);
    return all;
}
// Level returns nothing; this takes a wave by value and hands it back, so that a recipe can be one
// expression. The result then converts to a Sound of one channel.
Wave Ready(Wave i_Wave, double i_Peak) {
    Level(i_Wave, 1, i_Peak);
    return i_Wave;
}
constexpr double C5 = 523.25, D5 = 587.33, E5 = 659.26, F5 = 698.46, G5 = 783.99, A5 = 880, C6 = 1046.5, E6 = 1318.5,
                 G6 = 1568;

} // namespace

// Nothing is computed here: each recipe runs when it is called. The name becomes the name of the
// file, so changing one changes what is written.
void AddInterface(Recipes& r) {
    r.emplace_back("ui_click", [] { return Ready(Tap(620, 0.012, 3500, 1), 0.35); });
    r.emplace_back("ui_back", [] { return Ready(Tap(430, 0.016, 2500, 2), 0.35); });
    r.emplace_back("ui_switch", [] { // a toggle on the instrument board
        Wave snap = Tap(980, 0.006, 5000, 3);
        // The first tap lasts only 0.048 s. The second starts at 0.028 and lasts 0.08, so it needs
        // 0.108 s, and Mix would drop what passes the end.
        snap.resize(size_t(0.12 * c_Rate));
        Mix(snap, Tap(720, 0.01, 4000, 4), 0.028, 0.9);
        return Ready(snap, 0.4);
    });
    r.emplace_back("ui_tick", [] { return Ready(Tap(1250, 0.004, 4000, 5), 0.25); });
    // The wheel of fortune: pegs of wood that pass a leather tongue, and a bell where it stops.
    r.emplace_back("wheel_tick", [] { return Ready(Tap(860, 0.006, 2600, 21), 0.3); });
    r.emplace_back("wheel_stop", [] { return Bells({{0, E5}, {0.07, A5}}, 0.16, 0.45); });
    r.emplace_back("wheel_jackpot", [] {
        return Bells({{0, C5}, {0.07, E5}, {0.14, G5}, {0.21, C6}, {0.28, E6}, {0.35, G6}, {0.55, C6}, {0.55, G6}},
                     0.45, 0.55);
    });
    // Through the noise of the guns: higher and drier than they are.
    r.emplace_back("ui_hit", [] { return Ready(Tap(2900, 0.014, 7000, 11), 0.5); });
    r.emplace_back("ui_destroyed", [] {
        Wave end = Tap(1390, 0.05, 7000, 12);
        // Makes room for the second, lower tap, which starts at 0.09 s while the first is still
        // fading.
        end.resize(size_t(0.7 * c_Rate));
        Mix(end, Tap(930, 0.08, 5000, 13), 0.09, 1.1);
        return Ready(end, 0.6);
    });
    r.emplace_back("ui_open", [] {
        // The filter opens from 400 Hz to 400 + 6000 * 0.22 = 1720 Hz while the noise lasts.
        Wave slide = SweptLow(Noise(0.22, 6), [](double t) { return 400 + 6000 * t; });
        // Half a turn of the sine, squared, swells to full at 0.11 s and is zero at both ends, so
        // no FadeEnds is needed.
        Shape(slide, [](double t) { return std::pow(std::sin(M_PI * std::min(t / 0.22, 1.0)), 2); });
        return Ready(slide, 0.2);
    });
    r.emplace_back("ui_error", [] {
        Wave two = Tap(233, 0.05, 1200, 7);
        two.resize(size_t(0.6 * c_Rate));
        Mix(two, Tap(196, 0.06, 1200, 8), 0.13);
        return Ready(two, 0.45);
    });
    r.emplace_back("ui_confirm", [] { return Bells({{0, G5}, {0.09, C6}}, 0.12, 0.4); });
    r.emplace_back("ui_skill", [] { return Bells({{0, C5}, {0.1, G5}, {0.2, C6}, {0.2, E6}}, 0.22, 0.45); });
    r.emplace_back("ui_better", [] { return Bells({{0, E6}, {0.07, G6}}, 0.12, 0.4); });
    r.emplace_back("ui_medal", [] {
        return Bells({{0, G5}, {0.1, C6}, {0.2, E6}, {0.3, G6}, {0.42, C6}, {0.42, G6}}, 0.3, 0.5);
    });
    r.emplace_back("ui_reward", [] {
        return Bells({{0, C5}, {0.08, E5}, {0.16, G5}, {0.24, C6}, {0.4, E6}}, 0.28, 0.5);
    });
    // What waited for the player is taken: a task, a step of the pass, a gift.
    r.emplace_back("ui_taken_task", [] { return Bells({{0, C6}, {0.07, G6}}, 0.14, 0.4); });
    r.emplace_back("ui_taken_step", [] { return Bells({{0, G5}, {0.07, C6}, {0.14, E6}}, 0.16, 0.4); });
    r.emplace_back("ui_taken_gift", [] { return Bells({{0, E6}, {0.06, C6}, {0.12, E6}, {0.2, G6}}, 0.2, 0.4); });
    r.emplace_back("ui_victory", [] { return Bells({{0, G5}, {0.12, C6}, {0.24, E6}, {0.24, G6}}, 0.4, 0.5); });
    r.emplace_back("ui_rank_up", [] {
        return Bells({{0, C5}, {0.11, G5}, {0.22, C6}, {0.36, E6}, {0.36, G6}, {0.62, C6}}, 0.45, 0.5);
    });
    r.emplace_back("ui_milestone", [] { return Bells({{0, E5}, {0.1, G5}, {0.2, C6}}, 0.32, 0.45); });
    r.emplace_back("ui_notice", [] { return Bells({{0, G5}, {0.14, E5}}, 0.1, 0.16); }); // nobody should start at it
    r.emplace_back("ui_defeat", [] { return Bells({{0, A5}, {0.2, F5}, {0.4, D5}}, 0.4, 0.4); });
    r.emplace_back("ui_warning", [] { return Bells({{0, F5}, {0.16, D5}, {0.32, F5}, {0.48, D5}}, 0.11, 0.5); });
    // In the air they have to be told apart at once, over engine and guns: a horn that climbs, a shrill bell, a knocking.
    r.emplace_back("alarm_ground", [] {
        Wave all = Silence(0.9);
        for (double at : {0.0, 0.42}) {
            // Starts anew for each horn, so both calls climb in the same way.
            double phase = 0;
            Wave horn = Make(0.32, [&](double t) {
                // The pitch climbs from 420 to 708 Hz in 0.32 s. Adding up the steps keeps it
                // true; multiplying the moving frequency by t would climb twice as fast.
                phase += (420 + 900 * t) / c_Rate;
                const double saw = 2 * (phase - std::floor(phase)) - 1;
                return saw * Rise(t, 0.015);
            });
            FadeEnds(horn, 0.002, 0.04);
            Mix(all, horn, at);
        }
        // The inner filter runs first: the high-pass thins out the low end, then the low-pass
        // dulls the sharp edges of the saw.
        return Ready(Through(Filter::Low(3200), Through(Filter::High(350), all)), 0.55);
    });
    r.emplace_back("alarm_fire", [] {
        Wave all = Silence(1.5);
        // Strokes come every 0.07 s but ring for 0.2 s, so the two pitches overlap into one trill;
        // the last ends at 1.11 s.
        for (int i = 0; i < 14; ++i) Mix(all, Bell(i % 2 ? 2093 : 2217, 0.05), i * 0.07, 0.7);
        FadeEnds(all, 0.0005, 0.2);
        return Ready(all, 0.45);
    });
    r.emplace_back("alarm_tail", [] {
        Wave all = Silence(0.75);
        for (double at : {0.0, 0.11, 0.22}) Mix(all, Tap(1560, 0.03, 5000, 14), at);
        return Ready(all, 0.55);
    });
    r.emplace_back("ui_coins", [] {
        // A generator of its own with a fixed seed, so that other recipes do not change these
        // coins.
        engine::Random random(9);
        Wave coins = Silence(0.7);
        for (int i = 0; i < 9; ++i) {
            double f = double(random.Range(3100.f, 5200.f));
            Wave coin = Make(0.15, [&](double t) {
                return (std::sin(c_Turn * f * t) + 0.6 * std::sin(c_Turn * f * 1.47 * t)) * Fall(t, 0.028);
            });
            FadeEnds(coin, 0.0004, 0.03);
            // The even step keeps the coins coming, while the random part of the time and the
            // volume keeps them from sounding like a machine.
            Mix(coins, coin, i * 0.045 + 0.02 * double(random.Value()), 0.5 + 0.5 * double(random.Value()));
        }
        return Ready(Through(Filter::Low(7000), coins), 0.3);
    });
    r.emplace_back("ui_spin", [] { return Ready(Tap(820, 0.006, 3000, 10), 0.3); });
}

} // namespace sounds
