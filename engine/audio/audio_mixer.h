// Groups of sounds with a level each, in decibels: a sound is as loud as its group and all groups above it let it be.
//
// content/audio/main.xml is a mixer. Its groups and snapshots are assets too: "audio/main/SFX", "audio/main/Silence".
// A snapshot lowers groups for a part of the game; what the player has set stays under it. One group can make room for another:
//
//   <group name="Weapons" yieldsTo="Explosions" yields="9"/>      quieter by so many decibels while that one begins to sound
#pragma once

#include "engine/objects/asset.h"

#include <string>
#include <vector>

namespace engine {

class AudioMixer;

class AudioMixerGroup : public Asset {
public:
    float gain() const;            // with everything above it; 1 is unchanged
    void Push(float i_Gain) const; // something of it is so loud at the ears: others make room

private:
    friend class AudioMixer;
    Ref<AudioMixer> m_Mixer;
    size_t m_Index = 0;
};

class AudioMixerSnapshot : public Asset {
public:
    void TransitionTo(float i_Seconds);

private:
    friend class AudioMixer;
    Ref<AudioMixer> m_Mixer;
    size_t m_Index = 0;
};

class AudioMixer : public SettingsAsset {
public:
    // Groups whose path has this part: "Aircrafts" is "Master/Aircrafts" and all below it, that one first.
    std::vector<Ref<AudioMixerGroup>> FindGroups(std::string_view i_SubPath);
    Ref<AudioMixerSnapshot> FindSnapshot(std::string_view i_Name);
    // Levels that have a name of their own, such as "Volume_Music"; false for an unknown one.
    bool SetFloat(std::string_view i_Name, float i_Decibels);
    bool GetFloat(std::string_view i_Name, float& o_Decibels) const;

    void Visit(Fields& v) override;
    void Move(float i_Seconds); // towards the snapshot; the audio update calls it
    void Reset();

    static Asset* LoadPart(const std::string& i_Path, bool i_bSnapshot);

private:
    friend class AudioMixerGroup;
    friend class AudioMixerSnapshot;
    struct Group {
        std::string name, parent, exposed, yieldsTo;
        float yields = 0;
        float volume = 0; // authored
        float set = 0;    // by the game, on top
        float snapshot = 0, target = 0;
        float yielded = 0; // now
        void Visit(Fields& v);
    };
    struct Level {
        std::string group;
        float volume = -80;
        void Visit(Fields& v);
    };
    struct Snapshot {
        std::string name;
        std::vector<Level> levels; // groups that it does not name are at 0
        void Visit(Fields& v);
    };
    int Find(std::string_view i_Group) const;
    bool IsWithin(int i_Group, const std::string& i_Name) const;
    std::string PathOf(const Group& i_Group) const;

    std::vector<Group> m_Groups;
    std::vector<Snapshot> m_Snapshots;
    float m_TransitionLeft = 0;
};

} // namespace engine
