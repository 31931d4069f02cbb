/*
 * Shows a picture that is at hand, in a pack or at an address, with a loader or a default in its
 * place meanwhile. Set picks the source and hands it to one of the SetImage overloads, and a pack
 * reference is turned there into a sprite or an address. Both answers of a download end in
 * OnDownloaded, which after a failure starts a timed retry. m_bRefreshOnOpen and m_InterruptedUrl
 * carry unfinished requests over the time the component is hidden. A second component takes
 * pictures from packs alone and drops answers that come too late.
 */
#include "framework/ui/widgets/dynamic_sprite.h"

#include "engine/objects/fields.h"
#include "engine/objects/routine.h"
#include "engine/objects/scene_object.h"
#include "framework/runtime/static_configuration.h"
#include "framework/runtime/url_dispatcher.h"

namespace framework {

void UIElement_DynamicSprite::Visit(Fields& v) {
    v("default", m_DefaultImage);
    v("format", m_RemoteImageFormat);
    v("sprite", m_Sprite);
    v("loader", m_Loader);
    v("standIn", m_StandIn);
    v("loaders", m_AdditionalLoaderObjects);
}
// The object's own address serves as the key of its calls. It is unique among living components,
// so StopLoading cancels no other one's downloads.
std::string UIElement_DynamicSprite::context() const {
    return std::to_string(reinterpret_cast<uintptr_t>(this));
}

void UIElement_DynamicSprite::Present(Sprite* i_Sprite, bool i_bNoneAllowed) {
    m_bIsUsingDefaultImage = !i_Sprite && !i_bNoneAllowed;
    if (m_Sprite) m_Sprite->SetSprite(m_bIsUsingDefaultImage ? m_DefaultImage.get() : i_Sprite);
    if (m_StandIn) m_StandIn->SetActive(!i_Sprite);
}
void UIElement_DynamicSprite::ShowLoader(bool i_bShow) {
    if (m_Loader) m_Loader->SetActive(i_bShow);
    for (const auto& other : m_AdditionalLoaderObjects)
        if (other) other->SetActive(i_bShow);
}
void UIElement_DynamicSprite::SetDefaultImage(Sprite* i_Sprite) {
    m_DefaultImage = i_Sprite;
    if (m_bIsUsingDefaultImage) Present(nullptr, false);
}
void UIElement_DynamicSprite::SetAlpha(float i_Alpha) {
    if (Visual* widget = uiWidget()) widget->SetAlpha(Clamp01(i_Alpha));
}

void UIElement_DynamicSprite::Set(DynamicSprite i_Value) {
    m_bRefreshOnOpen = false;
    m_DynamicSprite = std::move(i_Value);
    if (m_DynamicSprite.sprite)
        SetImage(m_DynamicSprite.sprite.get());
    else if (!m_DynamicSprite.spriteRef.IsNull())
        SetImage(m_DynamicSprite.spriteRef);
    else
        SetImage(m_DynamicSprite.spriteUrl);
}
void UIElement_DynamicSprite::SetImage(Sprite* i_Sprite) {
    // Comes first, so that the answer to an earlier download cannot replace the sprite set here.
    StopLoading();
    m_InterruptedUrl.clear();
    Ref<Sprite> sprite = i_Sprite; // it may be the one that is let go
    m_DownloadedUrl.clear();
    ShowLoader(false);
    Present(sprite.get(), true);
    // The downloaded picture is let go only after Present has put another in its place, and it is
    // kept if it is the very one passed in.
    if (m_DownloadedImage.get() != sprite.get()) m_DownloadedImage.reset();
}
void UIElement_DynamicSprite::SetImage(const AssetRef& i_Ref) {
    // This returns before anything is stopped or cleared, so a download already running goes on.
    if (i_Ref.bundle.empty() || i_Ref.asset.empty()) return;
    if (Ref<Sprite> sprite = AssetUtility::GetAsset<Sprite>(i_Ref))
        SetImage(sprite.get());
    else if (AssetUtility::DoesBundleExist(i_Ref.bundle))
        SetImage(std::string()); // it has no such picture
    else
        SetImage(RemoteStaticConf::GetRemoteAssetUrl(i_Ref.bundle, i_Ref.asset, NameOf(m_RemoteImageFormat)));
}
void UIElement_DynamicSprite::SetImage(const std::string& i_Url) {
    StopLoading();
    m_InterruptedUrl.clear();
    m_DownloadedUrl.clear();
    // While hidden, nothing is sent. The address is kept and OnEnabled passes it to Set.
    if (!i_Url.empty() && !IsActiveAndEnabled()) {
        m_bRefreshOnOpen = true;
        // i_Url may be m_DynamicSprite.spriteUrl itself when Set calls, so it is copied before the
        // assignment replaces it.
        m_DynamicSprite = DynamicSprite::Build(std::string(i_Url));
        return;
    }
    // With an address the image is emptied and the loader turns. Without one the loader is off and
    // the default shows.
    ShowLoader(!i_Url.empty());
    Present(nullptr, !i_Url.empty());
    m_DownloadedImage.reset();
    if (i_Url.empty()) return;
    // Both are set before the call, since an answer may come inside it. Set afterwards, the flag
    // would stay up for a download that is already over.
    m_bDownloadingImage = true;
    m_LoadingUrl = i_Url;
    auto* dispatcher = ZoURLDispatcher::instance();
    // No dispatcher counts as a failed download: the default shows and a retry follows.
    if (!dispatcher) return OnDownloaded(i_Url, nullptr);
    // What is kept from an earlier download answers inside the call.
    dispatcher->TextureCall(
        i_Url, [this, url = i_Url](Ref<Texture> texture) { OnDownloaded(url, texture.get()); },
        [this, url = i_Url](const std::string&) { OnDownloaded(url, nullptr); }, context());
}
// The address is taken by value because the routine runs on after the caller's string may be gone.
static Routine TryLater(UIElement_DynamicSprite* i_Image, std::string i_Url) { // ends when it is hidden
    constexpr double c_Pause = 10;                                             // s
    co_await RealSeconds{c_Pause};
    // If A failed and after 10 s the default still shows for A, A is asked for again. If B was
    // requested meanwhile, downloadedUrl() is empty or B, and this retry does nothing.
    if (i_Image->bIsUsingDefaultImage() && i_Image->downloadedUrl() == i_Url) i_Image->SetImage(i_Url);
}
void UIElement_DynamicSprite::OnDownloaded(const std::string& i_Url, Texture* i_Texture) {
    m_bDownloadingImage = false;
    // Set after a failure too, so it names the address last answered, which TryLater compares with
    // its own.
    m_DownloadedUrl = i_Url;
    auto image = i_Texture ? std::make_unique<Sprite>() : nullptr;
    if (image) image->texture = i_Texture;
    ShowLoader(false);
    Present(image.get(), false);
    m_DownloadedImage = std::move(image);
    if (m_DownloadedImage) return;
    m_InterruptedUrl = i_Url; // tried again when it is shown next, or after a while: a line may be down
    if (IsActiveAndEnabled()) StartRoutine(TryLater(this, i_Url));
}
void UIElement_DynamicSprite::StopLoading() { // its calls hold this component: none may outlive it
    if (std::exchange(m_bDownloadingImage, false))
        if (auto* dispatcher = ZoURLDispatcher::existing()) dispatcher->CancelCall(context(), true);
}
void UIElement_DynamicSprite::OnEnabled() {
    // Taken out into a copy, because SetImage clears m_InterruptedUrl before it reads the address
    // it was given.
    const std::string interrupted = std::exchange(m_InterruptedUrl, "");
    if (std::exchange(m_bRefreshOnOpen, false))
        Set(DynamicSprite(m_DynamicSprite));
    else if (!interrupted.empty())
        SetImage(interrupted);
}

void UIElement_DynamicSprite::OnDisabled() {
    // Has to come before StopLoading, which lowers the flag tested here. An address on its way is
    // thus asked for again at the next showing.
    if (m_bDownloadingImage) m_InterruptedUrl = m_LoadingUrl;
    StopLoading();
}

void UIElement_ABSprite::Visit(Fields& v) {
    v("sprite", m_Sprite);
    v("loader", m_Loader);
    v("bundle", m_CachedAssetRef.bundle);
    v("asset", m_CachedAssetRef.asset);
}
void UIElement_ABSprite::LoadSprite(const AssetRef& i_AssetRef) {
    // The same reference again is ignored, but a null one goes on and takes the old picture away.
    if (!i_AssetRef.IsNull() && m_CachedAssetRef == i_AssetRef) return;
    if (m_Sprite) m_Sprite->SetSprite(nullptr);
    if (m_Loader) m_Loader->SetActive(true);
    m_CachedAssetRef = i_AssetRef;
    // While hidden, the reference is only remembered, and OnEnabled loads it.
    if (IsActiveAndEnabled()) Load();
}
void UIElement_ABSprite::OnEnabled() {
    if (!m_CachedAssetRef.IsNull()) Load();
}
void UIElement_ABSprite::Load() {
    // That of a host's own aircraft has to come from him first, and meanwhile this may show another one, or be gone.
    auto show = [self = Ref<UIElement_ABSprite>(this), shown = m_CachedAssetRef](const Ref<Sprite>& i_Sprite) {
        // If A is asked for and then B, the answer for A finds B in m_CachedAssetRef and is
        // dropped. The loader then keeps turning until B is answered.
        if (!self || !(self->m_CachedAssetRef == shown)) return;
        if (self->m_Loader) self->m_Loader->SetActive(false);
        if (self->m_Sprite) self->m_Sprite->SetSprite(i_Sprite.get());
    };
    // A failure goes through the same check with an empty sprite, so the loader stops then as
    // well.
    AssetUtility::GetOrLoadAsset<Sprite>(m_CachedAssetRef, show, [show] { show({}); });
}

} // namespace framework

template struct engine::Class<framework::UIElement_DynamicSprite>;
template struct engine::Class<framework::UIElement_ABSprite>;
