/*
 * Works out how loud a group of sounds is from levels in decibels, which add up along a chain of
 * parents linked by name. The levels of the game, the snapshot and the yielding have fields beside
 * the authored volume, so none overwrites another, and gain() sums them when asked. Push and
 * TransitionTo write to the mixer's groups; Move must then be called as time passes, to let
 * yielding fade and a transition arrive.
 */
#include "engine/audio/audio_mixer.h"

#include "engine/audio/audio.h"
#include "engine/objects/fields.h"

#include <algorithm>
#include <cmath>

namespace engine {

// The fields set, snapshot, target and yielded are left out: they are state of the running game,
// not authored.
void AudioMixer::Group::Visit(Fields& v) {
    v("name", name);
    v("parent", parent);
    v("exposed", exposed);
    v("volume", volume);
    v("yieldsTo", yieldsTo);
    v("yields", yields);
}
void AudioMixer::Level::Visit(Fields& v) {
    v("group", group);
    v("volume", volume);
}
void AudioMixer::Snapshot::Visit(Fields& v) {
    v("name", name);
    v("levels", levels);
}
void AudioMixer::Visit(Fields& v) {
    v("groups", m_Groups);
    v("snapshots", m_Snapshots);
}

int AudioMixer::Find(std::string_view i_Group) const {
    auto it = std::find_if(m_Groups.begin(), m_Groups.end(), [&](const Group& g) { return g.name == i_Group; });
    return it == m_Groups.end() ? -1 : int(it - m_Groups.begin());
}

// Builds the path from the group upwards, such as "/Master/Aircrafts"; the leading slash lets
// FindGroups match only where a name begins.
std::string AudioMixer::PathOf(const Group& i_Group) const {
    std::string path = "/" + i_Group.name;
    const Group* group = &i_Group;
    for (size_t up = 0; up < m_Groups.size(); ++up) { // a circle of parents ends
        int parent = group->parent.empty() ? -1 : Find(group->parent);
        if (parent < 0) break;
        group = &m_Groups[size_t(parent)];
        path = "/" + group->name + path;
    }
    return path;
}

// Only the start of the match is bound to a slash, so "Aircrafts" also finds
// "/Master/Aircrafts-Highlighted". Results come in the order of m_Groups.
std::vector<Ref<AudioMixerGroup>> AudioMixer::FindGroups(std::string_view i_SubPath) {
    std::vector<Ref<AudioMixerGroup>> found;
    for (const Group& group : m_Groups)
        if (PathOf(group).find("/" + std::string(i_SubPath)) != std::string::npos)
            found.push_back(Assets::Load<AudioMixerGroup>(path() + "/" + group.name));
    return found;
}
Ref<AudioMixerSnapshot> AudioMixer::FindSnapshot(std::string_view i_Name) {
    return Assets::Load<AudioMixerSnapshot>(path() + "/" + std::string(i_Name));
}

// An empty name is refused, or it would match the first group that exposes none.
bool AudioMixer::SetFloat(std::string_view i_Name, float i_Decibels) {
    for (Group& group : m_Groups)
        if (!i_Name.empty() && group.exposed == i_Name) {
            group.set = i_Decibels;
            return true;
        }
    return false;
}
bool AudioMixer::GetFloat(std::string_view i_Name, float& o_Decibels) const {
    for (const Group& group : m_Groups)
        if (!i_Name.empty() && group.exposed == i_Name) {
            o_Decibels = group.set;
            return true;
        }
    return false;
}

bool AudioMixer::IsWithin(int i_Group, const std::string& i_Name) const {
    for (size_t up = 0; i_Group >= 0 && up < m_Groups.size(); ++up) {
        const Group& group = m_Groups[size_t(i_Group)];
        if (group.name == i_Name) return true;
        i_Group = group.parent.empty() ? -1 : Find(group.parent);
    }
    return false;
}
void AudioMixer::Move(float i_Seconds) {
    constexpr float c_Return = 25; // dB a second
    // Comes before the return below, since yielding fades without a transition too: 9 dB are gone
    // after 0.36 s.
    for (Group& group : m_Groups) group.yielded = std::max(group.yielded - c_Return * i_Seconds, 0.f);
    if (m_TransitionLeft <= 0) return;
    // The share is of the time left, which makes the movement linear: with 0.2 s left, 0.02 s
    // covers a tenth, and the next 0.02 s a ninth of the rest. The clamp makes the last step land
    // on the target.
    float share = Clamp01(i_Seconds / m_TransitionLeft);
    m_TransitionLeft -= i_Seconds;
    for (Group& group : m_Groups) group.snapshot += (group.target - group.snapshot) * share;
}
void AudioMixer::Reset() {
    m_TransitionLeft = 0;
    for (Group& group : m_Groups) group.set = group.snapshot = group.target = group.yielded = 0;
}

float AudioMixerGroup::gain() const {
    if (!m_Mixer) return 1;
    float decibels = 0;
    int index = int(m_Index);
    const auto& groups = m_Mixer->m_Groups;
    for (size_t up = 0; index >= 0 && up < groups.size(); ++up) {
        const AudioMixer::Group& group = groups[size_t(index)];
        float level = group.volume + group.set + group.snapshot - group.yielded;
        // A single group at -80 or lower silences the sound outright, whatever the others add.
        if (level <= -80) return 0;
        decibels += level;
        index = group.parent.empty() ? -1 : m_Mixer->Find(group.parent);
    }
    return std::pow(10.f, decibels / 20);
}

void AudioMixerGroup::Push(float i_Gain) const {
    if (!m_Mixer) return;
    for (AudioMixer::Group& group : m_Mixer->m_Groups) {
        // The maximum keeps repeated pushes from adding up: with yields at 9 and a gain of 0.5 the
        // group is lowered by 4.5 dB, however often that is pushed.
        if (!group.yieldsTo.empty() && m_Mixer->IsWithin(int(m_Index), group.yieldsTo))
            group.yielded = std::max(group.yielded, group.yields * Clamp01(i_Gain));
    }
}

void AudioMixerSnapshot::TransitionTo(float i_Seconds) {
    if (!m_Mixer) return;
    for (AudioMixer::Group& group : m_Mixer->m_Groups) {
        group.target = 0;
        for (const AudioMixer::Level& level : m_Mixer->m_Snapshots[m_Index].levels)
            if (level.group == group.name) group.target = level.volume;
        // Without a duration the level jumps here, because Move leaves snapshots alone once the
        // time left is 0.
        if (i_Seconds <= 0) group.snapshot = group.target;
    }
    m_Mixer->m_TransitionLeft = std::max(i_Seconds, 0.f);
}

// Splits at the last slash: "audio/main/SFX" is "SFX" of the mixer "audio/main". The part keeps an
// index, so the mixer's lists must not change order while it is in use.
Asset* AudioMixer::LoadPart(const std::string& i_Path, bool i_bSnapshot) {
    size_t slash = i_Path.rfind('/');
    if (slash == i_Path.npos) return nullptr;
    Ref<AudioMixer> mixer = Assets::Load<AudioMixer>(i_Path.substr(0, slash));
    if (!mixer) return nullptr;
    Audio::Watch(*mixer);
    std::string name = i_Path.substr(slash + 1);
    if (!i_bSnapshot) {
        int index = mixer->Find(name);
        if (index < 0) return nullptr;
        auto* group = new AudioMixerGroup;
        group->m_Mixer = mixer;
        group->m_Index = size_t(index);
        return group;
    }
    for (size_t i = 0; i < mixer->m_Snapshots.size(); ++i)
        if (mixer->m_Snapshots[i].name == name) {
            auto* snapshot = new AudioMixerSnapshot;
            snapshot->m_Mixer = mixer;
            snapshot->m_Index = i;
            return snapshot;
        }
    return nullptr;
}

static const Assets::Loader<AudioMixerGroup> s_GroupLoader([](const std::string& path) {
    return AudioMixer::LoadPart(path, false);
});
static const Assets::Loader<AudioMixerSnapshot> s_SnapshotLoader([](const std::string& path) {
    return AudioMixer::LoadPart(path, true);
});

} // namespace engine

template struct engine::Class<engine::AudioMixer>;
