// Texts, pictures and sounds from web addresses, kept for an hour. A kept one is answered inside the call.
//
//   UrlDispatcher::instance()->TextCall(url, [](const std::string& i_Text) { ... }, [](const std::string& i_Error) { ... }, "news");
//   UrlDispatcher::instance()->CancelCall("news", true);          // nobody calls back any more
#pragma once

#include "engine/audio/audio_clip.h"
#include "engine/render/texture.h"
#include "engine/text/date_time.h"
#include "framework/runtime/singleton.h"

#include <memory>

namespace framework {

enum class ZoURLContentType : int32_t { Texture = 0, AudioClip = 1, Text = 2 };
enum class AudioType : int32_t { Unknown = 0, OggVorbis = 14, Wav = 20 };
using ZoTextureURLCallSuccessCallback = std::function<void(Ref<Texture>)>;
using ZoAudioClipURLCallSuccessCallback = std::function<void(Ref<AudioClip>)>;
using ZoTextURLCallSuccessCallback = std::function<void(const std::string&)>;
using ZoURLCallFailedCallback = std::function<void(const std::string& i_Error)>;

// What the three kinds of request share. The success callback sits in the subclasses because its
// argument differs with the content.
class ZoURLCall {
public:
    ZoURLCall(std::string i_Url, ZoURLContentType i_Type) : m_Url(std::move(i_Url)), m_ContentType(i_Type) {}
    virtual ~ZoURLCall() = default;
    const std::string& context() const { return m_Context; }
    const std::string& url() const { return m_Url; }
    ZoURLContentType contentType() const { return m_ContentType; }
    bool isCanceled() const { return m_IsCanceled; }
    // Only sets a flag, which PerformCall reads once the download has ended.
    void Cancel() { m_IsCanceled = true; }

    // The address is also the cache key and is read again after Dispatch has looked it up, so
    // leave it alone once the call is handed over. The context is the label that CancelCall
    // compares.
    std::string m_Context, m_Url;
    ZoURLCallFailedCallback m_OnFail;

private:
    bool m_IsCanceled = false;
    ZoURLContentType m_ContentType;
};
struct ZoTextureURLCall : ZoURLCall {
    explicit ZoTextureURLCall(std::string i_Url) : ZoURLCall(std::move(i_Url), ZoURLContentType::Texture) {}
    ZoTextureURLCallSuccessCallback m_OnSuccess;
};
struct ZoAudioClipURLCall : ZoURLCall {
    ZoAudioClipURLCall(std::string i_Url, AudioType i_Type)
        : ZoURLCall(std::move(i_Url), ZoURLContentType::AudioClip), m_AudioType(i_Type) {}
    // Part of the cache key: one address asked for as Wav and as OggVorbis is downloaded and kept
    // twice.
    AudioType m_AudioType;
    ZoAudioClipURLCallSuccessCallback m_OnSuccess;
};

// Wraps a string so that texts fit into ZoCache, which needs IsWatched on its values.
struct RemoteText : Tracked {
    std::string text;
};
struct ZoTextURLCall : ZoURLCall {
    explicit ZoTextURLCall(std::string i_Url) : ZoURLCall(std::move(i_Url), ZoURLContentType::Text) {}
    std::function<void(Ref<RemoteText>)> m_OnSuccess;
};

// Keeps what was downloaded, in the order in which it came. Of one address the first counts.
template <class T>
class ZoCache {
public:
    struct Element {
        DateTime timestamp;
        std::string url;
        AudioType audioType = AudioType::Unknown;
        // Must not be null once it is in the cache, because ClearBefore calls IsWatched through
        // it. PerformCall adds an element only when it has a value.
        std::unique_ptr<T> value;
    };
    int cachedElementCount() const { return int(m_Cache.size()); }
    // Does not look for duplicates. Two calls for one address that are under way together both add
    // an element, and the lookup returns the one that finished first until it is cleared.
    void AddCachedElement(Element i_Element) { m_Cache.push_back(std::move(i_Element)); }
    // The cache stays the owner. Hold a Ref to keep the result beyond a later ClearBefore.
    T* GetCachedElement(const std::string& i_Url, AudioType i_AudioType = AudioType::Unknown) const {
        for (const Element& e : m_Cache)
            if (e.url == i_Url && e.audioType == i_AudioType) return e.value.get();
        return nullptr;
    }
    // Old values first move to m_Old, so that erasing their elements does not destroy something
    // still in use. Values nobody watches are then freed. Since m_Old is checked in each pass, a
    // value released later goes in the next one.
    void ClearBefore(DateTime i_Date) {
        for (Element& e : m_Cache)
            if (e.timestamp < i_Date) m_Old.push_back(std::move(e.value));
        // The test must match the one in the loop above: an element that stayed after its value
        // was moved out would be found with a null value.
        std::erase_if(m_Cache, [&](const Element& e) { return e.timestamp < i_Date; });
        std::erase_if(m_Old, [](const auto& value) { return !value->IsWatched(); }); // whoever shows one holds a Ref
    }

private:
    std::vector<Element> m_Cache;
    std::vector<std::unique_ptr<T>> m_Old; // no longer found, still shown somewhere
};

// The pending list is common to all kinds of content, while each kind has its own cache. The
// cleaning routine serves the three caches together.
class ZoURLDispatcher : public ZoSingleton<ZoURLDispatcher> {
public:
    // Both are read anew in each pass of the cleaning routine, so a change works without a
    // restart, at the latest after the current wait.
    double checkCacheEvery = 10, cacheElementDuration = 3600; // s

