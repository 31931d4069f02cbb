// EntitySpawnData makes one aircraft or unit of a match differ from another of the same template. It travels as the one
// parameter of its instantiation, and is read when the object wakes on the network.
#pragma once

#include "engine/udp/wire_values.h"
#include "game/records/consumables.h"

namespace game {

enum class TargetProperty : int32_t; // game/titledata/match/modifiers.h

class EntitySpawnData : public NetworkRecord {
public:
    enum class EntityType : int32_t { None, Aircraft, Unit };
    struct GunData {
        std::string socketId, gunId;
        int32_t level = 0;
        void Visit(Fields& v);
        bool operator==(const GunData&) const = default;
    };
    struct ArmamentData {
        std::string armamentSocketId, armamentId;
        int32_t level = 0;
        void Visit(Fields& v);
        bool operator==(const ArmamentData&) const = default;
    };

    virtual EntityType entityType() const = 0;
    virtual const std::string& entityId() const = 0;
    virtual void Visit(Fields& v);
    void Serialize(NetDataWriter& io_Writer) const final;
    void Deserialize(NetDataReader& io_Reader) final;

    virtual void OnArrived() const {} // throws WireError for what cannot be

    std::string teamName;
    float entityHealthRegenMultiplier = 1;
    std::vector<GunData> guns;
    std::vector<ArmamentData> armaments;
};

class AircraftSpawnData final : public EntitySpawnData {
public:
    static constexpr const char* c_TypeName = "Game.AircraftSpawnData";
    const char* typeName() const override { return c_TypeName; }
    EntityType entityType() const override { return EntityType::Aircraft; }
    const std::string& entityId() const override { return aircraftId; }
    void Visit(Fields& v) override;
    void OnArrived() const override;

    static constexpr float c_Fastest = 5000; // metres per second: no aircraft and no wreck comes near it
    struct Modifier {
        TargetProperty targetProperty{};
        float modifierValue = 0;
        void Visit(Fields& v);
        bool operator==(const Modifier&) const = default;
    };
    struct Trait {
        std::string traitId;
        float value = 0;
        void Visit(Fields& v);
        bool operator==(const Trait&) const = default;
    };
    struct TierSkill {
        int32_t tier = -1;
        std::string skillId;
        float value = 0;
        void Visit(Fields& v);
        bool operator==(const TierSkill&) const = default;
    };

    std::string playerId;
    int32_t hangarIndex = -1; // none: of a wave
    std::string aircraftId, skinId;
    std::string engineId, fuselageId, armorId;
    int32_t engineLevel = 0, fuselageLevel = 0, armorLevel = 0;
    float startSpeed = 0; // metres per second
    bool bAi = false;
    float aiSkill = 0, aiPerformance = 0; // 0 to 1
    int32_t waveGroupIndex = -1, waveIndex = -1, waveAircraftIndex = -1;
    bool bIsWaveBoss = false;
    std::vector<Modifier> modifiers;
    std::vector<Trait> traits;
    std::vector<TierSkill> tierSkills;
    ActiveConsumables consumables;
};

class UnitSpawnData final : public EntitySpawnData {
public:
    static constexpr const char* c_TypeName = "Game.UnitSpawnData";
    const char* typeName() const override { return c_TypeName; }
    EntityType entityType() const override { return EntityType::Unit; }
    const std::string& entityId() const override { return unitId; }
    void Visit(Fields& v) override;

    std::string unitId;
    int32_t unitGroupId = 0;
};

} // namespace game
