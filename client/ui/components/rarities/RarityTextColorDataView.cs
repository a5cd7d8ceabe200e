/*
 * Colours a text by rarity, whichever arrives first, the value or the settings: SetOutput stores
 * the rarity, and OnSettingsArrived colours the text with the stored one.
 */
namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Settings;
using Korvo.UI.LocalizationCompoponents;

public sealed class RarityTextColorDataView : UISettingsDataView
{
    [Authored("colors")]
    UniversalTextComponent _text;

    [Authored("shade")]
    UISettings.ColorTextTypes borderTextType;

    Rarity _rarity;

    protected override void SetOutput(object obj)
    {
        if (obj is not Enum grade)
            return;
        _rarity = (Rarity)Convert.ToInt32(grade); // Any enum can be bound; only its number counts.
        if (_currentSettings != null)
            Recolor();
    }

    /// <summary>
    /// The base class sets _currentSettings before this call, so Recolor can use it unchecked.
    /// </summary>
    protected override void OnSettingsArrived() => Recolor();

    void Recolor() => _text.SetColor(_currentSettings.GetRarityColor(_rarity, borderTextType));
}
