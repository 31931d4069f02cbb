/*
 * Pins down the behaviour of the framework's helpers with small worked numbers, above all at the
 * edges: empty ranges, missing keys, malformed text and steps past the end. Within a test the
 * order of lines matters, because controllers, filters, timers, locks and tags carry state from
 * one call to the next. ASSERT is used where the lines after it would make no sense on failure,
 * and EXPECT lets the rest of the test run. Log messages are checked through a LogCapture created
 * before the call that writes them.
 */
#include "framework/core/class_reference.h"
#include "framework/core/collections.h"
#include "framework/core/containers.h"
#include "framework/core/controllers.h"
#include "framework/core/cubic_bezier.h"
#include "framework/core/curves.h"
#include "framework/core/dictionary_reader.h"
#include "framework/core/filters.h"
#include "framework/core/scene_helpers.h"
#include "framework/core/spline.h"
#include "framework/core/strings.h"
#include "framework/core/tags.h"
#include "framework/core/timers.h"
#include "framework/core/value_library.h"
#include "framework/core/vector_libraries.h"

#include "engine/files/files.h"

#include <gtest/gtest.h>

namespace framework {
namespace {

TEST(MathLibrary, Numbers) {
    using namespace ZoMath;
    // Both bounds are 2, so there is no range to divide by: a value above gives 1, one below gives
    // 0.
    EXPECT_EQ(GetPercentage(5, 2, 2), 1);
    EXPECT_EQ(GetPercentage(1, 2, 2), 0);
    // -2.5 wraps round to 7.5 in a range of 10.
    EXPECT_FLOAT_EQ(GetPercentageRepeat(-2.5f, 0, 10), 0.75f);
    // Halves go to the even neighbour: 2.5 becomes 2 and 3.5 becomes 4.
    EXPECT_EQ(IntLerp(0, 5, 0.5f), 2);
    EXPECT_EQ(IntLerp(0, 7, 0.5f), 4);
    EXPECT_FALSE(ApproximatelyEqualWithPercentageTolerance(-10, -10, 0.1f));
    EXPECT_FLOAT_EQ(GetBellInterpolation4(0.5f, 0, 1), 0);
    // A trapezoid: it rises from 0 to 1, stays at 1 until 2, falls until 3 and is 0 outside.
    for (auto [v, want] : {std::pair{-1.f, 0.f}, {0.5f, 0.5f}, {1.5f, 1.f}, {2.5f, 0.5f}, {3.f, 0.f}, {3.5f, 0.f}})
        EXPECT_FLOAT_EQ(InterpolateBetweenThresholds(v, 0, 1, 2, 3), want) << v;
    EXPECT_EQ(Hermite(0, 10, -1), 10);
    EXPECT_EQ(WrapAngle(540), 180);
    // -30 is expected at the upper bound, as 330 would be, although 0 is nearer.
    EXPECT_EQ(ClampAngle(-30, 0, 90), 90);
    EXPECT_FLOAT_EQ(RoundFloat(0.25f), 0.2f);
    EXPECT_EQ(Max(3, 9, 4), 9);
}
TEST(MathLibrary, CirclesAndSpheres) {
    using namespace ZoMath;
    std::vector<Vector2> points{{9, 9}};
    // Identical circles count as intersecting but have no separate points to name; the old entry
    // {9, 9} must be gone.
    EXPECT_TRUE(CirclesIntersections({}, 2, {}, 2, &points));
    EXPECT_TRUE(points.empty());
    // These circles touch only at (1, 0), yet two points are expected.
    EXPECT_TRUE(CirclesIntersections({}, 1, {2, 0}, 1, &points));
    ASSERT_EQ(points.size(), 2u);
    EXPECT_NEAR(points[0].x, 1, 1e-5f);
    Vector3 hit;
    // The ray starts at the centre, so the hit is where it leaves the sphere, at z = 2. In the
    // second case the sphere lies behind the start and must not count.
    EXPECT_TRUE(IntersectRaySphere({}, {0, 0, 1}, {0, 0, 0}, 2, hit));
    EXPECT_NEAR(hit.z, 2, 1e-5f);
    EXPECT_FALSE(IntersectRaySphere({0, 0, 5}, {0, 0, 1}, {}, 2, hit));
    Vector2 a, b;
    EXPECT_TRUE(CircleTangentsPointsGivenPoint({}, 1, {2, 0}, a, b));
    // A radius meets its tangent at a right angle, so the product of a and the line from the given
    // point to a is zero.
    EXPECT_NEAR(Dot(a, a - Vector2(2, 0)), 0, 1e-5f);
}

TEST(VectorLibraries, AnglesAndTurns) {
    // Angles are measured from up: the signed one is negative to the right, the clockwise one
    // reaches 270 at the left.
    EXPECT_FLOAT_EQ(ZoVector2FunctionLibrary::GetAngle({1, 0}), -90);
    EXPECT_FLOAT_EQ(ZoVector2FunctionLibrary::GetAngleClockwise({-1, 0}), 270);
    Quaternion q = Quaternion::Euler(10, 20, 30);
    EXPECT_NEAR(Angle(ZoQuaternionFunctionLibrary::RemoveRoll(q), Quaternion::Euler(10, 20, 0)), 0, 0.05f);
    // Half a turn per second about the vertical axis, for one second, leaves forward pointing
    // backwards.
    Vector3 forward = ZoQuaternionFunctionLibrary::Integrate({}, {0, c_Pi, 0}, 1) * Vector3::Forward();
    EXPECT_NEAR(forward.z, -1, 1e-5f);
    // Negating all four parts describes the same rotation, but this comparison is expected to tell
    // them apart.
    EXPECT_FALSE(ZoQuaternionFunctionLibrary::ApproximatelyEqual(q, {-q.x, -q.y, -q.z, -q.w}));
    Vector3 delta = ZoQuaternionFunctionLibrary::ComputeRotationDelta({}, Quaternion::AngleAxis(90, Vector3::Up()));
    EXPECT_NEAR(delta.y, c_Pi / 2, 1e-4f);
    Matrix4 big = Matrix4::Scale({2, 2, 2});
    EXPECT_NEAR(ZoMatrix4x4FunctionLibrary::GetScale(ZoMatrix4x4FunctionLibrary::LookAt(big, Vector3(3, 1, 2))).x, 2,
                1e-4f);
}

TEST(Filters, SameGapAtAnyFrameRate) {
    ZoFilteredFloat one(1, 1), two(1, 1);
    one.Step(1, 1);
    // Two half steps must end where one whole step does. Moving a fixed share of the gap per call
    // would make the result depend on the frame rate.
    two.Step(1, 0.5f);
    two.Step(1, 0.5f);
    EXPECT_NEAR(one.position(), 0.5f, 1e-6f);
    EXPECT_NEAR(two.position(), one.position(), 1e-6f);
    ZoInputRate rate{2, 8};
    // Away from zero the first rate applies: 2 * 0.1 = 0.2. Back towards zero it is the second,
    // where 0.8 would overshoot and is stopped at 0; on the way to the other sign it carries
    // through, 0.5 - 0.8 = -0.3.
    EXPECT_FLOAT_EQ(rate.InterpInputValue(0, 1, 0.1f), 0.2f);
    EXPECT_FLOAT_EQ(rate.InterpInputValue(0.5f, 0, 0.1f), 0);
    EXPECT_FLOAT_EQ(rate.InterpInputValue(0.5f, -1, 0.1f), -0.3f);
    ZoFilteredFloat2 spring(2, 1, 0);
    // Started on its target, the spring must not drift in a hundred steps.
    spring.Reset(3, 0);
    for (int i = 0; i < 100; ++i) spring.Step(3, 0.02f);
    EXPECT_FLOAT_EQ(spring.position(), 3);
}
TEST(Controllers, ArriveAtRest) {
    ZoAcceleratedFloat value;
    float t0;
    EXPECT_FLOAT_EQ(value.TimeToReach(1, t0), 2);
    EXPECT_FLOAT_EQ(t0, 1);
    // Half a second at acceleration 1 covers 0.5 * 0.25 = 0.125 and gives speed 0.5.
    EXPECT_FLOAT_EQ(value.ToVal(1, 0.5f), 0.125f);
    EXPECT_FLOAT_EQ(value.Speed, 0.5f);
    // Two more seconds, though only 1.5 are left: the surplus steps check that the value stays put
    // after arriving.
    for (int i = 0; i < 20; ++i) value.ToVal(1, 0.1f);
    EXPECT_NEAR(value.Value, 1, 1e-4f);
    EXPECT_NEAR(value.Speed, 0, 1e-3f);
    ZoInertialFloat spring(1);
    spring.SetParameters(100, 10);
    float c = std::sqrt(75.f);
    // The textbook solution for a start at offset 1 and speed 0: the decay rate is 10 / 2 = 5 and
    // the frequency is the root of 100 - 25.
    EXPECT_NEAR(spring.ToVal(0, 0.01f), std::exp(-0.05f) * (std::cos(c * 0.01f) + 5 / c * std::sin(c * 0.01f)), 1e-5f);
    ZoPID pid;
    pid.SetParams(1, 0, 0);
    pid.SetBounds(-1, 1);
    // The proportional term alone would give 5; the bound cuts it to 1.
    EXPECT_EQ(pid.Calculate(5, 0, 0.1f), 1);
}

TEST(Curves, AreasExtremesAndFiles) {
    using namespace ZoCurveFunctionLibrary;
    Curve hill({{0, 0}, {1, 1}, {2, 0}});
    // The area of a triangle with base 2 and height 1.
    EXPECT_FLOAT_EQ(IntegralAsSegment(hill, 0, 2), 1);
    EXPECT_FLOAT_EQ(GetValue(hill, 99), 0);
    EXPECT_EQ(GetKeyframe(hill, -1), Key());
    EXPECT_EQ(GetMinAndMaxValueOnKeyframe(hill).maxTime, 1);
    // The inner keys lie on the line between the ends, so only the ends remain.
    EXPECT_EQ(SimplifyCurve(Curve({{0, 0}, {1, 1}, {2, 2}, {3, 3}}), 0.01f).keys().size(), 2u);
    std::string path = Files::Join(Files::cache(), "curve_test.csv"), text;
    DumpDetailedCSV(hill, path, {}, {1, 1}, 0.5f);
    ASSERT_TRUE(Files::Read(path, text));
    EXPECT_EQ(text, "X,Y\n0,0\n0.5,0.5\n1,1\n1.5,0.5\n2,0\n");
    // From 0 to 2 in steps of 0.5 makes five rows, and each comes back as a key.
    EXPECT_EQ(LoadCurveFromCSV(path)->keys().size(), 5u);
    Files::Delete(path);
}

TEST(Strings, CuttingAndLists) {
    using namespace ZoStringFunctionLibrary;
    // Cuts from the first opening mark to the last closing one, so inner marks survive.
    EXPECT_EQ(Between("a[b]c[d]e", "[", "]"), "b]c[d");
    EXPECT_EQ(Between("]x[", "[", "]"), "");
    EXPECT_EQ(After("abc.", "."), "");
    EXPECT_EQ(TrimStart("ababc", "ab"), "c");
    EXPECT_EQ(Padding(7, 3), "007");
    EXPECT_EQ(WriteList(std::vector<int32_t>{1, 2, 3}, ','), ",1,2,3,");
    EXPECT_EQ(ReadVector3AsList("1.5;2", ';'), Vector3(1.5f, 2, 0));
    std::vector<int32_t> list;
    // The failure comes at the second entry; what was read before it stays in the list.
    EXPECT_THROW(ReadList("1,x,2", ',', list), FormatError);
    EXPECT_EQ(list, std::vector<int32_t>{1});
    // The limit of 5 includes the three dots, which leaves two letters.
    EXPECT_EQ(QStringFunctionLibrary::TruncateWithThreeDots("abcdefgh", 5), "ab...");
    // The only argument has index 0, so {1} has nothing to stand for and stays as text.
    EXPECT_EQ(QStringFunctionLibrary::Format("{1}", 3), "{1}");
    std::string id = QStringFunctionLibrary::GenerateGUID("xxx-xx", "x+");
    EXPECT_EQ(id.size(), 6u);
    EXPECT_EQ(id[3], '-');
    EXPECT_NE(id, QStringFunctionLibrary::GenerateGUID("xxx-xx", "x+"));
}
TEST(Strings, ColorsAndTimes) {
    EXPECT_EQ(ZoColorFunctionLibrary::HexToColor("#ff8000"), Color(1, 128 / 255.f, 0));
    EXPECT_EQ(ZoColorFunctionLibrary::HexToColor("FF8"), Color(1, 0, 0));
    EXPECT_THROW(ZoColorFunctionLibrary::HexToColor("zz0000"), FormatError);
    // 0.5 * 255 is 127.5, which is cut to 7F, and the alpha is not written.
    EXPECT_EQ(ZoColorFunctionLibrary::ColorToHex({1, 0.5f, 0, 0.2f}, true), "#FF7F00");
    LogCapture log;
    EXPECT_EQ(QColorFunctionLibrary::FromColor("F00"), Color(0, 0, 0));
    EXPECT_TRUE(log.Contains("Can not convert hex color: F00, return black"));
    using namespace ZoDateTimeFunctionLibrary;
    // The first text adds up as 604800 + 172800 + 10800 + 240 + 5. Parts must be separated by
    // spaces, units are lower case, and a sign or a missing number makes the result 0.
    for (auto [text, seconds] : {std::pair{"1w 2d 3h 4m 5s", 788645},
                                 {"1d  1h", 90000},
                                 {"2h30m", 0},
                                 {"1H", 0},
                                 {"-1d", 0},
                                 {"s", 0},
                                 {"1,000s", 1000}})
        EXPECT_EQ(BuildSecondsTimeSpan(text), seconds) << text;
    EXPECT_EQ(GetLongMillisecondsSince1970(DateTime(DateTime::c_EpochTicks + 15000)), 2);
    EXPECT_TRUE(BuildFromTimestampUtc(int64_t(-1)).IsMin());
    EXPECT_EQ(ZoTimeFunctionLibrary::TimeToString(65.f), "1:05");
    EXPECT_EQ(ZoTimeFunctionLibrary::TimeToString(-5.0, true, true), "00:0-5");
    EXPECT_EQ(ZoTimeFunctionLibrary::GetFileNameTimestamp(DateTime(2024, 3, 7, 9, 5, 2)), "2024_03_07_09_05_02");
}

TEST(Collections, BoxedParametersAndOrder) {
    std::vector<Boxed> parameters{7, Boxed()};
    // Before the start, an empty box and past the end: all three fall back to the default.
    for (int index : std::vector{-1, 1, 2})
        EXPECT_EQ(ZoArrayFunctionLibrary::GetAtWithDefault(parameters, index, 5), 5);
    // The box holds an int, which is not read as a float: here the default steps in, while GetAt
    // throws.
    EXPECT_EQ(ZoArrayFunctionLibrary::GetAtWithDefault(parameters, 0, 2.f, true), 2.f);
    EXPECT_THROW(ZoArrayFunctionLibrary::GetAt<float>(parameters, 0), CastError);
    std::vector<std::pair<int, char>> records{{2, 'a'}, {1, 'b'}, {2, 'c'}, {1, 'd'}};
    ZoCollectionsUtils::InsertionSort(records, [](auto& a, auto& b) { return a.first - b.first; });
    // Equal keys keep their order, so the letters must come out as b, d, a, c.
    EXPECT_EQ(records[1].second, 'd');
    EXPECT_EQ(records[2].second, 'a');
    std::vector<int> a{1, 2, 3, 4, 5}, b = a;
    ZoCollectionFunctionLibrary::Shuffle(a, 5);
    ZoCollectionFunctionLibrary::Shuffle(b, 5);
    // The same seed has to give the same order.
    EXPECT_EQ(a, b);
    DataDictionary<std::string> data;
    ZoDictionaryFunctionLibrary::GetOrAddObjArray<int>(&data, std::string("k"), 3);
    // The array exists by now, so the size of 5 is ignored.
    EXPECT_EQ(ZoDictionaryFunctionLibrary::GetOrAddObjArray<int>(&data, std::string("k"), 5)->size(), 3u);

    ZoDictionaryList<int, std::string> list;
    for (int key : {5, 3, 9}) list.Add(key, "x");
    list.Remove(3);
    list.Add(3, "y");
    // A key that is removed and added again goes to the end instead of its old place.
    EXPECT_EQ(list.keys(), (std::vector<int>{5, 9, 3}));
    EXPECT_FALSE(list.Add(9, "z"));
    EXPECT_EQ(list.GetItem(3), "");
}

TEST(ValueLibrary, NearestDefinitionWins) {
    ValueLibraryFloat base, top;
    base.m_Values.Set("a", 1);
    base.m_Values.Set("b", 2);
    top.m_Values.Set("a", 3);
    top.m_BaseLibrary = &base;
    base.m_BaseLibrary = &top; // authored by mistake
    EXPECT_EQ(top.GetValue("a"), 3);
    EXPECT_EQ(top.GetValue("b"), 2);
    // Neither library has "c", and the two point at each other, so the search must notice the loop
    // to end at all.
    EXPECT_EQ(top.GetValue("c", 7), 7);
    EXPECT_EQ(QConvert::ToInt32(2.5), 2);
    EXPECT_THROW(QConvert::ToInt32(NAN), OverflowError);
}

TEST(DictionaryReader, LinesOfTexts) {
    auto texts = QDictionaryByteReader("A=1\r\n\nB =  two \n// C=3\n=x\nE=a\\nb=c\nF==y\nD").ReadDictionary();
    // The blank line and the comment line don't count; A, B, x, E, F and D do.
    EXPECT_EQ(texts.size(), 6u);
    EXPECT_EQ(texts["F"], "y");
    EXPECT_EQ(texts["B"], "two");
    // The text holds a backslash and an n, which become a line break, and a later equals sign
    // belongs to the value.
    EXPECT_EQ(texts["E"], "a\nb=c");
    EXPECT_EQ(texts["D"], "");
    EXPECT_TRUE(texts.count("x"));
}

TEST(Timers, EndOnce) {
    int ended = 0;
    SimpleTimer timer;
    timer.SetData(2, [&](SimpleTimer&) { ++ended; }).Start();
    // The second update passes the end at 2; the third must neither call back again nor move the
    // time.
    for (int i = 0; i < 3; ++i) timer.Update(1.5f);
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(timer.time(), 2);
    std::vector<bool> states;
    Lock lock;
    lock.onStateChangedEvent().Subscribe([&](bool b) { states.push_back(b); });
    // Only the addresses serve, as the names of two lock holders.
    int a, b;
    lock.ToggleLock(&a, true);
    lock.ToggleLock(&b, true);
    lock.ToggleLock(&b, true);
    lock.Unlock(&a);
    lock.Unlock(&b);
    // Locking twice with b counts once, and the event fires only on the first lock and the last
    // release.
    EXPECT_EQ(states, (std::vector<bool>{true, false}));
}

TEST(SceneHelpers, TagsAndHierarchies) {
    TestWorld world;
    SceneObject *a = SceneObject::Make("A"), *b = SceneObject::Make("B", a), *c = SceneObject::Make("C", b);
    EXPECT_EQ(ZoTransformFunctionLibrary::GetHierarchyPath(&c->transform()), "A/B/C");
    EXPECT_EQ(ZoGameObjectFunctionLibrary::GetComponentCount(c, false), 0);
    c->SetLayer(31);
    EXPECT_FALSE(ZoGameObjectFunctionLibrary::CheckLayerMask(c, ~0u));
    b->hideFlags = HideInHierarchy;
    // Hiding b drops b alone; its child c is still listed.
    EXPECT_EQ(ZoSceneFunctionLibrary::BuildGameObjectList(true, false), (std::vector<SceneObject*>{a, c}));
    auto* tags = c->AddComponent<ZoTagComponent>();
    tags->AddTag("loading");
    tags->AddTag("loading");
    EXPECT_EQ(ZoTagSystem::GetGameObjectWithTagMain("loading"), c);
    EXPECT_TRUE(tags->RemoveTag("loading"));
    // Tags are counted: two adds need two removals.
    EXPECT_TRUE(tags->HasTag("loading"));
    c->SetActive(false);
    EXPECT_EQ(ZoTagSystem::GetGameObjectWithTagMain("loading"), nullptr);
    ZoComponentRef<ZoTagComponent> ref;
    EXPECT_TRUE(ref.Ensure(c));
    // The reference still holds the component of c, which must not pass for one of a.
    EXPECT_FALSE(ref.Ensure(a));
}

TEST(Spline, FindsPlacesBothWays) {
    auto spline = ZoSpline::BuildSplineFromFile("0,0,0\r\n0,0,50,7\nbad\n1,2\n0,0,100\n100,0,100\n", {});
    // The line "bad" and the one with two numbers are skipped, while a fourth number is tolerated.
    EXPECT_EQ(spline.pointCount(), 4);
    EXPECT_FLOAT_EQ(spline.length(), 200);
    Vector3 position, tangent;
    // A deliberately late starting index: the search has to walk back to segment 0.
    int index = 3;
    EXPECT_TRUE(spline.GetPositionAtMeter(25, index, index, position, tangent));
    EXPECT_EQ(index, 0);
    EXPECT_FLOAT_EQ(position.z, 25);
    float meter;
    EXPECT_FLOAT_EQ(spline.GetNearestPointTo({60, 5, 110}, meter).x, 60);
    // 100 along the first leg plus 60 along the second.
    EXPECT_FLOAT_EQ(meter, 160);
    LogCapture log;
    EXPECT_EQ(ZoSpline::BuildSplineFromFile("0,0,0\n0,0,5\n0,0,9", {.bSimplify = true}).pointCount(), 2);
    EXPECT_TRUE(log.Contains("1 points have been removed."));
}

TEST(CubicBezier, IsAskedByPartByLengthAndByPlace) {
    using namespace CubicBezierFunctionLibrary;
    // A loose tolerance, since a cubic curve can only approximate a circle.
    auto near = [](const Vector3& a, const Vector3& b) { return (a - b).magnitude() < 0.02f; };
    CubicBezier way;
    ASSERT_TRUE(TryBuildFromXZCircleArc(10 * MathHelper::HalfPi, MathHelper::HalfPi, way)); // to the left
    // Parameter 2 is past the end and gives the end point: radius 10, a quarter turn to the left.
    EXPECT_TRUE(near(way.GetValue(2), {-10, 0, 10})) << way.GetValue(2).x;
    EXPECT_NEAR(way.length(), 10 * MathHelper::HalfPi, 0.02f);
    const float root = std::sqrt(50.f);
    // Half the length is 45 degrees, and 10 * cos 45 is the root of 50.
    EXPECT_TRUE(near(way.GetValue(way.GetPartAtLength(way.length() / 2)), {root - 10, 0, root}));
    EXPECT_TRUE(near(way.GetSide(0), Vector3::Right()));
    // The point is moved straight outwards from the circle's centre and raised, so the nearest
    // part is still the middle.
    EXPECT_NEAR(way.GetNearestPoint({root - 10 + 3, 5, root + 3}, 4, 10), 0.5f, 0.01f);
    EXPECT_EQ(way.GetNearestPoint(way.p0(), 4, 10), 0) << "it lies on it";
    EXPECT_FALSE(TryBuildFromXZCircleArc(0, 1, way));
    // A failed build must leave an empty curve, not the previous one.
    EXPECT_EQ(way.length(), 0);
    ASSERT_TRUE(TryBuildFromXZCircleArc(10, 0, way));
    EXPECT_TRUE(near(way.GetValue(0.5f), {0, 0, 5}));
}

} // namespace
} // namespace framework
