namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Settings;

/// <summary>Gives the wings of a window the colour of a rarity or a league, or a colour from the data.</summary>
public sealed class WingsColorDataView : UISettingsDataView
{
    public enum WingsType
    {
        Rarity = 0,
        League = 1,
        Color = 2,
    }

    [Authored("images")]
    List<Image> _targetImages;

    [Authored("by")]
    WingsType _wingsType;

    /// <summary>A rarity, the id of a league or a colour, according to <see cref="_wingsType"/>.</summary>
    object _colorObject;

    protected override void SetOutput(object obj)
    {
        if (obj == null)
            return;
        _colorObject = obj;
        Recolor();
    }

    protected override void OnSettingsArrived() => Recolor();

    void Recolor()
    {
        if (_colorObject == null || _targetImages == null || GetColor() is not { } color)
            return;
        foreach (var image in _targetImages)
            image.Color = color;
    }

    Color? GetColor()
    {
        switch (_wingsType)
        {
            case WingsType.Rarity:
                return _currentSettings?.GetRarityColor((Rarity)_colorObject, UISettings.BorderTypes.Wings);
            case WingsType.League:
                return _currentSettings?.GetLeagueConfig((string)_colorObject)?.TierWingsColor;
            case WingsType.Color:
                return (Color)_colorObject;
            default:
                VantorLog.LogError(LogCategory.DATA_VIEW, $"Unknown wings type {_wingsType}");
                return default(Color);
        }
    }
}
