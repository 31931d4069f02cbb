// All sounds are made of these pieces: noise, pulses, filters, rooms. One channel is a list of samples from -1 to 1.
#pragma once

#include "engine/random/random.h"

#include <cmath>
#include <functional>
#include <vector>

namespace sounds {

constexpr double c_Rate = 44100;
constexpr double c_Turn = 2 * M_PI;
using Wave = std::vector<float>;

inline Wave Silence(double i_Seconds) {
    return Wave(size_t(i_Seconds * c_Rate));
}
// Each sample from its time in seconds.
Wave Make(double i_Seconds, const std::function<double(double)>& i_Value);
Wave Noise(double i_Seconds, int i_Seed);
Wave Tone(double i_Seconds, const std::function<double(double)>& i_Frequency); // a sine that may glide

// Puts one wave into another; in a loop what passes the end goes on at the beginning.
void Mix(Wave& io_Into, const Wave& i_What, double i_Seconds = 0, double i_Gain = 1, bool i_bLoop = false);
void Shape(Wave& io_Wave, const std::function<double(double)>& i_Gain); // gain over time
inline double Fall(double t, double i_Time) {
    return std::exp(-t / i_Time);
}
inline double Rise(double t, double i_Time) {
    return t < i_Time ? t / i_Time : 1;
}

// Second-order filters. A loop is filtered as if it had been going on for ever.
struct Filter {
    double b0, b1, b2, a1, a2;
    static Filter Low(double i_Frequency, double i_Q = 0.7071);
    static Filter High(double i_Frequency, double i_Q = 0.7071);
    static Filter Band(double i_Frequency, double i_Q);
    static Filter Peak(double i_Frequency, double i_Q, double i_Decibels);
};
Wave Through(const Filter& i_Filter, Wave i_Wave, bool i_bLoop = false);
Wave SweptLow(Wave i_Wave, const std::function<double(double)>& i_Frequency); // a low-pass that moves

void Drive(Wave& io_Wave, double i_Amount); // bends the peaks softly, as air and loudspeakers do
void Level(Wave& io_Wave, double i_Loudness, double i_Peak = 0.89); // root mean square, as far as the peak allows
void FadeEnds(Wave& io_Wave, double i_In = 0.001, double i_Out = 0.02);

// A room, or the open air with its far walls; longer than what goes in.
Wave Room(const Wave& i_Wave, double i_Seconds, double i_Size, double i_Damping, double i_Wet, bool i_bLoop = false,
          int i_Seed = 1);

struct Sound {
    Wave left, right; // right empty: one channel
    Sound(Wave i_Mono) : left(std::move(i_Mono)) {}
    Sound(Wave i_Left, Wave i_Right) : left(std::move(i_Left)), right(std::move(i_Right)) {}
};

// By file name; in the other files of this program.
using Recipes = std::vector<std::pair<const char*, std::function<Sound()>>>;
void AddEngines(Recipes& o_Recipes);
void AddWeapons(Recipes& o_Recipes);
void AddWorld(Recipes& o_Recipes);
void AddInterface(Recipes& o_Recipes);
void AddMusic(Recipes& o_Recipes);

} // namespace sounds
