namespace Korvo.Game.Controllers;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Loads each image once for all views. An unused image is released only if memory is low, or when a battle has been
/// loaded.
/// </summary>
public sealed class SpriteController(UIMessenger uiMessenger, GameMessenger gameMessenger) : IInitializable, IDisposable
{
    readonly Dictionary<string, SpriteInfo> _loadedSprites = [];

    public void Initialize()
    {
        uiMessenger.Subscribe(BATTLE_LOADED_COMPLETE, OnBattleSceneLoaded);
        gameMessenger.Subscribe<ReleaseSpritesSignal>(OnReceiveLowMemory);
    }

    public void Dispose()
    {
        uiMessenger.Unsubscribe(BATTLE_LOADED_COMPLETE, OnBattleSceneLoaded);
        gameMessenger.Unsubscribe<ReleaseSpritesSignal>(OnReceiveLowMemory);
        foreach (var sprite in _loadedSprites.Values)
            sprite.Dispose();
    }

    /// <summary>
    /// Whether the image is built in, or was requested before. A requested image may still be loading, or may have
    /// failed to load.
    /// </summary>
    public bool IsSpriteInCache(string spriteKey) =>
        _loadedSprites.ContainsKey(spriteKey) || UiTheme.HasPicture(spriteKey);

    /// <summary>
    /// Calls one of the callbacks when the image has been loaded or has failed. Returns whether the caller has to wait
    /// for this. If not, the image was available, and the callback was called at once.
    /// </summary>
    public bool LoadSprite(string spriteKey, Action<string> onLoadComplete, Action<string> onLoadFailed)
    {
        var sprite = _loadedSprites.GetOrAdd(spriteKey);
        return sprite.StartDownload(spriteKey, onLoadComplete, onLoadFailed);
    }

    /// <summary>
    /// Returns null if the image is not loaded. Otherwise, the caller must release it with <see cref="ReleaseSprite"/>.
    /// </summary>
    public Sprite GetSprite(string spriteKey) => _loadedSprites.GetValueOrDefault(spriteKey)?.GetSprite();

    public void ReleaseSprite(string spriteKey) => _loadedSprites.GetValueOrDefault(spriteKey)?.ReleaseSprite();

    public void OnReceiveLowMemory(ReleaseSpritesSignal signal) => ReleaseAllUnusedSprites();

    public void OnBattleSceneLoaded(UIMessage message) => ReleaseAllUnusedSprites();

    /// <summary>Keeps images that are still loading, because views are waiting for them.</summary>
    public void ReleaseAllUnusedSprites()
    {
        foreach (var (key, sprite) in _loadedSprites)
        {
            if (sprite.RefferenceCount != 0 || sprite.IsDownloading)
                continue;

            sprite.Dispose();
            _loadedSprites.Remove(key);
        }
    }
}
