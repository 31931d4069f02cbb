// Explosions, wind and warnings.
#include "apps/sounds/synth.h"

namespace sounds {

namespace {

// A sharp front, then a ball of fire that grows dark and rolls away; large ones throw things about.
Wave Explosion(double i_Size, int i_Seed, bool i_bWater = false) {
    // The size sets length, pitch and the amount of debris together: 0.15 lasts 1.385 s, 1 lasts 3
    // s.
    double length = 1.1 + 1.9 * i_Size;
    Wave fire = SweptLow(Noise(length, i_Seed),
                         [&](double t) { return 150 + (i_bWater ? 1200 : 5200) * Fall(t, 0.08 + 0.2 * i_Size); });
    engine::Random random(i_Seed + 1);
    double roll = 1, next = 0;
    // The lambda remembers roll and next between calls, so it relies on being called with t going
    // forward. A new loudness is drawn after 30 ms and a random part of 50 ms more, and it acts on
    // the long tail alone, not on the first burst.
    Shape(fire, [&](double t) {
        if (t > next) {
            next = t + 0.03 + 0.05 * double(random.Value());
            roll = double(random.Range(0.55f, 1.f));
        }
        return Rise(t, 0.002) * (Fall(t, 0.09 + 0.1 * i_Size) + 0.45 * roll * Fall(t, 0.3 + 0.5 * i_Size));
    });
    fire = Through(Filter::Low(5000), fire); // softens the steps of the rolling
    Wave boom = Tone(length, [&](double t) { return 34 + (95 - 30 * i_Size) * Fall(t, 0.07 + 0.05 * i_Size); });
    Shape(boom, [&](double t) { return Rise(t, 0.002) * Fall(t, 0.16 + 0.28 * i_Size); });
    Mix(fire, boom, 0, 0.5);
    Wave front = Through(Filter::High(700), Noise(0.03, i_Seed + 2));
    Shape(front, [](double t) { return Fall(t, 0.003); });
    Mix(fire, front, 0, i_bWater ? 0.2 : 0.9);
    // The count grows with the square of the size: 26 pieces for 1, 6 for 0.5, and none for 0.15
    // or the flak's 0.05. Over water nothing comes down.
    for (int i = 0; i < int(26 * i_Size * i_Size) && !i_bWater; ++i) { // what was thrown up comes down
        Wave piece = Through(Filter::Band(double(random.Range(250.f, 1600.f)), 1.5), Noise(0.12, i_Seed + 10 + i));
        double fade = double(random.Range(0.008f, 0.025f));
        Shape(piece, [&](double t) { return Fall(t, fade); });
        Mix(fire, piece, 0.3 + 1.5 * double(random.Value()) * i_Size, 0.35 * double(random.Value()));
    }
    Drive(fire, 2.2);
    fire = Room(fire, 1.2 + 1.4 * i_Size, 0.16, 0.6, 0.25, false, i_Seed);
    fire = Through(Filter::Peak(700, 0.35, i_bWater ? 4 : 9), fire); // what small loudspeakers have of it
    // The level is set before Drive, so that a small and a large explosion meet it equally loud.
    // It is set once more at the end, because Drive, the filter and the fade have changed the peak
    // since.
    Level(fire, 1, 1);
    Drive(fire, 2);
    fire = Through(Filter::High(28), fire);
    FadeEnds(fire, 0.0005, 0.8);
    Level(fire, 1, 0.92);
    return fire;
}

// The gusts make two and three whole turns in the eight seconds, so they end where they began and
// the loop closes. The seed also shifts the phase of the slower one, which lets the two winds of
// wind_loop swell at different moments.
Wave Wind(int i_Seed) {
    constexpr double c_Length = 8;
    Wave low = Through(Filter::Low(420, 0.6), Noise(c_Length, i_Seed), true);
    Wave high = Through(Filter::Band(950, 0.8), Noise(c_Length, i_Seed + 1), true);
    Wave wind = Make(c_Length, [&](double t) {
        // Rounding could carry t * c_Rate up to the size itself; the min keeps the index on the
        // last sample. The same index is used for high, which is made with the same length.
        size_t i = std::min(size_t(t * c_Rate), low.size() - 1);
        double gust =
            0.5 + 0.25 * std::sin(c_Turn * 2 / c_Length * t + i_Seed) + 0.25 * std::sin(c_Turn * 3 / c_Length * t);
        return low[i] * (1.6 + 0.5 * gust) + high[i] * 0.8 * gust;
    });
    Level(wind, 0.14);
    return wind;
}

Wave Rain(int i_Seed) { // on glass and metal: a steady hiss, and single drops in it
    constexpr double c_Length = 4;
    Wave rain = Through(Filter::High(1400), Through(Filter::Low(7000), Noise(c_Length, i_Seed), true), true);
    engine::Random random(i_Seed + 1);
    // 420 drops in 4 s are 105 a second. Their noises have seeds of their own, from i_Seed + 2 on,
    // apart from the hiss and the random numbers.
    for (int i = 0; i < 420; ++i) {
        Wave drop = Through(Filter::Band(double(random.Range(700.f, 3600.f)), 2.5), Noise(0.03, i_Seed + 2 + i));
        Shape(drop, [](double t) { return Fall(t, 0.004); });
        Mix(rain, drop, c_Length * double(random.Value()), 1.6 * double(random.Value()), true);
    }
    Level(rain, 0.1);
    return rain;
}

// The strokes fill 0 to 0.14 s and 0.15 to 0.29 s, which leaves about 0.31 s of silence before the
// loop starts over. The overtones are exact multiples of 880, unlike those of something struck.
Wave Alarm() { // a bell in the cockpit: two strokes, and a pause that belongs to the loop
    Wave alarm = Silence(0.6);
    for (double at : {0.0, 0.15}) {
        Wave stroke = Make(0.14, [](double t) {
            return (std::sin(c_Turn * 880 * t) + 0.35 * std::sin(c_Turn * 1760 * t) +
                    0.15 * std::sin(c_Turn * 2640 * t)) *
                   Rise(t, 0.004) * Fall(t, 0.06);
        });
        FadeEnds(stroke, 0.003, 0.02);
        Mix(alarm, stroke, at);
    }
    Level(alarm, 1, 0.5);
    return alarm;
}

} // namespace

// The explosions' seeds lie ten or more apart because one explosion uses several: its own, the two
// after it, and those from ten on for the debris.
void AddWorld(Recipes& r) {
    r.emplace_back("explosion_small", [] { return Explosion(0.15, 501); });
    r.emplace_back("explosion_medium", [] { return Explosion(0.5, 511); });
    r.emplace_back("explosion_large", [] { return Explosion(1, 521); });
    r.emplace_back("explosion_water", [] { return Explosion(0.6, 531, true); });
    r.emplace_back("flak_shot", [] { return Explosion(0.05, 541); });
    r.emplace_back("wind_loop", [] { return Sound(Wind(551), Wind(561)); });
    r.emplace_back("rain_loop", [] { return Rain(571); });
    r.emplace_back("alarm_loop", [] { return Alarm(); });
}

} // namespace sounds
