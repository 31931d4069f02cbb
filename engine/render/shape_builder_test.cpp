#include "engine/render/shape_builder.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace engine;

// Triangles that look away from the eye are not drawn, so a body whose sides look inwards shows the inside of its far
// wall. Whichever way round its rings run, all of it has to look out.
TEST(Loft, LooksOutOnAllSidesWhicheverWayItsRingsRun) {
    const Vector3 middle(0, 0, 2);
    for (const bool bOtherWayRound : {false, true}) {
        std::vector<Ring> rings;
        for (const float z : {0.f, 2.f, 4.f}) rings.push_back(SuperEllipse(Vector3(0, 0, z), 2, 1, 2, 12));
        if (bOtherWayRound)
            for (Ring& ring : rings) std::reverse(ring.points.begin(), ring.points.end());
        Mesh body;
        Loft(body, rings, {});
        ASSERT_FALSE(body.indices.empty());
        for (size_t i = 0; i < body.indices.size(); i += 3) {
            const Vector3& a = body.vertices[body.indices[i]].position;
            const Vector3& b = body.vertices[body.indices[i + 1]].position;
            const Vector3& c = body.vertices[body.indices[i + 2]].position;
            const Vector3 looks = Cross(c - a, b - a);
            EXPECT_GT(Dot(looks, (a + b + c) / 3 - middle), 0) << "triangle " << i / 3;
            EXPECT_GT(Dot(looks, body.vertices[body.indices[i]].normal), 0) << "triangle " << i / 3;
        }
    }
}
