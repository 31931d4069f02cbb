// The kinds of armaments: racks of bombs and rails of rockets on aircraft, and the flak cannons of units. Each knows its
// figures, and what leaves it.
#pragma once

#include "engine/objects/template.h"
#include "framework/runtime/asset_ref.h"
#include "game/match/combat/armaments/armament.h"
#include "game/match/combat/armaments/projectile.h"

namespace game {

struct PTD_BombMatch;
struct PTD_FlakMatch;
struct PTD_RocketMatch;

// What travels with the launch of a flak shell.
struct ArmamentFlakCustomData final : NetworkRecordOf<ArmamentFlakCustomData> {
    static constexpr const char* c_TypeName = "Game.ArmamentFlakCustomData";
    Vector3 targetPosition; // where the shell is to burst
    ArmamentFlakCustomData() = default;
    explicit ArmamentFlakCustomData(const Vector3& i_Target) : targetPosition(i_Target) {}
    template <class Wire, class Self>
    static void Travel(Wire& w, Self& s) {
        w(s.targetPosition);
    }
};

// What it launches hangs below its owner, piece by piece. The owner's model says where: the first piece of the socket a1
// at "a1_0", the next at "a1_1". They fall in that order.
class HangingArmament : public Armament {
public:
    Transform& fireSource() const override;
    void Visit(Fields& v) override;

protected:
    void Hang(const AssetRef& i_Model); // none: nothing
    void ShowModel(bool i_bShow) override;
    Projectile::Setup NewSetup(const ArmamentLaunch& i_Launch) const;
    const ProjectileLayers& layers() const { return m_Layers; }
    Ref<Template> m_Template; // of what falls

private:
    size_t fallenCount() const { return size_t(std::max(armamentCount() - magazine(), 0)); }
    ProjectileLayers m_Layers;
    std::vector<Ref<SceneObject>> m_Pieces;
};

class ArmamentBomb : public HangingArmament {
public:
    Type armamentType() const override { return Type::Bomb; }
    int armamentCount() const override;
    float armamentCooldown() const override;
    float armamentRechargeTime() const override;
    const PTD_BombMatch* tdBombMatch() const { return m_TdBombMatch.get(); }
    float bombRadiusModifier() const { return m_BombRadiusModifier; }
    void SetBombRadiusModifier(float i_Factor) { m_BombRadiusModifier = std::max(i_Factor, 0.f); }
    float ComputeBombDamage() const;
    void ComputeBombRadius(float& o_MaxDamageRadius, float& o_MinDamageRadius) const; // of full damage, and of none
    void Unmount() override;

protected:
    void OnArmamentIdChanged() override;
    void OnLaunch(const ArmamentLaunch& i_Launch) override;
    Vector3 ImpactPointComputation(const Vector3& i_Position, const Vector3& i_Velocity, float& o_Time) const override;

private:
    std::shared_ptr<const PTD_BombMatch> m_TdBombMatch;
    float m_BombRadiusModifier = 1;
};

class ArmamentRocket : public HangingArmament {
public:
    Type armamentType() const override { return Type::Rocket; }
    int armamentCount() const override;
    float armamentCooldown() const override;
    float armamentRechargeTime() const override;
    const PTD_RocketMatch* tdRocketMatch() const { return m_TdRocketMatch.get(); }
    float ComputeRocketDamage() const;

protected:
    void OnArmamentIdChanged() override;
    void OnLaunch(const ArmamentLaunch& i_Launch) override;

private:
    std::shared_ptr<const PTD_RocketMatch> m_TdRocketMatch;
};

// A flak cannon. It is launched with an ArmamentFlakCustomData, else it only loses a round.
class ArmamentFlak : public Armament {
public:
    Type armamentType() const override { return Type::Flak; }
    int armamentCount() const override;
    float armamentCooldown() const override;
    float armamentRechargeTime() const override;
    const PTD_FlakMatch* tdFlakMatch() const { return m_TdFlakMatch.get(); }
    void Visit(Fields& v) override;

protected:
    void OnArmamentIdChanged() override;
    void OnLaunch(const ArmamentLaunch& i_Launch) override;

private:
    Ref<SceneObject> m_FlakPrefab;
    uint32_t m_DamageLayerMask = 0;
    std::shared_ptr<const PTD_FlakMatch> m_TdFlakMatch;
};

} // namespace game
