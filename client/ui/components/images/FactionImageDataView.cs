namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Settings;
using static Korvo.Settings.UISettings;

/// <summary>Shows one type of image for a faction. If there is none, the previous image stays.</summary>
public sealed class FactionImageDataView : ImageDataView
{
    [Authored("kind")]
    FactionAssetTypes _assetType;
    UISettings _currentSettings;
    IDisposable _subsription;

    [Inject]
    void Construct(SpecialReactiveProperty<UISettings> settings) =>
        _subsription = settings.Subscribe(value => _currentSettings = value ?? _currentSettings);

    protected override void Created()
    {
        base.Created();
        SetCrossfadeMode(crossfadeOnlyIfSpriteIsNull: true);
    }

    protected override void LetGo() => _subsription?.Dispose();

    protected override void SetOutput(object value)
    {
        if (value is FactionType faction && _currentSettings?.GetAsset(_assetType, faction) is { } picture)
            base.SetOutput(picture.RuntimeKey);
        else
            OnLoadComplete(); // The window must not wait for an image that never loads.
    }
}
