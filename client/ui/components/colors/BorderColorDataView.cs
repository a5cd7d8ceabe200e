/*
 * Needs two inputs, which may arrive in either order: the settings from a subscription, and the
 * rarity from SetOutput. Each is stored and then triggers Recolor, which does nothing until both
 * are present.
 */
namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Settings;

/// <summary>Gives an image one of the colours of a rarity.</summary>
[Unused]
public sealed class BorderColorDataView : AbstractDataView
{
    /// <summary>The image to colour; by default the one on the same object.</summary>
    Image _img;
    /// <summary>
    /// Read only while _useBackgroundColors is false.
    /// </summary>
    UISettings.BorderTypes _borderType;
    bool _useBackgroundColors;

    IDisposable _subsription;
    UISettings _currentSettings;
    Rarity? _rarity;

    [Inject]
    void Construct(SpecialReactiveProperty<UISettings> uiSettings) =>
        _subsription = uiSettings.Subscribe(OnSettingsChanged);

    protected override void LetGo() => _subsription?.Dispose();

    void OnSettingsChanged(UISettings settings)
    {
        // A null keeps the previous settings, so a rarity that arrives later can still be
        // coloured.
        _currentSettings = settings ?? _currentSettings;
        Recolor();
    }

    protected override void SetOutput(object obj)
    {
        if (obj is not Rarity rarity)
            return;
        // Kept so that a later change of settings can recolour the image without new data.
        _rarity = rarity;
        Recolor();
    }

    void Recolor()
    {
        if (_rarity is not { } rarity || _currentSettings == null)
            return;
        _img ??= GetComponent<Image>();
        _img.Color = _useBackgroundColors
            ? _currentSettings.GetRarityBackgroundColor(rarity)
            : _currentSettings.GetRarityColor(rarity, _borderType);
    }
}
