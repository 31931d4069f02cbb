// Piston engines: every sound of theirs is a row of exhaust pulses, one for each cylinder that fires. What makes an
// engine recognisable is how unequal they are, for that repeats with every turn of the camshaft, deep below the firing.
#include "apps/sounds/synth.h"

#include <algorithm>

namespace sounds {

namespace {

struct Engine {
    int cylinders;
    double turns;      // a second, of the crankshaft
    double unevenness; // between cylinders
    double roughness;  // from one time to the next
    double sides;      // how much fainter the cylinders of the far side are
    double pipe;       // Hz, where the exhaust rings
    double softness;   // seconds that a pulse takes to fade: collected exhausts are softer than open stubs
    int blades;
    double propeller;    // turns for one of the crankshaft
    double brightness;   // Hz
    double misfires = 0; // share
    int seed = 1;
};

Wave Run(const Engine& e) {
    engine::Random random(e.seed);
    constexpr int c_Cycles = 72; // two turns each; then the loop begins again
    double cycle = 2 / e.turns, length = c_Cycles * cycle;
    Wave exhaust[2] = {Silence(length), Silence(length)}, valves = Silence(length);
    length = double(valves.size()) / c_Rate;
    cycle = length / c_Cycles;

    // No engine holds its speed to the hair.
    auto wander = [&](double t) {
        return length * (0.0006 * std::sin(c_Turn * t / length) + 0.00025 * std::sin(c_Turn * 3 * t / length + 1) +
                         0.0001 * std::sin(c_Turn * 7 * t / length + 2));
    };
    std::vector<double> loud, late;
    for (int k = 0; k < e.cylinders; ++k) {
        loud.push_back(1 + e.unevenness * double(random.Range(-1.f, 1.f)));
        late.push_back(0.3 * e.unevenness * double(random.Range(-1.f, 1.f)));
    }
    Wave burst = Noise(0.02, e.seed + 1);
    for (int c = 0; c < c_Cycles; ++c)
        for (int k = 0; k < e.cylinders; ++k) {
            double gain =
                loud[size_t(k)] * (k & 1 ? 1 - e.sides : 1) * (1 + e.roughness * double(random.Range(-1.f, 1.f)));
            double time =
                (c + (k + late[size_t(k)] + 0.5 * e.roughness * double(random.Range(-1.f, 1.f))) / e.cylinders) * cycle;
            time += wander(time);
            bool bMisfire = double(random.Value()) < e.misfires;
            bool bBang = bMisfire && random.Value() < 0.2f; // what did not burn inside burns outside
            gain *= bBang ? 2.6 : bMisfire ? 0.1 : 1;
            size_t from = size_t(random.Range(0, 300));
            Wave pulse = Make(e.softness * 5, [&](double t) {
                double shape = Fall(t, e.softness) - Fall(t, e.softness * 0.05);
                return shape +
                       0.8 * burst[std::min(from + size_t(t * c_Rate), burst.size() - 1)] * Fall(t, e.softness * 0.5);
            });
            Mix(exhaust[k & 1], pulse, time, gain, true);
            Mix(valves, {0.6f, -1, 0.7f, -0.3f}, time + 0.3 * cycle / e.cylinders, 0.5 + 0.5 * double(random.Value()),
                true);
        }

    // The two sides have pipes of different lengths.
    Wave sum = Silence(length);
    for (int side = 0; side < 2; ++side) {
        double f = e.pipe * (side ? 1.13 : 1);
        Wave w = Through(Filter::High(45), exhaust[side], true);
        w = Through(Filter::Peak(f, 2.2, 9), w, true);
        w = Through(Filter::Peak(f * 2.7, 2.5, 6), w, true);
        Mix(sum, w);
    }
    Level(sum, 0.25, 10);
    Drive(sum, 1.6);

    // The propeller: its blades beat, and tear the air.
    double beats = std::round(e.turns * e.propeller * e.blades * length) / length;
    double turns = std::round(e.turns * e.propeller * length) / length;
    Wave air = Through(Filter::Band(600, 0.5), Noise(length, e.seed + 2), true);
    Wave propeller = Make(length, [&](double t) {
        size_t i = std::min(size_t(t * c_Rate), air.size() - 1);
        t -= wander(t);
        double value = 0;
        for (int h = 1; h <= 9; ++h) value += std::pow(0.66, h - 1) * std::sin(c_Turn * (beats * h * t + 0.13 * h * h));
        double beat = 0.5 + 0.5 * std::cos(c_Turn * beats * t);
        return value * (0.22 + 0.03 * std::sin(c_Turn * turns * t)) + air[i] * (0.25 + 0.9 * beat * beat);
    });
    Mix(sum, propeller, 0, 0.55);

    // The supercharger sings, and the valves tick.
    double whine = std::round(e.turns * 61 * length) / length, slow = std::round(length) / length;
    Mix(sum, Make(length, [&](double t) { return std::sin(c_Turn * whine * t + 0.4 * std::sin(c_Turn * slow * t)); }),
        0, 0.005);
    Mix(sum, Through(Filter::Band(3100, 0.9), valves, true), 0, 0.09);

    sum = Through(Filter::Low(e.brightness, 0.6), sum, true);
    sum = Through(Filter::Peak(1900, 0.45, 8), sum, true); // an open exhaust barks
    sum = Through(Filter::Peak(110, 0.8, 4), sum, true);
    sum = Through(Filter::High(28), sum, true);
    Level(sum, 0.17);
    return sum;
}

} // namespace

void AddEngines(Recipes& o_Recipes) {
    Engine inlineEngine{.cylinders = 12,
                        .turns = 44,
                        .unevenness = 0.7,
                        .roughness = 0.12,
                        .sides = 0.35,
                        .pipe = 410,
                        .softness = 0.0019,
                        .blades = 3,
                        .propeller = 0.477,
                        .brightness = 5600,
                        .seed = 11};
    Engine radial{.cylinders = 14,
                  .turns = 38,
                  .unevenness = 0.95,
                  .roughness = 0.2,
                  .sides = 0.35,
                  .pipe = 260,
                  .softness = 0.0031,
                  .blades = 3,
                  .propeller = 0.5625,
                  .brightness = 3900,
                  .seed = 23};
    Engine damaged = inlineEngine;
    damaged.unevenness = 0.9;
    damaged.roughness = 0.5;
    damaged.misfires = 0.22;
    damaged.turns = 36;
    damaged.seed = 47;
    o_Recipes.emplace_back("engine_inline", [=] { return Run(inlineEngine); });
    o_Recipes.emplace_back("engine_radial", [=] { return Run(radial); });
    o_Recipes.emplace_back("engine_damaged", [=] { return Run(damaged); });
}

} // namespace sounds
