// Smoke, fire, sparks and spray; and the ribbons that wingtips leave.
#pragma once

#include "engine/math/curve.h"
#include "engine/math/gradient.h"
#include "engine/render/gl.h"
#include "engine/render/renderer.h"

#include <deque>

namespace engine {

enum class ParticleShape : int32_t { Ball, Smoke, Ribbon, Spark, Glow };
ENUM_NAMES(ParticleShape)

class ParticleSystem : public Renderer {
public:
    float duration = 5, startDelay = 0;
    bool bLoop = true, bPlayOnEnable = true, bLocal = false; // local particles follow the object
    bool bUp = false;                                        // leaves along the object's up axis, else ahead
    Vector2 lifetime{1, 1}, speed{1, 1}, size{1, 1};         // from, to
    Color color;
    bool bEarthen = false; // of the land's own dust, as bright as the colour says
    float rate = 10, rateMultiplier = 1;
    int32_t burst = 0;                                              // at the beginning of every round
    float angle = 15, radius = 0;                                   // of the cone that they leave by
    float gravity = 0, drag = 0, noise = 0, inherit = 0, light = 0; // light: how much it shines by itself
    Curve sizeOverLife;
    Gradient colorOverLife;
    ParticleShape shape = ParticleShape::Smoke;
    bool bAdd = false;
    float fullSpeed = 0; // m/s, of a trail: fewer leave a slower emitter, or it would hide in its own smoke
    float stretch = 0;   // sparks: seconds of their way
    float tall = 1;      // jets of water and earth are so many times as high as wide
    int32_t maximum = 500;

    void Play(bool i_bChildren = true);
    void Stop(bool i_bClear = false, bool i_bChildren = true);
    bool IsPlaying() const { return m_bPlaying; }
    bool IsAlive(bool i_bChildren = true) const; // plays, or shows what it still has
    float time() const { return m_Time; }        // ends exactly on the duration
    int count() const { return int(m_Particles.size()); }
    void Emit(int i_Count);

    Bounds bounds() const override;
    bool IsTransparent() const override { return true; }
    void Draw(const View& i_View) override;
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Advance();
    struct Particle {
        Vector3 position, velocity;
        Vector3 gap; // half the way to the next one, where the emitter was fast
        float age, life, size, spin;
        Color32 color;
    };
    void MakeOne(float i_Early, Vector2 i_Speed, const Vector3& i_Gap = {});
    struct Card { // half its sides
        Vector3 across, up;
    };
    Card Lay(const Particle& i_Particle, const Vector3& i_Place, float i_Half, float i_Drawn, const View& i_View) const;
    std::vector<Particle> m_Particles;
    float Pace() const;
    Color m_Color; // of those that are made now
    float m_Time = 0, m_Due = 0, m_Delay = 0;
    bool m_bPlaying = false;
    Vector3 m_Last;
    std::unique_ptr<gl::Buffer> m_Buffer;
};

class Trail : public Renderer {
public:
    float lifetime = 1, width = 0.1f, endWidth = 0.1f, minimumStep = 0.5f;
    Color startColor, endColor{1, 1, 1, 0};
    bool bEmitting = true, bAdd = false;
    float light = 0;
    void Clear() { m_Points.clear(); }

    Bounds bounds() const override;
    bool IsTransparent() const override { return true; }
    void Draw(const View& i_View) override;
    void Visit(Fields& v) override;

protected:
    void OnDisabled() override;
    void OnLateUpdate() override;

private:
    struct Point {
        Vector3 position;
        float time;
        bool bStart; // the ribbon is broken before it
    };
    std::deque<Point> m_Points;
    bool m_bWasEmitting = false;
    std::unique_ptr<gl::Buffer> m_Buffer;
};

} // namespace engine
