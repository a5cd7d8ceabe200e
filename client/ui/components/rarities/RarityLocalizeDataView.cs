/*
 * Looks up the localization key for the bound rarity and the authored wording in the settings kept
 * by the base class, then writes its translation; without a Rarity or settings, the text is left
 * alone.
 */
namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Settings;
using Korvo.UI.LocalizationCompoponents;

/// <summary>Shows the name of a rarity.</summary>
public sealed class RarityLocalizeDataView : UISettingsDataView
{
    [Authored("writes")]
    UniversalTextComponent _textComponent;

    [Authored("wording")]
    UISettings.RarityLocalizationTypes _type;

    protected override void SetOutput(object obj)
    {
        if (obj is Rarity rarity && _currentSettings != null)
            _textComponent.SetText(_currentSettings.GetRarityLocalizeKey(rarity, _type).Translate());
    }
}
