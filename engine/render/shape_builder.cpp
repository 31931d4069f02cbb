/*
 * Builds bodies out of rings of points. Loft joins each ring to the next with faces, closes the
 * ends if asked, and at last lets the paint function color what was added. Lofting first measures
 * all faces and finds out which way they look, since normals and the order of corners depend on
 * both. All rings need as many points as the first, and the mesh is added to, never cleared.
 */
#include "engine/render/shape_builder.h"

#include "engine/math/smoothing.h"

namespace engine {

Ring SuperEllipse(const Vector3& i_Center, float i_Width, float i_Height, float i_Roundness, int i_Points,
                  float i_Turn) {
    Ring ring;
    for (int i = 0; i < i_Points; ++i) {
        float angle = 2 * c_Pi * float(i) / float(i_Points) + i_Turn, c = std::cos(angle), s = std::sin(angle);
        // The sign is taken off and put back, as a negative number has no real power of a broken
        // exponent. A roundness of 2 gives an ellipse; with 4, 0.71 becomes 0.84, which pushes the
        // corners out towards a rectangle. It must not be 0.
        auto part = [&](float f) { return std::copysign(std::pow(std::fabs(f), 2 / i_Roundness), f); };
        ring.points.push_back(i_Center + Vector3(part(c) * i_Width / 2, part(s) * i_Height / 2, 0));
    }
    return ring;
}

// For x from 0 at the front to 1 at the back. It is 0 at both ends, as the factors add up to
// nothing at 1, and about 0.5 at its thickest, near 0.3. Below 0 the root gives NaN.
float ProfileThickness(float x) { // half of it, for a profile one thick
    return 5 * (0.2969f * std::sqrt(x) - 0.126f * x - 0.3516f * x * x + 0.2843f * x * x * x - 0.1036f * x * x * x * x);
}

// The mean of the points, so it leans to where they lie close together.
static Vector3 MiddleOf(const Ring& i_Ring) {
    Vector3 middle;
    for (const Vector3& point : i_Ring.points) middle += point / float(i_Ring.points.size());
    return middle;
}

namespace {

// A body while it is built. Between two neighbouring rings lies a row of faces, each with four corners.
class Lofting {
public:
    Lofting(Mesh& io_Mesh, const std::vector<Ring>& i_Rings, const LoftSettings& i_Settings,
            const Vector3& i_PaintOffset)
        : m_Mesh(io_Mesh), m_Rings(i_Rings), m_Settings(i_Settings), m_PaintOffset(i_PaintOffset) {
        // Must come first: DoFacesLookOut reads the faces measured here.
        MeasureFaces();
        m_bLooksOut = DoFacesLookOut();
    }

    void JoinRings() {
        for (size_t row = 0; row < faceRows(); ++row)
            for (size_t i = 0; i < points(); ++i) AddFace(row, i);
    }

    // A fan of triangles around the ring's middle. i_Next is its neighbour, so outside is away from that.
    void Close(const Ring& i_Ring, const Ring& i_Next) {
        const Vector3 center = MiddleOf(i_Ring);
        const Vector3 out = (center - MiddleOf(i_Next)).normalized();
        const uint32_t middle = uint32_t(m_Mesh.vertices.size());
        // The lid gets corners of its own, all with the same normal. Shared with the sides, they
        // would be shaded as if the edge were round.
        AddVertex(center, out);
        for (const Vector3& point : i_Ring.points) AddVertex(point, out);
        for (size_t i = 0; i < points(); ++i) {
            const size_t next = (i + 1) % points();
            const Vector3 looks = Cross(i_Ring.points[i] - center, i_Ring.points[next] - center);
            const uint32_t here = middle + 1 + uint32_t(i), there = middle + 1 + uint32_t(next);
            // Corners are listed so that the cross product of a triangle's edges points into the
            // body, as in AddFace. Turned round, the lid would vanish when back faces are culled.
            if (Dot(looks, out) < 0)
                AddTriangle(middle, here, there);
            else
                AddTriangle(middle, there, here);
        }
    }

private:
    size_t points() const { return m_Rings[0].points.size(); } // of each ring
    size_t faceRows() const { return m_Rings.size() - 1; }
    const Vector3& face(size_t i_Row, size_t i_Index) const { return m_Faces[i_Row * points() + i_Index]; }

