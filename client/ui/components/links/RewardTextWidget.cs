/*
 * Fills the text once, when the component starts, with the configuration value whose name is set
 * in the template, so later changes of the configuration are not shown.
 */
namespace Korvo.UI;

using System.Globalization;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Settings;
using Korvo.UI.LocalizationCompoponents;

/// <summary>Shows the amount of a reward. The amount is in the game's configuration.</summary>
public sealed class RewardTextWidget : Component
{
    const string PRICE_FORMAT = "+ {0}";

    [Authored("words")]
    UniversalTextComponent _text;

    [Authored("amount")]
    string urlNameFromConfig;
    SpecialReactiveProperty<GameConfig> _gameConfig;

    [Inject]
    void Construct(SpecialReactiveProperty<GameConfig> gameConfig) => _gameConfig = gameConfig;

    /// <summary>
    /// The invariant culture keeps the decimal point the same on each device: 2.5 is formatted as
    /// "+ 2.5".
    /// </summary>
    protected override void Started() =>
        _text.SetText(string.Format(CultureInfo.InvariantCulture, PRICE_FORMAT, _gameConfig.Value[urlNameFromConfig]));
}
