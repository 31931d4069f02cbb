// Any number of tags on an object of the scene, and finding objects by them. Every query walks the loaded scenes: ask at
// set-up, not every frame.
#pragma once

#include "framework/core/name.h"
#include "framework/runtime/singleton.h"

namespace framework {

// Tags stay in the order they were added and may repeat. An index is good only until an earlier
// tag is removed, and one out of range gives false or the invalid value.
class ZoTagComponent : public Component {
public:
    int tagCount() const { return int(m_Tags.size()); }
    std::string GetTag(int i_TagIndex) const;
    int32_t GetTagHash(int i_TagIndex) const;
    bool AddTag(const std::string& i_Tag);
    bool SetTag(int i_Index, const std::string& i_Tag);
    // An absent tag comes back as -1, which RemoveTagByIndex refuses, so the result is false.
    bool RemoveTag(ZoName i_Tag) { return RemoveTagByIndex(FindTagIndex(i_Tag)); } // the first of them
    bool RemoveTagByIndex(int i_Index);
    bool HasTag(ZoName i_Tag) const { return FindTagIndex(i_Tag) >= 0; }
    int FindTagIndex(ZoName i_Tag) const;
    void Visit(Fields& v) override;

private:
    bool IsValid(int i_Index) const { return i_Index >= 0 && i_Index < tagCount(); }
    std::vector<std::string> m_Tags;
    // Shares its indices with m_Tags. It is mutable because const lookups rebuild it, so two
    // threads must not query one component at the same time.
    mutable std::vector<ZoName> m_HashedTags; // follows the names
    void Hash() const;
};

class ZoTagSystem : public ZoSingleton<ZoTagSystem> {
public:
    static constexpr int32_t s_InvalidTagHash = ZoHashFunctionLibrary::s_INVALID;
    // Goes through ZoName, as the cached tags do, so both hash a text the same way.
    static int32_t HashTag(const std::string& i_Tag) { return ZoName(i_Tag); }
    void Initialize() { m_Initialized = true; }
    bool initialized() const { return m_Initialized; }

    // Holds one entry per matching component, so an object with two of them appears twice.
    std::vector<SceneObject*> GetAllGameObjectsWithTag(ZoName i_Tag) const;
    SceneObject* GetGameObjectWithTag(ZoName i_Tag) const;
    // If that first object has no T, the answer is nullptr even when a later tagged object has
    // one.
    template <class T>
    T* GetObjectOfTypeWithTag(ZoName i_Tag) const { // of the first tagged object, or none
        SceneObject* object = GetGameObjectWithTag(i_Tag);
        return object ? object->GetComponent<T>() : nullptr;
    }
    template <class T>
    std::vector<T*> GetObjectsOfTypeWithTag(ZoName i_Tag) const {
        std::vector<T*> found;
        for (SceneObject* object : GetAllGameObjectsWithTag(i_Tag))
            if (T* t = object->GetComponent<T>()) found.push_back(t);
        return found;
    }

    static constexpr Main<&ZoTagSystem::GetGameObjectWithTag> GetGameObjectWithTagMain{};
    // No instance and no match look the same to the caller: nullptr.
    template <class T>
    static T* GetObjectOfTypeWithTagMain(ZoName i_Tag) {
        return instance() ? instance()->GetObjectOfTypeWithTag<T>(i_Tag) : nullptr;
    }
    template <class T>
    static std::vector<T*> GetObjectsOfTypeWithTagMain(ZoName i_Tag) {
        return instance() ? instance()->GetObjectsOfTypeWithTag<T>(i_Tag) : std::vector<T*>();
    }

private:
    bool m_Initialized = false;
};

} // namespace framework
