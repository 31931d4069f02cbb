/*
 * Moves and draws particles and ribbons. Advance runs once a frame in the Cameras slot: it ages
 * and moves the particles that exist, then adds new ones along the way the emitter has come since
 * m_Last. Draw turns them into cards that face the eye, and DrawPuffs sends these to the GPU. Both
 * Draw methods share the two lists of vertices and indices and clear them first, so one must end
 * before another begins. Trail keeps points in the order of their time and joins them into a
 * ribbon.
 */
#include "engine/render/particles.h"

#include "engine/objects/fields.h"
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/random/random.h"
#include "engine/render/camera.h"
#include "engine/render/environment.h"
#include "engine/render/land.h"

#include <algorithm>

namespace engine {

namespace {
// DrawPuffs describes this layout to the buffer as 3, 4, 4 and 4 parts, so a change here needs one
// there.
struct PuffVertex {
    Vector3 position;
    Vector4 corner; // place on the puff, how much it shines by itself, and what tells it from the others
    Vector4 sun;    // where the light comes from, as seen from the puff; and 1 / how deep it is
    Color32 color;
};
// Whatever has a smaller half size is drawn as a flat card without depth.
constexpr float c_Thin = 0.15f;    // m
constexpr float c_WholeMuzzle = 9; // m: whoever sits behind his own guns still sees what he aims at
constexpr float c_WholeTrail = 3;  // radii: an eye behind a damaged aircraft is in its smoke all the time
constexpr float c_NoDepth = 1e6f;  // thin things end where something solid begins
std::vector<PuffVertex> s_PuffVertices;
std::vector<uint32_t> s_PuffIndices;

// Takes the last four vertices, pushed as two pairs; the triangles 0 1 2 and 2 1 3 share the edge
// between 1 and 2.
void AddQuad() {
    uint32_t first = uint32_t(s_PuffVertices.size()) - 4;
    for (uint32_t i : {0u, 1u, 2u, 2u, 1u, 3u}) s_PuffIndices.push_back(first + i);
}
// Nobody flies into a wall of smoke: what is near the eye gives way, and the larger it is the sooner.
float Clearness(float i_Distance, float i_Radius, float i_Whole = 4) {
    constexpr float c_Gone = 0.4f;
    // Nothing is seen up to 0.4 m. A puff of radius 10 is whole from 13 m on, and at 6.7 m, half
    // way between, it has half its strength.
    const float part = Clamp01((i_Distance - c_Gone) / (std::max(i_Whole, i_Radius * 1.3f) - c_Gone));
    return part * part * (3 - 2 * part);
}
void DrawPuffs(const View& i_View, std::unique_ptr<gl::Buffer>& io_Buffer, ParticleShape i_Shape, bool i_bAdd,
               float i_Tall = 1) {
    if (s_PuffIndices.empty()) return;
    gl::Program* program = gl::Program::Load("particle");
    if (!Picture::PrepareProgram(program, i_View)) return;
    if (!io_Buffer) io_Buffer = std::make_unique<gl::Buffer>();
    program->Set("u_Shape", int(i_Shape));
    program->Set("u_Tall", i_Tall);
    gl::SetBlend(i_bAdd ? gl::Blend::Add : gl::Blend::Alpha);
    gl::SetCull(false);
    io_Buffer->Fill({{3}, {4}, {4}, {4, true}}, s_PuffVertices.data(), s_PuffVertices.size() * sizeof(PuffVertex),
                    s_PuffIndices.data(), s_PuffIndices.size(), true);
    io_Buffer->Draw();
    // Back to the usual blending, so that an adding system does not change what is drawn next.
    gl::SetBlend(gl::Blend::Alpha);
    ++Picture::drawCalls;
}
float Between(Vector2 i_Range) {
    return Random::Shared().Range(i_Range.x, i_Range.y);
}
} // namespace

// The quoted names are those in the stored settings, and some differ from the fields, such as
// order for sortingOrder.
void ParticleSystem::Visit(Fields& v) {
    v("duration", duration);
    v("startDelay", startDelay);
    v("loop", bLoop);
    v("playOnEnable", bPlayOnEnable);
    v("local", bLocal);
    v("up", bUp);
    v("lifetime", lifetime);
    v("speed", speed);
    v("size", size);
    v("color", color);
    v("earthen", bEarthen);
    v("rate", rate);
    v("rateMultiplier", rateMultiplier);
    v("burst", burst);
    v("angle", angle);
    v("radius", radius);
    v("gravity", gravity);
    v("drag", drag);
    v("noise", noise);
    v("inherit", inherit);
    v("light", light);
    v("sizeOverLife", sizeOverLife);
    v("colorOverLife", colorOverLife);
    v("shape", shape);
    v("add", bAdd);
    v("stretch", stretch);
    v("fullSpeed", fullSpeed);
    v("tall", tall);
    v("maximum", maximum);
    v("order", sortingOrder);
}

void ParticleSystem::OnEnabled() {
    Renderer::OnEnabled();
    bCastsShadow = false;
    m_Last = transform().position();
    // After aircraft have moved: a frame earlier one trails its flames some metres behind itself.
    Loop::On(FrameSlot::Cameras, this, &ParticleSystem::Advance);
    // Children are left out here, as they have their own OnEnabled and their own bPlayOnEnable.
    if (bPlayOnEnable) Play(false);
}
// Drops the particles at once, since nothing would move them after the unsubscribing.
void ParticleSystem::OnDisabled() {
    Renderer::OnDisabled();
    Loop::On(FrameSlot::Cameras).Unsubscribe(this, &ParticleSystem::Advance);
    Stop(true, false);
}

// Gives the dust colour of the land the brightness of i_Color, somewhat softened: twice as bright
// as the dust gives a factor of 2 to the power 0.8, about 1.74. The floor of 0.05 keeps black dust
// from dividing by 0. Without a land the colour stays.
static Color EarthLike(const Color& i_Color) {
    const Land* land = Land::Current();
    if (!land || !land->shape) return i_Color;
    auto bright = [](const Color& c) { return std::max(0.05f, c.r * 0.3f + c.g * 0.59f + c.b * 0.11f); };
    const Color& dust = land->shape->ground.dust;
    return (dust * std::pow(bright(i_Color) / bright(dust), 0.8f)).WithAlpha(i_Color.a);
}
// A system that already plays is not begun again, but its children are still asked to play.
void ParticleSystem::Play(bool i_bChildren) {
    if (!m_bPlaying) {
        m_bPlaying = true;
        m_Time = m_Due = 0;
        m_Delay = startDelay;
        if (bEarthen) m_Color = EarthLike(color);
        m_Last = transform().position(); // it may have come from a pool far away
        // With a delay the burst waits, and Advance makes it when the time is up.
        if (m_Delay <= 0) Emit(burst);
    }
    // The list may hold this system too, so it is skipped; false keeps the children from going
    // through their own children again.
    if (i_bChildren)
        for (auto* child : GetComponentsInChildren<ParticleSystem>())
            if (child != this) child->Play(false);
}
// Without i_bClear the particles in the air live on to their end, as Advance still moves them.
void ParticleSystem::Stop(bool i_bClear, bool i_bChildren) {
    m_bPlaying = false;
    if (i_bClear) m_Particles.clear();
    if (i_bChildren)
        for (auto* child : GetComponentsInChildren<ParticleSystem>())
            if (child != this) child->Stop(i_bClear, false);
}
// Also true after the last emission for as long as a particle is left, so a pool can wait for the
// end of the smoke.
bool ParticleSystem::IsAlive(bool i_bChildren) const {
    if (m_bPlaying || !m_Particles.empty()) return true;
    if (i_bChildren)
        for (auto* child : GetComponentsInChildren<ParticleSystem>())
            if (child != this && child->IsAlive(false)) return true;
    return false;
}

void ParticleSystem::Emit(int i_Count) {
    // A burst of 4 with speeds from 2 to 10 gets one particle each from 2 to 4, 4 to 6, 6 to 8 and
    // 8 to 10.
    const float step = (speed.y - speed.x) / float(std::max(i_Count, 1)); // one for each speed, or a burst has holes
    for (int i = 0; i < i_Count; ++i) {
        const float from = speed.x + step * float(i);
        MakeOne(0, {from, from + step});
    }
}
// What is four times as large throws four times as far, and takes twice as long: that is how one sees how large it is.
float ParticleSystem::Pace() const {
    // The floor keeps the result at 0.1 or more, as Advance divides the drag by it.
    return bLocal ? 1 : std::sqrt(std::max(transform().scale().x, 0.01f));
}
// i_Early is the part of the last frame that the particle has already lived, 0 for a burst. i_Gap
// is half the way to its neighbour in a trail.
void ParticleSystem::MakeOne(float i_Early, Vector2 i_Speed, const Vector3& i_Gap) {
    if (int(m_Particles.size()) >= maximum || !Picture::bSeen) return;
    Random& random = Random::Shared();
    Vector2 side = random.InsideUnitCircle();
    // A point in the unit circle, one unit ahead and widened by the tangent, gives a cone: at 45
    // degrees the rim leans by 45. The tangent has no end at 90, so the angle stops at 89 here,
    // and from 90 on the whole sphere is used.
    Vector3 way = Vector3(side.x, side.y, 0) * std::tan(std::min(angle, 89.f) * c_DegToRad) + Vector3::Forward();
    if (angle >= 90) way = random.OnUnitSphere();
    way = way.normalized();
    const Transform& place = transform();
    // Uses the same point of the circle as the direction, so what starts at the rim also flies
    // outwards the most.
    Vector3 from(side.x * radius, side.y * radius, 0);
    // Swapping y and z lets the cone open upwards and lays the disc it starts from level.
    if (bUp) {
        way = {way.x, way.z, way.y};
        from = {from.x, 0, from.y};
    }
    Particle p{};
    const float scale = place.scale().x, pace = Pace();
    // Draw divides the age by this, so it must not be 0.
    p.life = std::max(0.01f, Between(lifetime) * pace);
    // Draw applies the scale to local systems, and doing it here too would count it twice.
    p.size = Between(size) * (bLocal ? 1 : scale);
    p.spin = random.Range(0.f, 2 * c_Pi);
    p.color = bEarthen ? m_Color : color;
    p.age = 0;
    // A short gap is left at zero, and the particle is drawn as a round puff and not as a piece of
    // a trail.
    if (i_Gap.magnitude() > p.size * 0.15f) p.gap = i_Gap;
    p.velocity = (bLocal ? way : place.TransformDirection(way) * pace) * Between(i_Speed);
    p.position = bLocal ? from : place.TransformPoint(from);
    if (!bLocal) { // spread over the way since the last frame: fast emitters leave no gaps
        Vector3 moved = place.position() - m_Last;
        p.position -= moved * i_Early;
        // The emitter's own speed over the last frame, of which inherit gives a share.
        if (inherit != 0 && Clock::deltaTime > 0) p.velocity += moved / Clock::deltaTime * inherit;
    }
    // It has also flown by itself since its early birth.
    p.position += p.velocity * (i_Early * Clock::deltaTime);
    m_Particles.push_back(p);
}

void ParticleSystem::Advance() {
    float dt = Clock::deltaTime;
    // Time that stands still would divide by 0 below when the emitter's speed is measured.
    if (dt <= 0 || !Picture::bSeen) return;
    const float slowed = drag > 0 ? drag / Pace() : 0;
    for (size_t i = 0; i < m_Particles.size();) {
        Particle& p = m_Particles[i];
        p.age += dt;
        if (p.age >= p.life) {
            // The last particle fills the hole, and i stays so that this one has its turn too. The
            // order is lost, which Draw mends by sorting where it matters.
            p = m_Particles.back();
            m_Particles.pop_back();
            continue;
        }
        p.velocity.y -= gravity * dt;
        // In a long frame the factor could fall below 0 and turn the particle round, so it stops
        // there.
        p.velocity *= std::max(0.f, 1 - slowed * dt);
        if (noise > 0) p.velocity += Random::Shared().InsideUnitSphere() * (noise * dt);
        p.position += p.velocity * dt;
        ++i;
    }
    constexpr float c_Fastest = 600; // m/s: whatever is faster was put elsewhere, and draws no line between
    // In a frame of 0.02 s the limit is 600 * 0.02 + 1 = 13 m.
    if (Distance(transform().position(), m_Last) > c_Fastest * dt + 1) m_Last = transform().position();
    if (m_bPlaying) {
        if (m_Delay > 0) {
            m_Delay -= dt;
            if (m_Delay <= 0) Emit(burst);
        } else {
            const float fast = Distance(transform().position(), m_Last) / dt;
            // At half of fullSpeed a quarter of the rate is left, as the part counts twice; below
            // a third of the speed it falls no further than about a ninth.
            const float part = fullSpeed > 0 ? Clamp(fast / fullSpeed, 0.33f, 1.f) : 1;
            const float due = m_Due + rate * rateMultiplier * part * part * dt;
            // Keeps a very long frame from asking for more than the system may hold.
            m_Due = std::min(float(maximum), due); // what hangs about a slow one is not blown away either
            int count = int(m_Due);
            // The fraction waits for the next frame: 50 a second in 0.025 s is 1.25, so one comes
            // now and 0.25 is carried on.
            m_Due -= float(count);
            // Half the distance between two neighbours: 10 m in a frame with 5 particles sets them
            // 2 m apart with gaps of 1 m.
            const Vector3 gap =
                bLocal || count == 0 ? Vector3() : (transform().position() - m_Last) * (0.5f / float(count));
            // Two particles are born 0.25 and 0.75 of a frame ago, in the middle of their shares
            // of the way.
            for (int i = 0; i < count; ++i) MakeOne((float(i) + 0.5f) / float(count), speed, gap);
            m_Time += dt;
            if (m_Time >= duration) {
                if (bLoop) {
                    // Keeps the time beyond the end, so that the loops do not drift with the
                    // length of the frames.
                    m_Time -= duration;
                    Emit(burst);
                } else {
                    m_Time = duration;
                    m_bPlaying = false;
                }
            }
        }
    }
    // Must come last: the speed, the gap and the places of new particles above are all measured
    // from the old position.
    m_Last = transform().position();
}

Bounds ParticleSystem::bounds() const {
    if (m_Particles.empty()) return {transform().position(), {}};
    Bounds bounds{m_Particles[0].position, {}};
    float largest = 0;
    for (const Particle& p : m_Particles) {
        bounds.Encapsulate(p.position);
        largest = std::max(largest, p.size);
    }
    if (bLocal) bounds.center = transform().TransformPoint(bounds.center);
    // Local particles turn with the system while their box was measured unturned, so its whole
    // diagonal is added to each side.
    bounds.extents +=
        Vector3::One() * (largest * 2 * std::max(1.f, tall / 2) + bounds.extents.magnitude() * (bLocal ? 1.f : 0.f));
    return bounds;
}

// A card that faces the eye, longer along a way as far as one sees that way from the side.
static Vector3 Lengthen(const Vector3& i_Ahead, const Vector3& i_Way, float i_More, float i_Half,
                        const Vector3& i_Else) {
    // Takes away what runs along the line of sight. The length of the rest is 1 for a way seen
    // from the side and 0 for one seen end on.
    const Vector3 seen = i_Way - i_Ahead * Dot(i_Way, i_Ahead);
    const float part = seen.magnitude();
    // With a half size of 1, 4 more and a part of 0.5 the result is 3 long. Seen almost end on,
    // the direction means nothing, and i_Else takes its place.
    return part > 0.03f ? seen * ((i_Half + i_More * part) / part) : i_Else * i_Half;
}
// A tracer or a spark: a line of some pixels wherever it is, no beam where it passes the eye, and none is lost far away.
static void AddLine(const View& i_View, Vector3 i_From, Vector3 i_To, float i_Half, float i_Light, Color32 i_Color) {
    constexpr float c_Widest = 0.0018f, c_Ahead = 1; // half of it, as a part of the distance; m
    const Camera& camera = *i_View.camera;
    const Vector3 forward = camera.transform().forward();
    // How far both ends lie beyond a plane 1 m before the eye; what is behind that plane is cut
    // off.
    const float from = Dot(i_From - i_View.eye, forward) - c_Ahead, to = Dot(i_To - i_View.eye, forward) - c_Ahead;
    if (from <= 0 && to <= 0) return;
    // From -1 to 3 the line crosses the plane after 1 / 4 of its length, and the end moves there.
    if (from < 0) i_From = Lerp(i_From, i_To, from / (from - to));
    if (to < 0) i_To = Lerp(i_To, i_From, to / (to - from));
    // The size of a pixel at a distance of 1 m, so multiplied by the distance it gives the size
    // there.
    const float pixel = 2 * std::tan(camera.fieldOfView / 2 * c_DegToRad) /
                        (float(std::max(camera.pixelHeight(), 1)) * Picture::renderScale),
                thinnest = pixel * 0.75f;
    const Vector3 way = (i_To - i_From).normalized();
    const Vector3 ends[] = {i_From, i_To};
    for (const Vector3& end : ends) {
        // The lower limit wins over the upper one, so the line keeps its pixels far away. After
        // the cut both ends are about 1 m or more from the eye, and the divisions by distance
        // hold.
        const float distance = Distance(end, i_View.eye),
                    half = std::max(std::min(i_Half, distance * c_Widest), distance * thinnest);
        Color32 shade = i_Color;
        // A line drawn wider than it is gets fainter: four times the width leaves half the alpha.
        shade.a = uint8_t(float(shade.a) * std::sqrt(std::min(1.f, i_Half / half)));
        const Vector3 side = Cross(way, (end - i_View.eye) / distance).normalized() * half;
        const float along = &end == ends ? -1 : 1;
        for (float across : {-1.f, 1.f})
            s_PuffVertices.push_back({end + side * across, {across, along, i_Light, 0}, {0, 0, 0, c_NoDepth}, shade});
    }
    AddQuad();
}
// Gives the two half axes of a card: along the flight if it is stretched, along the vertical or
// the trail if it is tall or has a gap, and otherwise turned by its spin.
ParticleSystem::Card ParticleSystem::Lay(const Particle& p, const Vector3& i_Place, float i_Half, float i_Drawn,
                                         const View& i_View) const {
    const Transform& eye = i_View.camera->transform();
    const Vector3 ahead = (i_Place - i_View.eye).normalized();
    if (stretch > 0) {
        const float fast = p.velocity.magnitude();
        const Vector3 way = fast > 1e-3f ? p.velocity / fast : eye.up();
        // Cards of slow particles get no shorter than they are wide.
        return {Cross(way, ahead).normalized() * i_Half, way * std::max(fast * stretch * i_Drawn / 2, i_Half)};
    }
    const float gap = p.gap.magnitude();
    if (tall > 1 || gap > 0) {
        const Vector3 way = tall > 1 ? Vector3::Up() : p.gap / gap;
        const Vector3 up =
            Lengthen(ahead, way, tall > 1 ? i_Half * (tall - 1) : gap * i_Drawn * 2.2f, i_Half, eye.up());
        return {Cross(up, ahead).normalized() * i_Half, up};
    }
    // Turns the right and up axes of the eye together, so the card stays square.
    const float c = std::cos(p.spin) * i_Half, s = std::sin(p.spin) * i_Half;
    return {eye.right() * c + eye.up() * s, eye.up() * c - eye.right() * s};
}

void ParticleSystem::Draw(const View& i_View) {
    s_PuffVertices.clear();
    s_PuffIndices.clear();
    const Transform& eye = i_View.camera->transform();
    Environment* environment = Environment::Current();
    Vector3 sun = environment ? environment->toSun() : Vector3::Up();
    float scale = bLocal ? transform().scale().x : 1;
    auto far = [&](const Particle& p) { return Dot(p.position - i_View.eye, eye.forward()); };
    // Blending needs the far ones first, while adding gives the same in any order. Local particles
    // are left as they are, because far reads positions as places in the world.
    if (!bAdd && !bLocal)
        std::sort(m_Particles.begin(), m_Particles.end(),
                  [&](const Particle& a, const Particle& b) { return far(a) > far(b); });
    for (const Particle& p : m_Particles) {
        float t = p.age / p.life;
        float half = p.size * scale * (sizeOverLife.IsEmpty() ? 1 : sizeOverLife.Evaluate(t)) / 2;
        Color32 shade = Color(p.color) * colorOverLife.Evaluate(t);
        Vector3 at = bLocal ? transform().TransformPoint(p.position) : p.position;
        const float distance = Distance(at, i_View.eye);
        // The distance from which a puff is fully seen: 9 m for local systems, three radii for
        // those that thin out with speed, 4 m for the rest.
        const float whole = bLocal ? c_WholeMuzzle : fullSpeed > 0 ? half * c_WholeTrail : 4;
        const float clear = Clearness(distance, half, whole);
        shade.a = uint8_t(float(shade.a) * clear);
        // Saves the work for what cannot be seen. Clearness is 0 up to 0.4 m, so the divisions by
        // distance below do not meet a 0.
        if (shade.a == 0) continue;
        if (shape == ParticleShape::Spark && stretch > 0) {
            const float fast = p.velocity.magnitude();
            // Half of the line to each side, at least as long as the particle is wide.
            const Vector3 along = fast > 1e-3f ? p.velocity * std::max(stretch / 2, half / fast) : eye.up() * half;
            AddLine(i_View, at - along, at + along, half, light, shade);
            continue;
        }
        float depth = c_NoDepth, drawn = 1;
        if (half > c_Thin) {
            // A ball, not a card: drawn at its side towards the eye, it fades by how much of it lies before whatever is behind.
            const float pulled = std::min(half, distance * 0.5f);
            // A half size of 2 at 10 m moves 2 m nearer and shrinks to 1.6, and 1.6 / 8 looks as
            // large as 2 / 10.
            at += (i_View.eye - at) * (pulled / distance);
            drawn = 1 - pulled / distance;
            half *= drawn;
            // One divided by the whole depth of the ball, which is twice the way it was pulled.
            depth = 0.5f / pulled;
        }
        const auto [x, y] = Lay(p, at, half, drawn, i_View);
        // A piece of a trail is a tube: lit from one side, but alike along its way, or a trail looks like a rope.
        const float along = p.gap == Vector3() ? Dot(sun, y.normalized()) : 0;
        // The sun along the card's own axes and towards the eye, so the shader can light the puff
        // as something round.
        const Vector4 seen(Dot(sun, x.normalized()), along, -Dot(sun, eye.forward()), depth);
        // x runs fastest, in the order of corners that AddQuad expects.
        for (float cy : {-1.f, 1.f})
            for (float cx : {-1.f, 1.f})
                s_PuffVertices.push_back({at + y * cy + x * cx, {cx, cy, light, p.spin}, seen, shade});
        AddQuad();
    }
    DrawPuffs(i_View, m_Buffer, shape, bAdd, tall);
}

// --- ribbons ---

void Trail::Visit(Fields& v) {
    v("lifetime", lifetime);
    v("width", width);
    v("endWidth", endWidth);
    v("minimumStep", minimumStep);
    v("startColor", startColor);
    v("endColor", endColor);
    v("emitting", bEmitting);
    v("add", bAdd);
    v("light", light);
}
// Without this a trail switched on again elsewhere would still have its old points.
void Trail::OnDisabled() {
    Renderer::OnDisabled();
    Clear();
}

void Trail::OnLateUpdate() {
    if (!Picture::bSeen) return;
    bCastsShadow = false;
    float now = float(Clock::time);
    while (!m_Points.empty() && now - m_Points.front().time > lifetime) m_Points.pop_front();
    Vector3 at = transform().position();
    // A point is added at the start, when none is left, or after minimumStep. The first one after
    // a pause is marked as a start, and Draw leaves the pause open before it.
    if (bEmitting &&
        (!m_bWasEmitting || m_Points.empty() || (m_Points.back().position - at).magnitude() >= minimumStep))
        m_Points.push_back({at, now, !m_bWasEmitting});
    m_bWasEmitting = bEmitting;
}

Bounds Trail::bounds() const {
    // Begins with the present place, since Draw carries the ribbon on to it.
    Bounds bounds{transform().position(), {}};
    for (const Point& point : m_Points) bounds.Encapsulate(point.position);
    bounds.extents += Vector3::One() * std::max(width, endWidth);
    return bounds;
}

void Trail::Draw(const View& i_View) {
    s_PuffVertices.clear();
    s_PuffIndices.clear();
    float now = float(Clock::time);
    size_t count = m_Points.size();
    for (size_t i = 0; i < count; ++i) {
        bool bLast = i + 1 == count;
        // While emitting, the newest point follows the object, or the ribbon would lag by up to
        // one step.
        Vector3 at = bLast && bEmitting ? transform().position() : m_Points[i].position;
        Vector3 before = m_Points[i > 0 ? i - 1 : 0].position, after = bLast ? at : m_Points[i + 1].position;
        // At right angles to both the way and the line of sight, so the ribbon turns its flat side
        // to the eye.
        Vector3 side = Cross((after - before).normalized(), (at - i_View.eye).normalized()).normalized();
        // Its age as a share of the lifetime, 0 when new and 1 when about to go; the small floor
        // keeps a lifetime of 0 from dividing.
        float t = Clamp01((now - m_Points[i].time) / std::max(lifetime, 0.001f));
        float half = Lerp(width, endWidth, t) / 2;
        Color32 shade = Lerp(startColor, endColor, t);
        shade.a = uint8_t(float(shade.a) * Clearness(Distance(at, i_View.eye), half));
        for (float y : {-1.f, 1.f})
            s_PuffVertices.push_back({at + side * (half * y), {t, y, light, 0}, {0, 0, 0, c_NoDepth}, shade});
        // Joins this pair of vertices to the pair before it. With a single point no quad is made,
        // and DrawPuffs returns without drawing.
        if (i > 0 && !m_Points[i].bStart) AddQuad();
    }
    DrawPuffs(i_View, m_Buffer, ParticleShape::Ribbon, bAdd);
}

} // namespace engine

template struct engine::Class<engine::ParticleSystem>;
template struct engine::Class<engine::Trail>;
