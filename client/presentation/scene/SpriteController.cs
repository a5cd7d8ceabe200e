namespace Korvo.Game.Controllers;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.UI;

/// <summary>
/// Loads each picture once for all who show it, and keeps it until nobody does and there is a reason to tidy up:
/// little memory left, or a battle that has just been loaded.
/// </summary>
public sealed class SpriteController(UIMessenger uiMessenger, GameMessenger gameMessenger) : IInitializable, IDisposable
{
    const string BattleLoaded = "BattleLoadedComplete";

    readonly Dictionary<string, SpriteInfo> _loadedSprites = [];

    public void Initialize()
    {
        uiMessenger.Subscribe(BattleLoaded, OnBattleSceneLoaded);
        gameMessenger.Subscribe<ReleaseSpritesSignal>(OnReceiveLowMemory);
    }

    public void Dispose()
    {
        uiMessenger.Unsubscribe(BattleLoaded, OnBattleSceneLoaded);
        gameMessenger.Unsubscribe<ReleaseSpritesSignal>(OnReceiveLowMemory);
        foreach (var sprite in _loadedSprites.Values)
            sprite.Dispose();
    }

    /// <summary>
    /// Whether it came with the program, or somebody has asked for it; then it may still be loading, or missing.
    /// </summary>
    public bool IsSpriteInCache(string spriteKey) =>
        _loadedSprites.ContainsKey(spriteKey) || Skin.HasPicture(spriteKey);

    /// <summary>
    /// Calls one of the two: at once if the picture is there, which answers false, else when its load ends.
    /// </summary>
    public bool LoadSprite(string spriteKey, Action<string> onLoadComplete, Action<string> onLoadFailed)
    {
        var sprite = _loadedSprites.GetOrAdd(spriteKey);
        return sprite.StartDownload(spriteKey, onLoadComplete, onLoadFailed);
    }

    /// <summary>Null unless it is loaded. Whoever takes it gives it back with <see cref="ReleaseSprite"/>.</summary>
    public Sprite GetSprite(string spriteKey) => _loadedSprites.GetValueOrDefault(spriteKey)?.GetSprite();

    public void ReleaseSprite(string spriteKey) => _loadedSprites.GetValueOrDefault(spriteKey)?.ReleaseSprite();

    public void OnReceiveLowMemory(ReleaseSpritesSignal signal) => ReleaseAllUnusedSprites();

    public void OnBattleSceneLoaded(UIMessage message) => ReleaseAllUnusedSprites();

    /// <summary>Pictures on their way are kept: somebody waits for them.</summary>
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
