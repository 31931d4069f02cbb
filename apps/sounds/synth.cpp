/*
 * Builds waves sample by sample and then bends, filters, mixes and levels them. Make is the common
 * source for computed tones, and Shape the common way to change volume over time. Mix and Shape
 * work in place and keep the length, the filters return a new wave of equal length, and Room may
 * return a longer one. Where a loop is asked for, filters and rooms run over the wave twice, so
 * that the second pass starts with the state the first one left.
 */
#include "apps/sounds/synth.h"

#include <algorithm>
#include <array>

namespace sounds {

// Asks for each sample once and in order of time; Tone and other callers rely on this, since they
// add up a phase inside i_Value.
Wave Make(double i_Seconds, const std::function<double(double)>& i_Value) {
    Wave wave = Silence(i_Seconds);
    for (size_t i = 0; i < wave.size(); ++i) wave[i] = float(i_Value(double(i) / c_Rate));
    return wave;
}
Wave Noise(double i_Seconds, int i_Seed) {
    engine::Random random(i_Seed);
    Wave wave = Silence(i_Seconds);
    for (float& sample : wave) sample = random.Range(-1.f, 1.f);
    return wave;
}
Wave Tone(double i_Seconds, const std::function<double(double)>& i_Frequency) {
    double phase = 0;
    return Make(i_Seconds, [&](double t) { return std::sin(c_Turn * (phase += i_Frequency(t) / c_Rate)); });
}

// A start at sample 100.25 puts 0.75 of each value on its own place and 0.25 on the next. That is
// why the loop runs one step past the end of i_What.
void Mix(Wave& io_Into, const Wave& i_What, double i_Seconds, double i_Gain, bool i_bLoop) {
    double start = i_Seconds * c_Rate;
    auto first = int64_t(std::floor(start));
    double part = start - double(first); // between two samples: rows of pulses would buzz otherwise
    auto size = int64_t(io_Into.size());
    for (size_t i = 0; i <= i_What.size(); ++i) {
        double value = (i < i_What.size() ? i_What[i] * (1 - part) : 0) + (i > 0 ? i_What[i - 1] * part : 0);
        int64_t at = first + int64_t(i);
        // The remainder of a negative number is negative in C++, so it is lifted and taken again:
        // -3 in a loop of 10 becomes 7.
        if (i_bLoop) at = ((at % size) + size) % size;
        if (at >= 0 && at < size) io_Into[size_t(at)] += float(value * i_Gain);
    }
}
void Shape(Wave& io_Wave, const std::function<double(double)>& i_Gain) {
    for (size_t i = 0; i < io_Wave.size(); ++i) io_Wave[i] *= float(i_Gain(double(i) / c_Rate));
}

namespace {
Filter Cook(double i_Frequency, double i_Q,
            const std::function<std::array<double, 6>(double cosine, double alpha)>& i_Parts) {
    // Keeps the frequency between 10 Hz and 0.45 of the rate, as the formulas break down at half
    // the rate.
    double w = c_Turn * std::clamp(i_Frequency, 10.0, c_Rate * 0.45) / c_Rate;
    auto [b0, b1, b2, a0, a1, a2] = i_Parts(std::cos(w), std::sin(w) / (2 * i_Q));
    return {b0 / a0, b1 / a0, b2 / a0, a1 / a0, a2 / a0};
}
} // namespace

Filter Filter::Low(double f, double q) {
    return Cook(f, q,
                [](double c, double a) { return std::array{(1 - c) / 2, 1 - c, (1 - c) / 2, 1 + a, -2 * c, 1 - a}; });
}
Filter Filter::High(double f, double q) {
    return Cook(f, q,
                [](double c, double a) { return std::array{(1 + c) / 2, -1 - c, (1 + c) / 2, 1 + a, -2 * c, 1 - a}; });
}
Filter Filter::Band(double f, double q) {
    return Cook(f, q, [](double c, double a) { return std::array{a, 0.0, -a, 1 + a, -2 * c, 1 - a}; });
}
Filter Filter::Peak(double f, double q, double i_Decibels) {
    // The gain is split between the upper and lower part of the filter, hence 40 and not 20: 6 dB
    // gives g = 1.41, and at the centre g * g = 2.
    double g = std::pow(10, i_Decibels / 40);
    return Cook(f, q, [g](double c, double a) {
        return std::array{1 + a * g, -2 * c, 1 - a * g, 1 + a / g, -2 * c, 1 - a / g};
    });
}

Wave Through(const Filter& f, Wave i_Wave, bool i_bLoop) {
    double x1 = 0, x2 = 0, y1 = 0, y2 = 0;
    Wave out(i_Wave.size());
    // The first pass of a loop only fills the memory of the filter; the second overwrites its
    // output.
    for (int pass = i_bLoop ? 0 : 1; pass < 2; ++pass)
        for (size_t i = 0; i < i_Wave.size(); ++i) {
            double x = i_Wave[i], y = f.b0 * x + f.b1 * x1 + f.b2 * x2 - f.a1 * y1 - f.a2 * y2;
            x2 = x1;
            x1 = x;
            y2 = y1;
            y1 = y;
            out[i] = float(y);
        }
    return out;
}
Wave SweptLow(Wave i_Wave, const std::function<double(double)>& i_Frequency) {
    double low = 0, band = 0;
    for (size_t i = 0; i < i_Wave.size(); ++i) {
        double f = 2 * std::sin(M_PI * std::clamp(i_Frequency(double(i) / c_Rate), 20.0, 7000.0) / c_Rate);
        // low takes the band of the previous sample, and band then takes the new low; this order
        // keeps the filter steady.
        low += f * band;
        band += f * (i_Wave[i] - low - 1.3 * band);
        i_Wave[i] = float(low);
    }
    return i_Wave;
}

void Drive(Wave& io_Wave, double i_Amount) {
    // Dividing by the second tanh keeps 1 at 1, so i_Amount must not be 0.
    for (float& sample : io_Wave) sample = float(std::tanh(sample * i_Amount) / std::tanh(i_Amount));
}
void Level(Wave& io_Wave, double i_Loudness, double i_Peak) {
    double sum = 0, peak = 1e-9;
    for (float sample : io_Wave) {
        sum += double(sample) * sample;
        peak = std::max(peak, double(std::fabs(sample)));
    }
    // The smaller gain wins. A loudness of 0.2 and a peak of 0.8, with 0.16 and 0.89 wanted, give
    // 0.8 and 1.11, so 0.8 is used. The small addends prevent a division by zero in silence.
    double gain = std::min(i_Loudness / std::sqrt(sum / double(io_Wave.size()) + 1e-12), i_Peak / peak);
    for (float& sample : io_Wave) sample *= float(gain);
}
void FadeEnds(Wave& io_Wave, double i_In, double i_Out) {
    double length = double(io_Wave.size()) / c_Rate;
    Shape(io_Wave, [&](double t) { return Rise(t, i_In) * std::clamp((length - t) / i_Out, 0.0, 1.0); });
}

Wave Room(const Wave& i_Wave, double i_Seconds, double i_Size, double i_Damping, double i_Wet, bool i_bLoop,
          int i_Seed) {
    constexpr size_t c_Lines = 8; // delay lines that feed each other, each a way that the sound can take
    engine::Random random(i_Seed);
    std::array<Wave, c_Lines> lines;
    std::array<double, c_Lines> gains{}, damped{};
    std::array<size_t, c_Lines> at{};
    for (size_t i = 0; i < c_Lines; ++i) {
        // The lines take from 0.35 to the whole of i_Size, each shifted by up to 7 percent, so
        // that their echoes do not fall together and ring.
        double delay = i_Size * (0.35 + 0.65 * double(i) / (c_Lines - 1)) * double(random.Range(0.93f, 1.07f));
        lines[i] = Silence(delay + 0.001);
        // Makes a sound that goes round a line lose 60 dB in i_Seconds, however long the line is.
        gains[i] = std::pow(10, -3 * delay / i_Seconds);
    }
    Wave out = i_Wave;
    if (!i_bLoop) out.resize(out.size() + size_t(i_Seconds * 0.8 * c_Rate));
    for (int pass = i_bLoop ? 0 : 1; pass < 2; ++pass)
        for (size_t s = 0; s < out.size(); ++s) {
            double in = s < i_Wave.size() ? i_Wave[s] : 0, sum = 0, wet = 0;
            std::array<double, c_Lines> heard{};
            for (size_t i = 0; i < c_Lines; ++i) {
                // Softens the high notes a little more on every round, as walls do; a higher
                // i_Damping makes the room darker.
                damped[i] += (lines[i][at[i]] - damped[i]) * (1 - i_Damping);
                heard[i] = damped[i] * gains[i];
                sum += heard[i];
                wet += i & 1 ? -heard[i] : heard[i];
            }
            for (size_t i = 0; i < c_Lines; ++i) {
                // Mixes the lines without adding energy: a 1 heard on one line alone returns as
                // 0.75 there and -0.25 on the other seven, whose squares add up to 1.
                lines[i][at[i]] = float(in + heard[i] - sum * 2 / c_Lines);
                at[i] = (at[i] + 1) % lines[i].size();
            }
            out[s] = float(in + wet * i_Wet);
        }
    return out;
}

} // namespace sounds
