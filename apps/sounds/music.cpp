// The tune of the menu, and what is played after a match: strings, a horn, a harp and a drum.
#include "apps/sounds/synth.h"

#include <algorithm>
#include <string>

namespace sounds {

namespace {

// "F#4" in Hz.
double Pitch(const std::string& i_Name) {
    // Steps are counted from C because the octave number changes there and not at A. The letter
    // must be a capital from A to G, or the index leaves the table.
    static const int s_Steps[] = {9, 11, 0, 2, 4, 5, 7}; // A to G, above C
    // The search for a flat looks for a small b, so the note B is not taken for one.
    int note = s_Steps[i_Name[0] - 'A'] + (i_Name.find('#') != i_Name.npos) - (i_Name.find('b') != i_Name.npos);
    // The last character is the octave, a single digit. F#4 is 5 + 1 = 6, three steps below A4:
    // 440 * 2^(-3/12), about 370 Hz.
    return 440 * std::pow(2, (note - 9) / 12.0 + (i_Name.back() - '4'));
}

// Lasts 0.7 s longer than asked, so that one chord dies away under the next.
Wave Strings(double i_Tone, double i_Seconds) {
    Wave all = Silence(i_Seconds + 0.7);
    int player = 0;
    for (double detune : {0.9975, 1.0, 1.003}) { // three desks that are never quite together
        // Each desk starts at another point of its wave and trembles at its own speed, 4.8, 5.0 or
        // 5.2 times a second; in step they would sound like one player.
        double phase = 0.37 * ++player, wave = 0.2 * player;
        for (size_t i = 0; i < all.size(); ++i) {
            double t = double(i) / c_Rate;
            // The phase is summed sample by sample, because the frequency trembles by a quarter of
            // a percent.
            phase += i_Tone * detune * (1 + 0.0025 * std::sin(c_Turn * (4.6 + wave) * t + player)) / c_Rate;
            double value = 0, loud = 1;
            // Each overtone has 0.52 of the strength of the one before; the seventh is down to
            // about 0.02.
            for (int h = 1; h <= 7; ++h, loud *= 0.52) value += loud * std::sin(c_Turn * h * phase);
            all[i] += float(value * 0.3);
        }
    }
    // The slow attack takes 0.45 s and the release 0.9 s. For a bar of 3 s the release begins at
    // 2.8 and ends at 3.7, so it crosses the attack of the next bar.
    Shape(all,
          [&](double t) { return std::pow(Rise(t, 0.45), 1.5) * std::clamp((i_Seconds + 0.7 - t) / 0.9, 0.0, 1.0); });
    return all;
}

// The force changes the colour more than the volume: it decides how slowly the overtones weaken.
Wave Horn(double i_Tone, double i_Seconds, double i_Force = 0.5) {
    double phase = 0;
    Wave tone = Make(i_Seconds + 0.12, [&](double t) {
        // The note starts 1.2 percent flat and slides up within some hundredths of a second; the
        // vibrato joins only after 0.35 s, so short notes stay plain.
        phase +=
            i_Tone *
            (1 - 0.012 * Fall(t, 0.025) + 0.003 * Rise(std::max(t - 0.35, 0.0), 0.4) * std::sin(c_Turn * 5.1 * t)) /
            c_Rate;
        double breath = Rise(t, 0.07) * (0.75 + 0.25 * Fall(t, 0.25)), value = 0,
               loud = 1; // brighter when blown harder
        // With a full breath each overtone keeps 0.30 + 0.42 * 0.85 = 0.66 of the last at a force
        // of 0.85, but only 0.43 at 0.3. The factor stays below 1, so the sum cannot run away.
        for (int h = 1; h <= 10; ++h, loud *= 0.30 + 0.42 * i_Force * breath)
            value += loud * std::sin(c_Turn * h * phase);
        return value * breath;
    });
    // The release begins 0.02 s before the asked length and ends 0.12 s after it, which ties
    // neighbouring notes together.
    FadeEnds(tone, 0.01, 0.14);
    return tone;
}

Wave Harp(double i_Tone) {
    // Low strings ring longer: 260 Hz for 1 s, 1040 Hz and above for 0.25 s.
    double ring = std::clamp(260 / i_Tone, 0.25, 1.2);
    Wave tone = Make(ring * 3.5, [&](double t) {
        double value = 0;
        // Overtone h fades h times as fast and starts weaker by the square of h, so the bright
        // pluck soon turns into a soft tone.
        for (int h = 1; h <= 6; ++h) value += std::sin(c_Turn * h * i_Tone * t) * Fall(t, ring / h) / (h * h * 0.8);
        return value * Rise(t, 0.002);
    });
    FadeEnds(tone, 0.001, 0.2);
    return tone;
}

Wave Timpani(double i_Tone) {
    Wave drum = Make(1.6, [&](double t) {
        // The skin is 3 percent sharp when struck and settles within some hundredths of a second.
        double f = i_Tone * (1 + 0.03 * Fall(t, 0.03));
        return Rise(t, 0.002) *
               (std::sin(c_Turn * f * t) * Fall(t, 0.45) + 0.5 * std::sin(c_Turn * 1.5 * f * t) * Fall(t, 0.3) +
                0.3 * std::sin(c_Turn * 1.98 * f * t) * Fall(t, 0.2));
    });
    // The seed is fixed, so every stroke has the same noise at its start.
    Wave skin = Through(Filter::Low(900), Noise(0.08, 31));
    Shape(skin, [](double t) { return Fall(t, 0.012); });
    Mix(drum, skin, 0, 0.8);
    FadeEnds(drum, 0.001, 0.3);
    return drum;
}

Wave Brush(int i_Seed) {
    Wave brush = Through(Filter::Band(2600, 0.6), Noise(0.2, i_Seed));
    // No FadeEnds is needed: the gain starts at zero, and after 0.2 s exp(-5.7) leaves about
    // 0.003.
    Shape(brush, [](double t) { return Rise(t, 0.012) * Fall(t, 0.035); });
    return brush;
}

// The players sit in a half circle.
struct Hall {
    // Both sides have the same length. It does not grow while playing: what passes the end wraps
    // round in a loop and is dropped otherwise.
    Wave left, right;
    bool bLoop;
    Hall(double i_Seconds, bool i_bLoop) : left(Silence(i_Seconds)), right(Silence(i_Seconds)), bLoop(i_bLoop) {}
    // Cosine and sine keep the total power equal at every place: in the middle each side gets
    // 0.707, and at -1 the left gets all.
    void Play(const Wave& i_Wave, double i_Time, double i_Gain, double i_Place) { // place: -1 left to 1 right
        Mix(left, i_Wave, i_Time, i_Gain * std::cos((i_Place + 1) * M_PI / 4), bLoop);
        Mix(right, i_Wave, i_Time + 0.0004 * i_Place, i_Gain * std::sin((i_Place + 1) * M_PI / 4), bLoop);
    }
    Sound Finish(double i_Loudness) {
        // Different seeds give each side its own echoes, which makes the hall wide. Without a loop
        // Room adds 2.2 * 0.8 = 1.76 s.
        Wave l = Room(left, 2.2, 0.085, 0.45, 0.3, bLoop, 1), r = Room(right, 2.2, 0.085, 0.45, 0.3, bLoop, 2);
        // Levelled apart, the sides would get different gains and the players would shift. So they
        // are joined, scaled once and copied back, the right one from the end.
        Wave both = l; // one level for both sides
        both.insert(both.end(), r.begin(), r.end());
        Level(both, i_Loudness, 0.85);
        std::copy_n(both.begin(), l.size(), l.begin());
        std::copy_n(both.rbegin(), r.size(), r.rbegin());
        Sound sound(std::move(l), std::move(r));
        // A loop must not be faded, or there would be a gap each time it starts again.
        if (!bLoop) {
            FadeEnds(sound.left, 0.001, 0.8);
            FadeEnds(sound.right, 0.001, 0.8);
        }
        return sound;
    }
};

struct Note {
    const char* name;
    double beats;
};

// Sixteen bars of four beats at 80 a minute: 0.75 s a beat, 3 s a bar, 48 s in all. The length is
// exact, so the last strings and the echo run on into the first bar.
Sound Menu() {
    struct Bar {
        const char* bass;
        // Needs at least three notes, since the harp picks them by the numbers 0 to 2.
        std::vector<const char*> chord;
        std::vector<Note> horn; // without a name: a rest
    };
    const std::vector<Bar> bars = {
        {"D2", {"F#3", "A3", "D4"}, {{"A3", 2}, {"D4", 1}, {"E4", 1}}},
        {"C#2", {"E3", "A3", "C#4"}, {{"E4", 3}, {"C#4", 1}}},
        {"B1", {"F#3", "B3", "D4"}, {{"D4", 2}, {"F#4", 1}, {"E4", 1}}},
        {"F#2", {"F#3", "A3", "C#4"}, {{"C#4", 3}, {"", 1}}},
        {"G2", {"G3", "B3", "D4"}, {{"B3", 2}, {"D4", 1}, {"G4", 1}}},
        {"F#2", {"F#3", "A3", "D4"}, {{"F#4", 2}, {"E4", 1}, {"D4", 1}}},
        {"E2", {"G3", "B3", "D4"}, {{"E4", 2}, {"D4", 1}, {"B3", 1}}},
        {"A1", {"E3", "A3", "C#4"}, {{"C#4", 1.5}, {"D4", 0.5}, {"E4", 1}, {"", 1}}},
        {"D2", {"F#3", "A3", "D4"}, {{"A3", 2}, {"D4", 1}, {"E4", 1}}},
        {"C#2", {"E3", "A3", "C#4"}, {{"E4", 1.5}, {"F#4", 0.5}, {"E4", 1}, {"C#4", 1}}},
        {"B1", {"F#3", "B3", "D4"}, {{"D4", 2}, {"F#4", 1}, {"A4", 1}}},
        {"G2", {"G3", "B3", "D4"}, {{"G4", 3}, {"F#4", 1}}},
        {"E2", {"G3", "B3", "E4"}, {{"E4", 1}, {"F#4", 1}, {"G4", 1}, {"E4", 1}}},
        {"A1", {"G3", "A3", "C#4"}, {{"F#4", 1}, {"E4", 2}, {"C#4", 1}}},
        {"D2", {"F#3", "A3", "D4"}, {{"D4", 3.5}, {"", 0.5}}},
        {"D2", {"G3", "A3", "D4"}, {{"", 4}}},
    };
    constexpr double c_Beat = 60 / 80.0;
    Hall hall(double(bars.size()) * 4 * c_Beat, true);
    for (size_t b = 0; b < bars.size(); ++b) {
        double start = double(b) * 4 * c_Beat, at = start;
        const Bar& bar = bars[b];
        double place = -0.6;
        for (const char* note : bar.chord) {
            hall.Play(Strings(Pitch(note), 4 * c_Beat), start, 0.11, place);
            place += 0.35;
        }
        hall.Play(Strings(Pitch(bar.bass), 4 * c_Beat), start, 0.2, 0.5);
        for (const Note& note : bar.horn) {
            // The 0.96 shortens the note a little so that the next one is heard to begin.
            if (*note.name) hall.Play(Horn(Pitch(note.name), note.beats * c_Beat * 0.96, 0.45), at + 0.01, 0.2, 0.15);
            at += note.beats * c_Beat;
        }
        static const int s_Order[] = {0, 1, 2, 1, 0, 2, 1, 2}; // the harp goes up and down the chord
        for (int i = 0; i < 8; ++i) {
            // The harp plays an octave above the chord, and every fourth note two: in the first
            // bar that is A3 * 4, or 880 Hz.
            double tone = Pitch(bar.chord[size_t(s_Order[i])]) * (i % 4 == 3 ? 4 : 2);
            hall.Play(Harp(tone), start + i * c_Beat / 2, b < 8 ? 0.05 : 0.07, -0.35);
        }
        if (b >= 4 && b < 15) // a far-off march
            for (double beat : {1.0, 1.75, 2.0, 3.0, 3.5, 3.75})
                hall.Play(Brush(int(b * 7 + size_t(beat * 4))), start + beat * c_Beat,
                          beat == 1 || beat == 3 ? 0.07 : 0.035, 0.4);
        if (b % 4 == 0) hall.Play(Timpani(Pitch("D2")), start, 0.14, 0.3);
    }
    return hall.Finish(0.11);
}

// Horns play the tune in octaves, while strings and a drum enter with each chord. i_Seconds must
// exceed the start of the last chord by more than a second, as the strings get what is left.
Sound Fanfare(double i_Seconds, const std::vector<Note>& i_Notes, double i_Beat,
              const std::vector<std::pair<double, std::vector<const char*>>>& i_Chords, double i_Force,
              const char* i_Drum) {
    Hall hall(i_Seconds, false);
    double at = 0;
    for (const Note& note : i_Notes) {
        if (*note.name) {
            hall.Play(Horn(Pitch(note.name), note.beats * i_Beat * 0.9, i_Force), at, 0.3, 0.1);
            // A second horn, an octave lower, 8 ms late and to the left, so that two players are
            // heard.
            hall.Play(Horn(Pitch(note.name) / 2, note.beats * i_Beat * 0.9, i_Force), at + 0.008, 0.2, -0.3);
        }
        at += note.beats * i_Beat;
    }
    for (const auto& [beat, chord] : i_Chords) {
        double place = -0.6;
        for (const char* note : chord) {
            // All chords end together, 0.3 s before i_Seconds: at 5 s, a chord at 0.63 s is held
            // for 3.37 s plus the 0.7 s of its release. Earlier chords therefore sound on under
            // later ones.
            hall.Play(Strings(Pitch(note), i_Seconds - 1 - beat * i_Beat), beat * i_Beat, 0.15, place);
            place += 0.4;
        }
        hall.Play(Timpani(Pitch(i_Drum)), beat * i_Beat, 0.35, 0.3);
    }
    return hall.Finish(0.16);
}

} // namespace

void AddMusic(Recipes& r) {
    r.emplace_back("music_menu", Menu);
    // The first three notes fill 1.5 beats and the first six fill 4, so the chords enter exactly
    // with the long D5 and the last F#5.
    r.emplace_back("music_victory", [] {
        return Fanfare(5,
                       {{"A4", 0.67}, {"A4", 0.33}, {"A4", 0.5}, {"D5", 1.5}, {"A4", 0.5}, {"D5", 0.5}, {"F#5", 3.5}},
                       0.42, {{1.5, {"D3", "A3", "F#4"}}, {4, {"D3", "A3", "D4", "F#4"}}}, 0.85, "D2");
    });
    r.emplace_back("music_defeat", [] {
        return Fanfare(5.5, {{"A4", 1.5}, {"G4", 0.5}, {"F4", 1}, {"E4", 1}, {"D4", 3}}, 0.6,
                       {{0, {"D3", "A3", "F4"}}, {4, {"D3", "A3", "D4"}}}, 0.3, "D2");
    });
    r.emplace_back("music_level_up", [] {
        Hall hall(3.2, false);
        double at = 0;
        for (const char* note : {"D4", "F#4", "A4", "D5", "F#5", "A5"}) {
            // The notes climb from left to right, from -0.3 to 0.15.
            hall.Play(Harp(Pitch(note)), at, 0.3, -0.3 + at);
            at += 0.09;
        }
        // Six harp notes of 0.09 s make 0.54 s, so the horns enter where a seventh would.
        for (const char* note : {"D4", "A4", "F#5"}) hall.Play(Horn(Pitch(note), 1.3, 0.6), 0.54, 0.18, 0.1);
        return hall.Finish(0.14);
    });
}

} // namespace sounds