    void Restart(); // forgets what is asked and what is kept; what somebody still shows stays
    int pendingCallCount() const { return int(m_PendingCalls.size()); }
    void TextCall(const std::string& i_Url, ZoTextURLCallSuccessCallback i_OnSuccess, ZoURLCallFailedCallback i_OnFail,
                  const std::string& i_Context);
    void TextureCall(const std::string& i_Url, ZoTextureURLCallSuccessCallback i_OnSuccess,
                     ZoURLCallFailedCallback i_OnFail, const std::string& i_Context);
    void AudioClipCall(const std::string& i_Url, AudioType i_AudioType, ZoAudioClipURLCallSuccessCallback i_OnSuccess,
                       ZoURLCallFailedCallback i_OnFail, const std::string& i_Context);
    void TextureCall(std::shared_ptr<ZoTextureURLCall> i_Call);
    void AudioClipCall(std::shared_ptr<ZoAudioClipURLCall> i_Call);
    // Compares the whole context. Without i_CancelAll only the first match is canceled, the one
    // dispatched earliest. Canceled calls stay in the list until their downloads end.
    void CancelCall(const std::string& i_Context, bool i_CancelAll);
    // Never starts a download: null means that the texture is not in the cache now. Textures are
    // stored under AudioType::Unknown, which is the default of the lookup.
    Texture* GetCachedTexture(const std::string& i_Url) const { return m_TextureCache.GetCachedElement(i_Url); }
    AudioClip* GetCachedAudioClip(const std::string& i_Url, AudioType i_AudioType) const {
        return m_AudioClipCache.GetCachedElement(i_Url, i_AudioType);
    }
    // An index is good only for the moment, since later calls move down when an earlier one
    // finishes. Outside the range the result is null.
    ZoURLCall* GetURLCallByIndex(int i_Index) const {
        return i_Index >= 0 && i_Index < pendingCallCount() ? m_PendingCalls[size_t(i_Index)].get() : nullptr;
    }
    // Takes a call off the list without silencing it: PerformCall holds its own pointer and still
    // calls back. Use CancelCall to prevent that. The result is false if the call was not listed.
    bool RemoveURLCall(ZoURLCall* i_Call);

    static constexpr Main<&ZoURLDispatcher::Restart> RestartMain{};
    // Without a dispatcher instance the request is dropped, and not even i_OnFail is called.
    static void TextureCallMain(const std::string& i_Url, ZoTextureURLCallSuccessCallback i_OnSuccess,
                                ZoURLCallFailedCallback i_OnFail, const std::string& i_Context) {
        if (auto* dispatcher = instance())
            dispatcher->TextureCall(i_Url, std::move(i_OnSuccess), std::move(i_OnFail), i_Context);
    }
    static void AudioClipCallMain(const std::string& i_Url, AudioType i_AudioType,
                                  ZoAudioClipURLCallSuccessCallback i_OnSuccess, ZoURLCallFailedCallback i_OnFail,
                                  const std::string& i_Context) {
        if (auto* dispatcher = instance())
            dispatcher->AudioClipCall(i_Url, i_AudioType, std::move(i_OnSuccess), std::move(i_OnFail), i_Context);
    }

private:
    template <class Call, class T>
    void Dispatch(std::shared_ptr<Call> i_Call, ZoCache<T>& i_Cache, AudioType i_AudioType);
    template <class Call, class T>
    Routine PerformCall(std::shared_ptr<Call> i_Call, ZoCache<T>& i_Cache, AudioType i_AudioType);
    Routine ClearCache_Routine();

    // In order of dispatch, from a cache miss to the end of the download.
    std::vector<std::shared_ptr<ZoURLCall>> m_PendingCalls;
    ZoCache<RemoteText> m_TextCache;
    ZoCache<Texture> m_TextureCache;
    ZoCache<AudioClip> m_AudioClipCache;
    RoutineHandle m_ClearCacheRoutine;
};
using UrlDispatcher = ZoURLDispatcher;

} // namespace framework
