// Pictures that are not part of the interface's own: art of offers, thumbnails, banners. A DynamicSprite says where one comes
// from: it is at hand, lies in a pack, or is downloaded. Until it is there a loader turns, and without it a default shows.
#pragma once

#include "engine/ui/image.h"
#include "framework/runtime/asset_ref.h"

namespace framework {

// Where a picture comes from. The first that is set counts: the sprite, the reference, the address.
struct DynamicSprite {
    Ref<Sprite> sprite;
    std::string spriteUrl;
    AssetRef spriteRef;
    static DynamicSprite Build(Sprite* i_Sprite) { return {i_Sprite, {}, {}}; }
    static DynamicSprite Build(std::string i_Url) { return {nullptr, std::move(i_Url), {}}; }
    static DynamicSprite Build(AssetRef i_Ref) { return {nullptr, {}, std::move(i_Ref)}; }
    bool IsNull() const { return !sprite && spriteUrl.empty() && spriteRef.IsNull(); }
};

class UIElement_DynamicSprite : public Component {
public:
    enum class RemoteImageFormat : int32_t { Png, Jpg, Jpeg };
    ENUM_NAMES_FRIEND(RemoteImageFormat, {RemoteImageFormat::Png, "png"}, {RemoteImageFormat::Jpg, "jpg"},
                      {RemoteImageFormat::Jpeg, "jpeg"})

    void Set(DynamicSprite i_Value);
    void Set(Sprite* i_Sprite) { Set(DynamicSprite::Build(i_Sprite)); }
    void Set(std::string i_Url) { Set(DynamicSprite::Build(std::move(i_Url))); }
    void Set(AssetRef i_Ref) { Set(DynamicSprite::Build(std::move(i_Ref))); }
    void SetImage(Sprite* i_Sprite);         // none: shows nothing
    void SetImage(const AssetRef& i_Ref);    // an incomplete one changes nothing
    void SetImage(const std::string& i_Url); // none: the default
    void SetDefaultImage(Sprite* i_Sprite);
    void SetAlpha(float i_Alpha);

    Visual* uiWidget() const { return GetComponent<Visual>(); }
    SpriteImage* uiSpriteWidget() const { return m_Sprite.get(); }
    const DynamicSprite& dynamicSprite() const { return m_DynamicSprite; }
    bool bIsUsingDefaultImage() const { return m_bIsUsingDefaultImage; }
    bool bDownloadingImage() const { return m_bDownloadingImage; }
    const std::string& downloadedUrl() const { return m_DownloadedUrl; }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Present(Sprite* i_Sprite, bool i_bNoneAllowed);
    void ShowLoader(bool i_bShow);
    void StopLoading();
    void OnDownloaded(const std::string& i_Url, Texture* i_Texture);
    std::string context() const; // of its calls

    Ref<Sprite> m_DefaultImage;
    RemoteImageFormat m_RemoteImageFormat = RemoteImageFormat::Png;
    Ref<SpriteImage> m_Sprite;
    Ref<SceneObject> m_Loader;
    Ref<SceneObject> m_StandIn; // there as long as no picture is
    std::vector<Ref<SceneObject>> m_AdditionalLoaderObjects;
    DynamicSprite m_DynamicSprite;
    std::unique_ptr<Sprite> m_DownloadedImage;
    std::string m_DownloadedUrl, m_LoadingUrl;
    std::string m_InterruptedUrl; // it was hidden while this was on its way
    bool m_bIsUsingDefaultImage = false, m_bDownloadingImage = false;
    bool m_bRefreshOnOpen = false; // a download was asked for while it was off
};

// Shows a picture that always comes from a pack.
class UIElement_ABSprite : public Component {
public:
    void LoadSprite(const AssetRef& i_AssetRef);
    SpriteImage* sprite() const { return m_Sprite.get(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;

private:
    void Load();
    Ref<SpriteImage> m_Sprite;
    Ref<SceneObject> m_Loader;
    AssetRef m_CachedAssetRef;
};

} // namespace framework
