/*
 * Turns a bound Rarity into a sprite key by way of the current UISettings, and hands that key to
 * the base image view. The settings come from a subscription that is made at injection and
 * disposed in LetGo. SetOutput acts only if it has both a rarity and settings.
 */
namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Settings;

/// <summary>Shows one type of image for a rarity.</summary>
[Unused]
public sealed class RarityImageDataView : ImageDataView
{
    [Authored("kind")]
    UISettings.BackgroundTypes _backgroundType;

    IDisposable _subsription;
    UISettings _currentSettings;

    [Inject]
    void ConstructSettings(SpecialReactiveProperty<UISettings> uiSettings) =>
        _subsription = uiSettings.Subscribe(settings => _currentSettings = settings ?? _currentSettings);

    protected override void Created()
    {
        base.Created();
        SetCrossfadeMode(crossfadeOnlyIfSpriteIsNull: true);
    }

    protected override void LetGo() => _subsription?.Dispose();

    protected override void SetOutput(object obj)
    {
        if (obj is not Rarity rarity || _currentSettings == null)
            return;
        // Without an asset for this pair, the base view is not called and the console gets a
        // message.
        if (_currentSettings.GetBackgroundAsset(_backgroundType, rarity) is { } picture)
            base.SetOutput(picture.RuntimeKey);
        else
            EngineConsole.Write($"Cant find asset {_backgroundType} {rarity}");
    }
}