    // The direction in which each face looks, as long as the face is large.
    void MeasureFaces() {
        for (size_t row = 0; row < faceRows(); ++row)
            for (size_t i = 0; i < points(); ++i) {
                const size_t next = (i + 1) % points();
                const Vector3 &a = m_Rings[row].points[i], &b = m_Rings[row].points[next];
                const Vector3 &c = m_Rings[row + 1].points[i], &d = m_Rings[row + 1].points[next];
                // The cross product of the diagonals is twice the area of a flat face: 2 for a
                // square of side 1. It still gives a direction when two neighbouring corners fall
                // together, as at a tip.
                m_Faces.push_back(Cross(d - a, c - b));
            }
    }
    // Rings may run either way round.
    bool DoFacesLookOut() const {
        float outward = 0;
        for (size_t row = 0; row < faceRows(); ++row) {
            const Vector3 middle = MiddleOf(m_Rings[row]);
            // Each face votes by its size, so a few that look inwards, in a dent, do not turn the
            // whole body.
            for (size_t i = 0; i < points(); ++i) outward += Dot(face(row, i), m_Rings[row].points[i] - middle);
        }
        return outward >= 0;
    }
    // At a corner of a face: the mean of those around the corner that bend little from this one.
    Vector3 NormalAt(size_t i_Ring, size_t i_Point, const Vector3& i_Face) const {
        const Vector3 own = i_Face.normalized();
        Vector3 sum;
        for (const size_t row : {i_Ring - 1, i_Ring}) {
            if (row >= faceRows()) continue; // also before the first ring, where the number has wrapped around
            // The faces before and after a point meet in it. The point may equal points(), from
            // the last face of a row: with 8 points, 8 stands for 0 and gives faces 7 and 0.
            for (const size_t i : {(i_Point + points() - 1) % points(), i_Point % points()})
                if (Dot(face(row, i).normalized(), own) >= m_LeastAlike) sum += face(row, i);
        }
        const Vector3 mean = sum.normalized();
        // With a crease of 0, rounding can shut out even the face itself and leave the sum empty;
        // then its own direction is used.
        return (mean == Vector3() ? own : mean) * (m_bLooksOut ? 1.f : -1.f);
    }

    void AddFace(size_t i_Row, size_t i_Index) {
        const Vector3& own = face(i_Row, i_Index);
        if (own.sqrMagnitude() < 1e-16f) return; // all corners in one place
        // Each face has its own four corners, this ring's two and then the next one's, so that
        // neighbours can have different normals at the same point and an edge stays sharp.
        const uint32_t first = uint32_t(m_Mesh.vertices.size());
        for (const size_t ring : {i_Row, i_Row + 1})
            for (const size_t i : {i_Index, i_Index + 1})
                AddVertex(m_Rings[ring].points[i % points()], NormalAt(ring, i, own));
        if (m_bLooksOut) {
            AddTriangle(first, first + 2, first + 1);
            AddTriangle(first + 1, first + 2, first + 3);
        } else {
            AddTriangle(first, first + 1, first + 2);
            AddTriangle(first + 1, first + 3, first + 2);
        }
    }
    void AddVertex(const Vector3& i_Point, const Vector3& i_Normal) {
        m_Mesh.vertices.push_back({i_Point, i_Normal, i_Point + m_PaintOffset, m_Settings.color});
    }
    void AddTriangle(uint32_t a, uint32_t b, uint32_t c) { m_Mesh.indices.insert(m_Mesh.indices.end(), {a, b, c}); }

    Mesh& m_Mesh;
    const std::vector<Ring>& m_Rings;
    const LoftSettings& m_Settings;
    const Vector3& m_PaintOffset;
    std::vector<Vector3> m_Faces;
    bool m_bLooksOut = true;
    // Declared after m_Settings, since members are set up in this order and it reads the crease.
    // For 30 degrees it is 0.87: faces that bend more than that do not share a normal.
    const float m_LeastAlike = std::cos(m_Settings.crease * c_DegToRad);
};

} // namespace

void Loft(Mesh& io_Mesh, const std::vector<Ring>& i_Rings, const LoftSettings& i_Settings,
          const Vector3& i_PaintOffset) {
    // One ring has no face, and with none the number of rows would wrap around.
    if (i_Rings.size() < 2) return;
    // Taken before anything is added, so that the paint leaves alone what the mesh already had.
    size_t first = io_Mesh.vertices.size();
    Lofting body(io_Mesh, i_Rings, i_Settings, i_PaintOffset);
    body.JoinRings();
    if (i_Settings.bCapFirst) body.Close(i_Rings.front(), i_Rings[1]);
    if (i_Settings.bCapLast) body.Close(i_Rings.back(), i_Rings[i_Rings.size() - 2]);
    if (i_Settings.paint)
        for (size_t i = first; i < io_Mesh.vertices.size(); ++i)
            io_Mesh.vertices[i].color = i_Settings.paint(io_Mesh.vertices[i].position, io_Mesh.vertices[i].normal);
}

} // namespace engine
