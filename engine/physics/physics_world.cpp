/*
 * Runs the scene's bodies and colliders on Bullet, which finds and solves the contacts, while free
 * motion is worked out on each body's own state. Adding and removing mark things stale, and
 * SyncTransforms later carries stale and moved ones over. In Advance, Bullet calls
 * predictUnconstraintMotion before solving and integrateTransforms after it; then the transforms
 * get the result and ReportContacts tells components what began, goes on or ended. Between steps
 * Show puts blended poses into the transforms, and Hide must take them out before the next step.
 */
#include "engine/physics/physics_world.h"

#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/text/log.h"

#include <algorithm>

namespace engine {

namespace {
// Made once and kept for the whole run, so a world built anew after a reset does not pay for it
// again.
btDefaultCollisionConfiguration& Configuration() {
    static auto* configuration = [] {
        btDefaultCollisionConstructionInfo
            room; // beyond it each contact is allocated; the library's own takes 10 ms to make
        room.m_defaultMaxPersistentManifoldPoolSize = room.m_defaultMaxCollisionAlgorithmPoolSize = 1024;
        return new btDefaultCollisionConfiguration(room);
    }();
    return *configuration;
}
// Null until the first Get and again after a reset, so the loop's callbacks test it each time.
PhysicsWorld* s_World = nullptr;
} // namespace

// Makes the world on first use. The callbacks are subscribed once per process, not once per world,
// and go through s_World instead of a captured pointer; so they serve a world made after a reset
// too, and no tick is stepped twice.
PhysicsWorld& PhysicsWorld::Get() {
    if (!s_World) {
        s_World = new PhysicsWorld;
        static bool s_bOnce = false;
        if (!std::exchange(s_bOnce, true)) {
            Loop::On(FrameSlot::FixedTick).Subscribe([] {
                if (s_World && s_World->bAutomatic) s_World->Advance(Clock::fixedDeltaTime);
            });
            Loop::On(FrameSlot::Entities).Subscribe([] {
                if (s_World) s_World->Show();
            });
            Loop::AtReset([] {
                // The pointer is cleared before the destructor runs. Gravity is static and would
                // outlive the world, so it is set back by hand.
                delete std::exchange(s_World, nullptr);
                Physics::gravity = {0, -9.81f, 0};
            });
        }
    }
    return *s_World;
}

PhysicsWorld::PhysicsWorld()
    : btDiscreteDynamicsWorld(new btCollisionDispatcher(&Configuration()), new btDbvtBroadphase,
                              new btSequentialImpulseConstraintSolver, &Configuration()) {
    // One row of bits per layer; at first every layer meets every other.
    layers.fill(~0u);
    setGravity({0, 0, 0}); // ours, with the other forces
    getPairCache()->setOverlapFilterCallback(this);
    getDispatchInfo().m_useContinuous = false;
    // Bullet then refreshes only the boxes of active objects in a step. A static one that was
    // moved needs the updateSingleAabb in SyncTransforms.
    setForceUpdateAllAabbs(false);
}

// The base does not own the parts handed to its constructor, so they are deleted here. Everything
// is taken out first, while dispatcher and broadphase still live, because removing an object
// clears its pairs through both.
PhysicsWorld::~PhysicsWorld() {
    // Copies of the lists, since Remove erases from the originals.
    for (Body* body : std::vector(m_Bodies)) Remove(*body);
    for (Collider* collider : std::vector(m_Loose)) Remove(*collider);
    btDispatcher* dispatcher = getDispatcher();
    btBroadphaseInterface* broadphase = getBroadphase();
    btConstraintSolver* solver = getConstraintSolver();
    m_broadphasePairCache = nullptr; // the base has nothing left to clean there
    delete solver;
    delete broadphase;
    delete dispatcher;
}

// Bullet asks this for a pair whose boxes overlap. The user index holds the layer and is used as a
// shift, so it must stay within 0 to 31. Only the first one's row is read, and either may come
// first, so the table has to hold an ignored pair in both rows.
bool PhysicsWorld::needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const {
    auto* first = static_cast<btCollisionObject*>(a->m_clientObject);
    auto* second = static_cast<btCollisionObject*>(b->m_clientObject);
    // The order matters: the user pointer of a rigid body is a Body, and only that of other
    // objects is a Collider. A trigger carried by a body counts as moving too.
    auto moves = [](btCollisionObject* o) {
        return btRigidBody::upcast(o) || static_cast<Collider*>(o->getUserPointer())->body();
    };
    if (!moves(first) && !moves(second)) return false; // a sea and the land in it would be compared for ever
    return layers[size_t(first->getUserIndex())] & 1u << second->getUserIndex();
}

// --- bodies and shapes come and go ---

void PhysicsWorld::Add(Body& i_Body) {
    // The proxy outlives Remove, so a body enabled again finds its solver body and its list of
    // colliders as they were.
    if (!i_Body.m_Proxy) {
        i_Body.m_Proxy = std::make_unique<Body::Proxy>();
        // The inertia here only fills the place; Refresh gives the real one when the body is put
        // together.
        btRigidBody::btRigidBodyConstructionInfo info(i_Body.mass(), nullptr, &i_Body.m_Proxy->shape, {1, 1, 1});
        i_Body.m_Proxy->body = std::make_unique<btRigidBody>(info);
        btRigidBody& solver = *i_Body.m_Proxy->body;
        solver.setUserPointer(&i_Body);
        solver.setFlags(0); // no gyroscopic term
        // Bodies do not fall asleep, so one at rest drops when the ground under it is taken away.
        solver.setActivationState(DISABLE_DEACTIVATION);
        solver.setFriction(0.6f);
    }
    i_Body.TakeTransform();
    // The last pose starts as the present one, or the first blend in Show would come from an old
    // place.
    i_Body.m_LastPosition = i_Body.transform().position();
    i_Body.m_LastRotation = i_Body.transform().rotation();
    m_Bodies.push_back(&i_Body);
    const auto& joined = i_Body.m_Proxy->colliders;
    for (Collider* collider : i_Body.GetComponentsInChildren<Collider>()) { // those enabled before their body
        if (!collider->m_Proxy) continue;
        // Such a collider got its shape from Add but neither an object nor a place in the list,
        // because its body was not there yet. A trigger has its own object and does not wait.
        bool bWaits = collider->body() == &i_Body && !collider->m_Proxy->object &&
                      std::find(joined.begin(), joined.end(), collider) == joined.end();
        if (!collider->body() || bWaits) collider->Rebuild();
    }
    // Both flags are needed: s_bStale gets SyncTransforms past its early return, and the proxy's
    // own says which body to put together.
    i_Body.m_Proxy->bStale = s_bStale = true;
}

void PhysicsWorld::Remove(Body& i_Body) {
    if (!i_Body.m_Proxy) return;
    std::erase(m_Bodies, &i_Body);
    // A body without colliders, or with detection off, was not in Bullet's world and needs no
    // removal there.
    if (std::exchange(i_Body.m_Proxy->bInWorld, false)) removeRigidBody(i_Body.m_Proxy->body.get());
}

// A solid collider with a body becomes part of that body's compound shape. One without a body, and
// every trigger, gets a collision object of its own in m_Loose. If the body is not enabled yet,
// only the shape is made, and Add for the body picks it up later.
void PhysicsWorld::Add(Collider& i_Collider) {
    i_Collider.m_Proxy = std::make_unique<Collider::Proxy>();
    auto& proxy = *i_Collider.m_Proxy;
    // The scale goes into the shape here, so a later change of scale shows only in a shape made
    // anew.
    proxy.shape.reset(i_Collider.MakeShape(i_Collider.transform().scale()));
    // ColliderOf finds its way back from a contact through this pointer, for children of a
    // compound too.
    proxy.shape->setUserPointer(&i_Collider);
    Body* body = i_Collider.body();
    if (body && !i_Collider.bTrigger) {
        if (!body->m_Proxy) return; // joins when its body is enabled
        body->m_Proxy->colliders.push_back(&i_Collider);
        body->m_Proxy->bStale = s_bStale = true;
        return;
    }
    proxy.object = std::make_unique<btCollisionObject>();
    proxy.object->setCollisionShape(proxy.shape.get());
    proxy.object->setUserPointer(&i_Collider);
    proxy.object->setUserIndex(i_Collider.object().layer());
    proxy.object->setFriction(0.6f);
    // A trigger yields contacts but no push. Being kinematic and kept awake, it stays active, so
    // Bullet goes on refreshing its box and testing its pairs.
    if (i_Collider.bTrigger) {
        proxy.object->setCollisionFlags(btCollisionObject::CF_KINEMATIC_OBJECT |
                                        btCollisionObject::CF_NO_CONTACT_RESPONSE);
        proxy.object->setActivationState(DISABLE_DEACTIVATION);
    }
    // Must come before the object is added, since Bullet takes its first box from the transform it
    // has then.
    PlaceCollider(i_Collider);
    addCollisionObject(proxy.object.get());
    m_Loose.push_back(&i_Collider);
    s_bStale = true;
}

void PhysicsWorld::Remove(Collider& i_Collider) {
    if (!i_Collider.m_Proxy) return;
    if (i_Collider.m_Proxy->object) {
        removeCollisionObject(i_Collider.m_Proxy->object.get());
        std::erase(m_Loose, &i_Collider);
    } else if (Body* body = i_Collider.body(); body && body->m_Proxy) {
        auto& proxy = *body->m_Proxy;
        std::erase(proxy.colliders, &i_Collider);
        // The compound holds a bare pointer to the child shape, so the child has to go before the
        // proxy that owns it is freed below. If it was not yet put in, this does nothing.
        proxy.shape.removeChildShape(i_Collider.m_Proxy->shape.get());
        proxy.bStale = s_bStale = true;
    }
    i_Collider.m_Proxy = nullptr;
}

void PhysicsWorld::PlaceCollider(Collider& i_Collider) {
    const Transform& place = i_Collider.transform();
    // Remembers which version of the transform was used, so that SyncTransforms can pass over
    // colliders that have not moved.
    i_Collider.m_Proxy->seen = place.version();
    i_Collider.m_Proxy->object->setWorldTransform(
        btTransform(ToBt(place.rotation()), ToBt(place.TransformPoint(i_Collider.center))));
}

// The solver's frame lies in the centre of mass, along the principal axes.
void PhysicsWorld::PutTogether(Body& i_Body) {
    auto& proxy = *i_Body.m_Proxy;
    proxy.bStale = false;
    // Taken out while shape, mass and layer change, and added again at the end with the new ones.
    if (std::exchange(proxy.bInWorld, false)) removeRigidBody(proxy.body.get());
    while (proxy.shape.getNumChildShapes() > 0)
        proxy.shape.removeChildShapeByIndex(proxy.shape.getNumChildShapes() - 1);
    const Transform& own = i_Body.transform();
    // Colliders join in whatever order they are enabled. Sorting by number makes the child order,
    // and the layer chosen below, independent of that.
    std::sort(proxy.colliders.begin(), proxy.colliders.end(),
              [](Collider* a, Collider* b) { return a->number() < b->number(); });
    Quaternion back = i_Body.m_State.inertiaRotation.inverse();
    for (Collider* collider : proxy.colliders) {
        const Transform& place = collider->transform();
        Quaternion turn = own.rotation().inverse();
        // From the world into the body's own axes, then measured from the centre of mass. Without
        // any turn, a collider 2 to the right of a body whose centre of mass is 0.5 to the right
        // lands at 1.5. Then back turns it into the principal axes.
        Vector3 point = turn * (place.TransformPoint(collider->center) - own.position()) - i_Body.m_CenterOfMass;
        proxy.shape.addChildShape(btTransform(ToBt((back * turn * place.rotation()).normalized()), ToBt(back * point)),
                                  collider->m_Proxy->shape.get());
    }
    // An inertia set by the caller is kept. Otherwise it comes from the compound, whose axes are
    // already the solver's, and Bullet reckons it from the bounding box of the whole.
    if (!i_Body.m_bOwnInertia && !proxy.colliders.empty()) {
        btVector3 inertia;
        proxy.shape.calculateLocalInertia(i_Body.mass(), inertia);
        i_Body.m_State.inertia = FromBt(inertia);
    }
    Refresh(i_Body);
    // Such a body stays out of Bullet's world but still moves, because the two motion steps go
    // over m_Bodies and not over Bullet's list.
    if (!i_Body.m_bDetectCollisions || proxy.colliders.empty()) return;
    // A body has one layer for all its colliders, that of the one with the lowest number.
    proxy.body->setUserIndex(proxy.colliders[0]->object().layer());
    addRigidBody(proxy.body.get());
    proxy.bInWorld = true;
}

// Carries mass, inertia and the kinematic state to the solver body. PutTogether calls it before
// adding the body, since Bullet sorts it into its lists by these flags.
void PhysicsWorld::Refresh(Body& i_Body) {
    btRigidBody& solver = *i_Body.m_Proxy->body;
    int flags = solver.getCollisionFlags() & ~btCollisionObject::CF_KINEMATIC_OBJECT;
    solver.setCollisionFlags(i_Body.m_bKinematic ? flags | btCollisionObject::CF_KINEMATIC_OBJECT : flags);
    solver.setMassProps(i_Body.m_bKinematic ? 0 : i_Body.mass(), ToBt(i_Body.m_State.inertia));
    // Mass 0 makes Bullet mark the body as static. Writing back the flags read before takes that
    // mark away, so it is kinematic only.
    if (i_Body.m_bKinematic) solver.setCollisionFlags(flags | btCollisionObject::CF_KINEMATIC_OBJECT);
    solver.updateInertiaTensor();
}

void PhysicsWorld::SyncTransforms() {
    if (m_SeenMoves == Transform::s_Moves && !s_bStale) return; // queries come by the hundred between two moves
    m_SeenMoves = Transform::s_Moves;
    s_bStale = false;
    for (Body* body : m_Bodies) {
        auto& proxy = *body->m_Proxy;
        // Comes before the pose is built, as the pose has to match the frame the shapes were just
        // laid out in.
        if (proxy.bStale) PutTogether(*body);
        uint32_t seen = body->m_Seen;
        body->TakeTransform();
        btTransform pose(ToBt(body->m_State.rotation * body->m_State.inertiaRotation), ToBt(body->m_State.position));
        // The pose is compared as well as the version, because it can change without a move of the
        // transform, as when the inertia's rotation is set.
        if (seen == body->m_Seen && pose == proxy.givenPose) continue;
        proxy.givenPose = pose;
        proxy.body->setWorldTransform(pose);
        proxy.body->setInterpolationWorldTransform(pose);
        // A query may come before the next step, so the box in the broadphase is brought up to
        // date at once.
        if (proxy.bInWorld) updateSingleAabb(proxy.body.get());
    }
    for (Collider* collider : m_Loose)
        if (collider->m_Proxy->seen != collider->transform().version()) {
            PlaceCollider(*collider);
            updateSingleAabb(collider->m_Proxy->object.get());
        }
}

// --- one step ---

void PhysicsWorld::predictUnconstraintMotion(btScalar i_DeltaTime) {
    // Stands in for Bullet's own velocity step. What the solver is given is remembered, so that
    // integrateTransforms can tell whether it changed anything. Kinematic bodies are left out and
    // follow their transforms.
    for (Body* body : m_Bodies) {
        if (body->m_bKinematic) continue;
        auto& proxy = *body->m_Proxy;
        // Given as a force, mass times gravity, so that it is summed with the others; mass 2 gets
        // -19.62 and still gains -9.81 per second.
        if (body->bUseGravity) body->m_State.force += Physics::gravity * body->mass();
        EvolveVelocity(body->m_State, i_DeltaTime);
        proxy.givenVelocity = ToBt(body->m_State.velocity);
        proxy.givenAngular = ToBt(body->m_State.angularVelocity);
        proxy.body->setLinearVelocity(proxy.givenVelocity);
        proxy.body->setAngularVelocity(proxy.givenAngular);
        // The world-space inertia depends on how the body is turned, which may have changed since
        // the last step.
        proxy.body->updateInertiaTensor();
        btTransform ahead;
        proxy.body->predictIntegratedTransform(i_DeltaTime, ahead);
        proxy.body->setInterpolationWorldTransform(ahead);
    }
}

// Takes the solved velocities over into the body's state and moves the pose with them. Since the
// contacts are solved first, a body stopped by the floor is not carried into it.
void PhysicsWorld::integrateTransforms(btScalar i_DeltaTime) {
    for (Body* body : m_Bodies) {
        if (body->m_bKinematic) continue;
        auto& proxy = *body->m_Proxy;
        BodyState& state = body->m_State;
        // What the solver did not touch keeps our own bits.
        if (proxy.body->getLinearVelocity() != proxy.givenVelocity)
            state.velocity = FromBt(proxy.body->getLinearVelocity());
        if (proxy.body->getAngularVelocity() != proxy.givenAngular)
            state.angularVelocity = FromBt(proxy.body->getAngularVelocity());
        // The solver may also shift a pose to part shapes that overlap. Its rotation includes the
        // one to the principal axes, so the inverse is multiplied on the right to get the body's
        // own back.
        if (const btTransform& pushed = proxy.body->getWorldTransform(); !(pushed == proxy.givenPose)) {
            state.position = FromBt(pushed.getOrigin());
            state.rotation = (FromBt(pushed.getRotation()) * state.inertiaRotation.inverse()).normalized();
        }
        EvolvePose(state, i_DeltaTime);
        // Forces last for one step; without this they would pile up from tick to tick.
        state.force = state.torque = {};
        // Remembered so that neither the next sync nor the next comparison takes our own motion
        // for a push.
        proxy.givenPose = btTransform(ToBt(state.rotation * state.inertiaRotation), ToBt(state.position));
        proxy.body->setWorldTransform(proxy.givenPose);
    }
}

// The order counts: blended poses go out first, moves made by the game come in next, and only then
// is the last pose noted for Show. With a time of 0 nothing moves, but transforms are synced and
// contacts told again.
void PhysicsWorld::Advance(float i_DeltaTime) {
    Hide();
    SyncTransforms();
    for (Body* body : m_Bodies) {
        body->m_LastPosition = body->transform().position();
        body->m_LastRotation = body->transform().rotation();
    }
    // With 0 substeps Bullet takes the given time as one step instead of cutting it into fixed
    // ones.
    if (i_DeltaTime > 0) stepSimulation(i_DeltaTime, 0);
    for (Body* body : m_Bodies)
        if (!body->m_bKinematic) body->GiveTransform();
    // Last, so that hooks see the finished poses and may remove bodies while no loop runs over
    // m_Bodies.
    ReportContacts();
}

// Blends from the pose before the last step to the newest: from x 2 to x 3 at 0.25 the transform
// shows 2.25. At 1 it already holds the newest, and m_bShown keeps a blend from being made twice
// before Hide.
void PhysicsWorld::Show() {
    if (interpolation >= 1 || m_bShown) return;
    m_bShown = true;
    for (Body* body : m_Bodies) {
        // A transform the game has moved since is left alone, or its move would be lost.
        if (!body->bInterpolate || body->m_Seen != body->transform().version()) continue;
        Vector3 position = body->position();
        body->transform().SetPose(LerpUnclamped(body->m_LastPosition, position, interpolation),
                                  Slerp(body->m_LastRotation, body->m_State.rotation, interpolation));
        body->m_Seen = body->transform().version(); // not a move: the state stays
    }
}
void PhysicsWorld::Hide() {
    if (!std::exchange(m_bShown, false)) return;
    // Only a transform that still has the version Show left is given the true pose back; a move
    // made meanwhile wins.
    for (Body* body : m_Bodies)
        if (body->bInterpolate && body->m_Seen == body->transform().version()) body->GiveTransform();
}

// --- contacts ---

namespace {
// Naming a protected hook through this derived class is allowed and gives a pointer to the member
// of Component, so it works on any component and still calls its override. Phase 0 is enter, 1
// stay and 2 exit.
struct ContactHooks : Component { // reaches the protected hooks; tables of them go wrong in g++ 12's sanitizer build
    static void Solid(Component& c, int i_Phase, const Contact& i_Contact) {
        if (i_Phase == 0)
            (c.*&ContactHooks::OnCollisionEnter)(i_Contact);
        else if (i_Phase == 1)
            (c.*&ContactHooks::OnCollisionStay)(i_Contact);
        else
            (c.*&ContactHooks::OnCollisionExit)(i_Contact);
    }
    static void Trigger(Component& c, int i_Phase, Collider& i_Other) {
        if (i_Phase == 0)
            (c.*&ContactHooks::OnTriggerEnter)(i_Other);
        else if (i_Phase == 1)
            (c.*&ContactHooks::OnTriggerStay)(i_Other);
        else
            (c.*&ContactHooks::OnTriggerExit)(i_Other);
    }
};
} // namespace

Collider* PhysicsWorld::ColliderOf(const btCollisionObject* i_Object, int i_Child) {
    const btCollisionShape* shape = i_Object->getCollisionShape();
    if (shape->getShapeType() == COMPOUND_SHAPE_PROXYTYPE) {
        auto* compound = static_cast<const btCompoundShape*>(shape);
        if (compound->getNumChildShapes() == 0) return nullptr;
        // Where the index names no child, the first one stands for the whole body.
        if (i_Child < 0 || i_Child >= compound->getNumChildShapes()) i_Child = 0;
        shape = compound->getChildShape(i_Child);
    }
    return static_cast<Collider*>(shape->getUserPointer());
}

// Tells both sides of a touch, each as the own one. The relative velocity is the other's minus its
// own: a box falling at -5 onto a fixed floor hears +5, and the floor hears -5.
void PhysicsWorld::Tell(const Touch& i_Touch, int i_Phase) {
    std::vector<Contact::Point>& turned = m_Turned;
    for (int side = 0; side < 2; ++side) {
        Collider *own = (side ? i_Touch.b : i_Touch.a).get(), *other = (side ? i_Touch.a : i_Touch.b).get();
        if (!own || !other) continue; // the one that is gone hears nothing, and nobody can be told about it
        Contact contact{own, other, other->body(), {}, {m_Points.data() + i_Touch.first, size_t(i_Touch.count)}};
        if (own->body()) contact.relativeVelocity -= own->body()->velocity();
        if (other->body()) contact.relativeVelocity += other->body()->velocity();
        // The stored normals point to a, so b gets a turned copy.
        if (side) {
            turned.assign(contact.points.begin(), contact.points.end());
            for (auto& point : turned) point.normal = -point.normal;
            contact.points = turned;
        }
        // A hook may destroy the other collider or some of the listeners. These references let the
        // loop notice it, and the copied list stays whole when components come or go.
        Ref<Collider> otherRef = other;
        std::vector<Ref<Component>>& listeners = m_Listeners;
        listeners.clear();
        for (Component* c : own->object().components()) listeners.push_back(c);
        // A collider on a child object is heard by the body's object too; the test keeps a shared
        // object from hearing twice.
        if (own->body() && &own->body()->object() != &own->object())
            for (Component* c : own->body()->object().components()) listeners.push_back(c);
        for (const auto& listener : listeners)
            if (listener && otherRef) try {
                    if (i_Touch.bTrigger)
                        ContactHooks::Trigger(*listener, i_Phase, *other);
                    else
                        ContactHooks::Solid(*listener, i_Phase, contact);
                } catch (const std::exception& error) {
                    Log::Exception(error, "contact");
                }
    }
}

// Gathers this step's touches from Bullet's contacts and compares them with the last step's. A
// pair in both lists stays, one only in the new list enters, and one only in the old list exits.
void PhysicsWorld::ReportContacts() {
    std::swap(m_Touches, m_LastTouches);
    m_Touches.clear();
    // The spans handed to hooks point in here, so a hook must not keep them beyond its call.
    m_Points.clear();
    btDispatcher* dispatcher = getDispatcher();
    for (int i = 0; i < dispatcher->getNumManifolds(); ++i) {
        const btPersistentManifold* manifold = dispatcher->getManifoldByIndexInternal(i);
        const btCollisionObject *a = manifold->getBody0(), *b = manifold->getBody1();
        for (int p = 0; p < manifold->getNumContacts(); ++p) {
            const btManifoldPoint& point = manifold->getContactPoint(p);
            // Bullet also keeps points of shapes that are near but still apart.
            if (point.getDistance() > 0) continue;
            Collider *first = ColliderOf(a, point.m_index0), *second = ColliderOf(b, point.m_index1);
            if (!first || !second) continue;
            Contact::Point where{FromBt(point.getPositionWorldOnB()), FromBt(point.m_normalWorldOnB)};
            // The lower number goes first, so a pair has the same key in every step whichever way
            // round Bullet lists it. The normal turns along with the swap.
            if (first->number() > second->number()) {
                std::swap(first, second);
                where.normal = -where.normal;
            }
            bool bTrigger = first->bTrigger || second->bTrigger;
            // Points of one pair that follow each other become one touch, a run of count points
            // beginning at first. A pair that turns up again later gets another entry.
            if (!m_Touches.empty() && m_Touches.back().numberA == first->number() &&
                m_Touches.back().numberB == second->number())
                ++m_Touches.back().count;
            else
                m_Touches.push_back(
                    {first, second, first->number(), second->number(), bTrigger, int(m_Points.size()), 1});
            m_Points.push_back(where);
        }
    }
    // Compares the stored numbers and not the colliders, so touches can still be ordered and
    // looked up when a collider is gone.
    auto before = [](const Touch& x, const Touch& y) {
        return x.numberA != y.numberA ? x.numberA < y.numberA : x.numberB < y.numberB;
    };
    std::sort(m_Touches.begin(), m_Touches.end(), before);
    // Needs both lists sorted; the old one was sorted when it was the new one.
    auto known = [&](const std::vector<Touch>& list, const Touch& touch) {
        return std::binary_search(list.begin(), list.end(), touch, before);
    };
    for (size_t i = 0; i < m_Touches.size(); ++i) { // hooks may remove colliders, never the list
        // Equal pairs are neighbours after sorting, and only one of them is told.
        if (i > 0 && !before(m_Touches[i - 1], m_Touches[i])) continue;
        Tell(m_Touches[i], known(m_LastTouches, m_Touches[i]) ? 1 : 0);
    }
    for (Touch touch : m_LastTouches)
        if (!known(m_Touches, touch)) {
            // The old points were cleared above, so an exit is told with none.
            touch.first = touch.count = 0;
            Tell(touch, 2);
        }
}

} // namespace engine
