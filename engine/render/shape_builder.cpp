#include "engine/render/shape_builder.h"

#include "engine/math/smoothing.h"

namespace engine {

Ring SuperEllipse(const Vector3& i_Center, float i_Width, float i_Height, float i_Roundness, int i_Points,
                  float i_Turn) {
    Ring ring;
    for (int i = 0; i < i_Points; ++i) {
        float angle = 2 * c_Pi * float(i) / float(i_Points) + i_Turn, c = std::cos(angle), s = std::sin(angle);
        auto part = [&](float f) { return std::copysign(std::pow(std::fabs(f), 2 / i_Roundness), f); };
        ring.points.push_back(i_Center + Vector3(part(c) * i_Width / 2, part(s) * i_Height / 2, 0));
    }
    return ring;
}

float ProfileThickness(float x) { // half of it, for a profile one thick
    return 5 * (0.2969f * std::sqrt(x) - 0.126f * x - 0.3516f * x * x + 0.2843f * x * x * x - 0.1036f * x * x * x * x);
}

static void LoftPlain(Mesh& io_Mesh, const std::vector<Ring>& i_Rings, const LoftSettings& i_Settings,
                      const Vector3& i_PaintOffset);

void Loft(Mesh& io_Mesh, const std::vector<Ring>& i_Rings, const LoftSettings& i_Settings,
          const Vector3& i_PaintOffset) {
    if (i_Rings.size() < 2) return;
    size_t first = io_Mesh.vertices.size();
    LoftPlain(io_Mesh, i_Rings, i_Settings, i_PaintOffset);
    if (i_Settings.paint)
        for (size_t i = first; i < io_Mesh.vertices.size(); ++i)
            io_Mesh.vertices[i].color = i_Settings.paint(io_Mesh.vertices[i].position, io_Mesh.vertices[i].normal);
}

static void LoftPlain(Mesh& io_Mesh, const std::vector<Ring>& i_Rings, const LoftSettings& i_Settings,
                      const Vector3& i_PaintOffset) {
    size_t n = i_Rings[0].points.size(), rows = i_Rings.size();
    // The normal of each square, then for every corner the mean of those that bend little from it.
    std::vector<Vector3> faces((rows - 1) * n);
    for (size_t r = 0; r + 1 < rows; ++r)
        for (size_t i = 0; i < n; ++i) {
            const Vector3 &a = i_Rings[r].points[i], &b = i_Rings[r].points[(i + 1) % n];
            const Vector3 &c = i_Rings[r + 1].points[i], &d = i_Rings[r + 1].points[(i + 1) % n];
            faces[r * n + i] = Cross(d - a, c - b);
        }
    float least = std::cos(i_Settings.crease * c_DegToRad);
    Vector3 middle;
    for (const Ring& ring : i_Rings)
        for (const Vector3& p : ring.points) middle += p / float(rows * n);
    float outward = 0; // does the winding look out?
    for (size_t r = 0; r + 1 < rows; ++r)
        for (size_t i = 0; i < n; ++i) {
            Vector3 ringMiddle;
            for (const Vector3& p : i_Rings[r].points) ringMiddle += p / float(n);
            outward += Dot(faces[r * n + i], i_Rings[r].points[i] - ringMiddle);
        }
    float sign = outward < 0 ? -1.f : 1.f;
    auto normal = [&](size_t row, size_t i, const Vector3& own) {
        Vector3 sum;
        Vector3 direction = own.normalized();
        for (size_t r : {row - 1, row})
            for (size_t k : {(i + n - 1) % n, i % n})
                if (r < rows - 1) {
                    const Vector3& face = faces[r * n + k];
                    if (Dot(face.normalized(), direction) >= least) sum += face;
                }
        Vector3 out = sum.normalized();
        return (out == Vector3() ? direction : out) * sign;
    };
    auto triangle = [&](uint32_t a, uint32_t b, uint32_t c) {
        io_Mesh.indices.push_back(a);
        io_Mesh.indices.push_back(sign > 0 ? c : b);
        io_Mesh.indices.push_back(sign > 0 ? b : c);
    };
    for (size_t r = 0; r + 1 < rows; ++r)
        for (size_t i = 0; i < n; ++i) {
            const Vector3& face = faces[r * n + i];
            if (face.sqrMagnitude() < 1e-16f) continue;
            uint32_t first = uint32_t(io_Mesh.vertices.size());
            for (auto [row, k] : {std::pair(r, i), std::pair(r, i + 1), std::pair(r + 1, i), std::pair(r + 1, i + 1)}) {
                const Vector3& p = i_Rings[row].points[k % n];
                io_Mesh.vertices.push_back({p, normal(row, k, face), p + i_PaintOffset, i_Settings.color});
            }
            triangle(first, first + 1, first + 2);
            triangle(first + 1, first + 3, first + 2);
        }
    for (int end = 0; end < 2; ++end) {
        if (!(end ? i_Settings.bCapLast : i_Settings.bCapFirst)) continue;
        const Ring& ring = end ? i_Rings.back() : i_Rings.front();
        const Ring& next = end ? i_Rings[rows - 2] : i_Rings[1];
        Vector3 center, inner;
        for (size_t i = 0; i < n; ++i) {
            center += ring.points[i] / float(n);
            inner += next.points[i] / float(n);
        }
        Vector3 out = (center - inner).normalized();
        uint32_t first = uint32_t(io_Mesh.vertices.size());
        io_Mesh.vertices.push_back({center, out, center + i_PaintOffset, i_Settings.color});
        for (const Vector3& p : ring.points) io_Mesh.vertices.push_back({p, out, p + i_PaintOffset, i_Settings.color});
        for (uint32_t i = 0; i < n; ++i) {
            uint32_t a = first + 1 + i, b = first + 1 + (i + 1) % uint32_t(n);
            bool bTurn = Dot(Cross(ring.points[i] - center, ring.points[(i + 1) % n] - center), out) < 0;
            io_Mesh.indices.insert(io_Mesh.indices.end(), {first, bTurn ? a : b, bTurn ? b : a});
        }
    }
}

} // namespace engine
