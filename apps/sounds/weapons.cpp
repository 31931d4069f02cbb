// Guns, what they hit, bombs and rockets.
#include "apps/sounds/synth.h"

#include <algorithm>

namespace sounds {

namespace {

// Weight works as a blend: the sums in Shot have the form a + b * weight, set for 0 to 1. The
// seeds in the table below lie 100 apart and a burst uses seed to seed + 4, so no two guns share a
// noise.
struct Gun {
    double rate;   // shots a second
    double weight; // 0 a rifle's calibre, 1 a heavy cannon
    int seed;
};

// One noise feeds both the crack and the body, so they sound like the same event; another seed
// gives another shot of the same gun. Weight lowers the pitches and lengthens the times: the
// crack's high-pass stands at 1300 for weight 0 and at 600 for weight 1.
Wave Shot(const Gun& g, int i_Seed) {
    double w = g.weight;
    Wave shot = Silence(0.22);
    Wave noise = Noise(0.22, i_Seed);
    // The crack of the bullet, the push of the gases, the gun's own body.
    Wave crack = Through(Filter::High(1300 - 700 * w), noise);
    Shape(crack, [&](double t) { return Fall(t, 0.0045 + 0.003 * w); });
    Mix(shot, crack, 0, 2.2);
    // The steady part of the pitch goes from 66 at weight 0 to 50 at weight 1, the part under Fall
    // from 170 to 120.
    Wave push = Tone(0.22, [&](double t) { return 66 - 16 * w + (170 - 50 * w) * Fall(t, 0.009); });
    Shape(push, [&](double t) { return Fall(t, 0.020 + 0.02 * w) * Rise(t, 0.0006); });
    Mix(shot, push, 0, 0.9 + 0.3 * w);
    Wave body = Through(Filter::Band(700 - 300 * w, 0.5), noise);
    Shape(body, [&](double t) { return Fall(t, 0.014 + 0.014 * w); });
    Mix(shot, body, 0.0005, 5);
    // The two clanks come 14 and 31 ms after the shot at weight 0, and 28 and 62 ms after it at
    // weight 1.
    for (double at : {0.014, 0.031}) { // the breech goes back and forth
        Wave clank = Make(0.03, [&](double t) {
            return Fall(t, 0.004) *
                   (std::sin(c_Turn * (2350 - 900 * w) * t) + 0.6 * std::sin(c_Turn * (3720 - 1200 * w) * t));
        });
        Mix(shot, clank, at * (1 + w), 0.10);
    }
    Drive(shot, 1.8);
    return shot;
}

// The end is one shot with a long room behind it, to be heard when the firing stops. The loop is a
// row of shots, and its room and filters get a further true that the end's do not.
Wave Burst(const Gun& g, bool i_bEnd) {
    engine::Random random(g.seed);
    if (i_bEnd) {
        Wave tail = Room(Shot(g, g.seed), 1.1 + 0.5 * g.weight, 0.11, 0.45, 0.3);
        tail = Through(Filter::Low(6500), tail);
        FadeEnds(tail, 0.0005, 0.3);
        Level(tail, 1, 0.8);
        return tail;
    }
    // A whole number of shots, and a length made from that number, keep the step from the last
    // shot to the first as long as the others. For 18.5 a second, 29.6 becomes 30 shots and the
    // loop lasts 30 / 18.5 = 1.62 s.
    int shots = int(std::round(g.rate * 1.6));
    Wave loop = Silence(shots / g.rate);
    // Five different shots take turns, shifted by up to 2.5 ms and varied in loudness, so that the
    // row does not sound like a machine repeating one sample.
    for (int i = 0; i < shots; ++i)
        Mix(loop, Shot(g, g.seed + i % 5), i / g.rate + double(random.Range(0.f, 0.0025f)),
            double(random.Range(0.82f, 1.f)), true);
    loop = Room(loop, 0.5, 0.09, 0.5, 0.18, true);
    loop = Through(Filter::High(28), Through(Filter::Low(6500), loop, true), true);
    Level(loop, 0.2, 0.8);
    return loop;
}

// Something stiff that is struck: a few tones that have nothing to do with each other.
Wave Struck(std::vector<double> i_Tones, double i_Ring, int i_Seed, double i_Thud) {
    // The first tone sets the scale for the ringing: a tone four times as high gets half the time.
    // The order matters for loudness too, as each further tone has three quarters of the one
    // before it.
    Wave hit = Make(i_Ring * 7, [&](double t) {
        double value = 0, loud = 1;
        for (double f : i_Tones) {
            value += loud * std::sin(c_Turn * f * t) * Fall(t, i_Ring * std::sqrt(i_Tones[0] / f));
            loud *= 0.75;
        }
        return value * 0.5;
    });
    Wave knock = Through(Filter::Low(4500), Noise(0.05, i_Seed));
    Shape(knock, [](double t) { return Fall(t, 0.004); });
    Mix(hit, knock, 0, 1.4);
    Wave thud = Tone(0.12, [](double t) { return 90 + 160 * Fall(t, 0.01); });
    Shape(thud, [](double t) { return Fall(t, 0.025); });
    Mix(hit, thud, 0, i_Thud);
    Drive(hit, 1.4);
    FadeEnds(hit, 0.0003, i_Ring);
    return hit;
}

// Size stretches the times and lowers the high-pass: 0.6 gives 0.5 + 0.42 = 0.92 s of water above
// about 583.
Wave Splash(double i_Size) {
    Wave water = Through(Filter::High(350 / i_Size), Noise(0.5 + 0.7 * i_Size, 91));
    water = SweptLow(water, [&](double t) { return 900 + 4200 * Rise(t, 0.03 * i_Size) * Fall(t, 0.18 * i_Size); });
    Shape(water, [&](double t) { return Rise(t, 0.008 * i_Size) * Fall(t, 0.14 * i_Size); });
    engine::Random random(92);
    // The count is cut to a whole number: size 0.6 gives 8.4, so 8 drops, between 0.048 and 0.24
    // s. The pitch of a drop rises by 28% over its 0.04 s.
    for (int i = 0; i < int(14 * i_Size); ++i) { // drops
        double f = double(random.Range(700.f, 2600.f)), at = double(random.Range(0.08f, 0.4f)) * i_Size;
        Wave drop = Tone(0.04, [&](double t) { return f * (1 + 7 * t); });
        Shape(drop, [](double t) { return Rise(t, 0.002) * Fall(t, 0.008); });
        Mix(water, drop, at, 0.05);
    }
    FadeEnds(water, 0.001, 0.1);
    return water;
}

// A bullet that has missed: the crack of its shock wave, then the air that closes behind it.
Wave Whiz(double i_From, double i_To, int i_Seed) {
    Wave air = Noise(0.34, i_Seed);
    Wave out = Silence(0.34);
    for (double detune : {1.0, 1.9}) {
        // The pitch slides along an S-curve from i_From to i_To and is halfway at 0.05 s: 2300 to
        // 1150 passes 1725 there. The second tone follows the same slide 1.9 times as high.
        Wave tone =
            Tone(0.34, [&](double t) { return detune * (i_To + (i_From - i_To) / (1 + std::exp((t - 0.05) * 45))); });
        // The noise roughens the tone sample by sample, so air must be at least as long as tone;
        // both are made with 0.34 s.
        for (size_t i = 0; i < tone.size(); ++i) tone[i] *= 0.4f + air[i];
        Mix(out, tone, 0, 0.5 / detune);
    }
    Shape(out, [](double t) { return Rise(t, 0.004) * Fall(t, 0.055); });
    Wave crack = Through(Filter::Band(1900, 0.4), air);
    Shape(crack, [](double t) { return Fall(t, 0.0035); });
    Mix(out, crack, 0, 3);
    Drive(out, 1.5);
    FadeEnds(out, 0.0002, 0.05);
    return Through(Filter::Low(6500), Through(Filter::High(350), out));
}

// The launch has a shape in time, a bang and faded ends. The loop goes without these, since they
// would be heard again at each turn, and passes the loop flag to its filters instead.
Wave Rocket(bool i_bLoop) {
    double length = i_bLoop ? 2.5 : 1.8;
    Wave jet = Through(Filter::Low(2600), Noise(length, 61), i_bLoop);
    Wave low = Through(Filter::Low(160), Noise(length, 62), i_bLoop);
    Mix(jet, low, 0, 3.5);
    jet = Through(Filter::Peak(420, 1.2, 6), jet, i_bLoop);
    if (!i_bLoop) {
        // The max holds the fall back for the first quarter of a second, so the jet swells from
        // 0.3 before it begins to die away.
        Shape(jet, [](double t) { return (0.3 + 0.7 * Rise(t, 0.12)) * Fall(std::max(t - 0.25, 0.0), 0.45); });
        Wave bang = Struck({210, 390}, 0.03, 63, 1.5);
        Mix(jet, bang, 0, 0.5);
        FadeEnds(jet, 0.0005, 0.3);
    }
    Drive(jet, 1.3);
    Level(jet, i_bLoop ? 0.16 : 0.25);
    return jet;
}

// Takes the wave by value and hands it back, so that a recipe can set its peak in a single return
// expression.
Wave Ready(Wave i_Wave, double i_Peak) {
    Level(i_Wave, 1, i_Peak);
    return i_Wave;
}

} // namespace

// Only names and recipes are stored here; a sound is computed when its recipe is called. The gun
// table is static because the recipes read it after this function has returned.
void AddWeapons(Recipes& r) {
    static const std::pair<const char*, Gun> s_Guns[] = {
        {"7mm", {18.5, 0, 100}}, {"13mm", {13, 0.35, 200}}, {"20mm", {11, 0.7, 300}}, {"30mm", {9, 1, 400}}};
    static const char* const s_Names[] = {"gun_7mm_loop",  "gun_7mm_end",  "gun_13mm_loop", "gun_13mm_end",
                                          "gun_20mm_loop", "gun_20mm_end", "gun_30mm_loop", "gun_30mm_end"};
    // Two names belong to a gun, the loop before the end, so both tables must keep their order: i
    // = 5 is gun 5 / 2 = 2, the 20mm, and the odd number asks for the end.
    for (size_t i = 0; i < 8; ++i) r.emplace_back(s_Names[i], [i] { return Burst(s_Guns[i / 2].second, i & 1); });
    r.emplace_back("gun_jammed", [] {
        Wave dry = Struck({1750, 2610, 4100}, 0.012, 70, 0.3);
        // The first strike lasts 7 * 0.012 = 0.084 s, but the second begins at 0.055 s and rings
        // until 0.167 s. The longer wave makes room for it.
        dry.resize(size_t(0.25 * c_Rate));
        Mix(dry, Struck({1310, 2230, 3620}, 0.016, 71, 0.5), 0.055, 0.8);
        return Ready(dry, 0.6);
    });
    r.emplace_back("hit_metal_1", [] { return Ready(Struck({640, 1130, 1870, 2950, 4300}, 0.045, 1, 0.8), 0.7); });
    r.emplace_back("hit_metal_2", [] { return Ready(Struck({510, 930, 1610, 2480, 3890}, 0.06, 2, 0.9), 0.7); });
    r.emplace_back("hit_metal_3", [] { return Ready(Struck({780, 1420, 2110, 3370, 5100}, 0.035, 3, 0.7), 0.7); });
    r.emplace_back("hit_ground", [] {
        Wave dust = Through(Filter::Low(1400), Noise(0.35, 80));
        Shape(dust, [](double t) { return Rise(t, 0.004) * Fall(t, 0.05); });
        Mix(dust, Struck({130, 210}, 0.02, 81, 1.2), 0, 0.6);
        FadeEnds(dust, 0.0005, 0.1);
        return Ready(dust, 0.7);
    });
    r.emplace_back("hit_water", [] { return Ready(Splash(0.6), 0.6); });
    r.emplace_back("whiz_1", [] { return Ready(Whiz(2300, 1150, 85), 0.8); });
    r.emplace_back("whiz_2", [] { return Ready(Whiz(1900, 880, 86), 0.8); });
    r.emplace_back("bomb_release", [] {
        Wave latch = Struck({320, 590, 970, 1490}, 0.05, 75, 1.6);
        Mix(latch, Struck({210, 430, 810}, 0.05, 76, 1.2), 0.07, 0.6);
        return Ready(latch, 0.7);
    });
    r.emplace_back("bomb_fall", [] {
        // The whistle sinks from 1900 to 600 over the five seconds, wavering by 12 up and down 6.5
        // times a second.
        Wave whistle = Tone(5, [](double t) { return 1900 - 260 * t + 12 * std::sin(c_Turn * 6.5 * t); });
        Wave air = Through(Filter::Band(1500, 1.5), Noise(5, 77));
        for (size_t i = 0; i < whistle.size(); ++i) whistle[i] = whistle[i] * 0.5f + air[i] * 1.1f;
        Shape(whistle, [](double t) { return Rise(t, 0.8); });
        FadeEnds(whistle, 0.01, 0.15);
        return Ready(Through(Filter::Low(4200), whistle), 0.45);
    });
    r.emplace_back("rocket_launch", [] { return Rocket(false); });
    r.emplace_back("rocket_loop", [] { return Rocket(true); });
}

} // namespace sounds
