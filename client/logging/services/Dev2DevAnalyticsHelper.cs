namespace Korvo.Logging;

using Korvo.Const;
using Korvo.Game.Player;

/// <summary>Provides the player's currencies, power and level for analytics events.</summary>
public sealed class Dev2DevAnalyticsHelper
{
    /// <summary>The value that is sent if there is no town hall, and during the first battles.</summary>
    const int NoLevel = -1;

    readonly Player _player;

    public Dev2DevAnalyticsHelper(Player player)
    {
        _player = player;
        _ = new Dev2DevHelper(GetDataForAnalytics); // Registers itself. All events use it from now on.
    }

    /// <summary>Returns the values in the given order. Unknown keys are skipped.</summary>
    /// <param name="currencies">The ids of currencies, and the keys of the power and the level.</param>
    public OrderedDictionary<string, long> GetDataForAnalytics(IReadOnlyList<string> currencies)
    {
        var data = new OrderedDictionary<string, long>();
        foreach (string key in currencies)
            if (GetValue(key) is { } value)
                data[key] = value;
        return data;
    }

    long? GetValue(string key)
    {
        if (_player.PlayerCurrencies.GetCurrencyItem(key) is { } currency)
            return currency.Count.Value;
        return key switch
        {
            Dev2DevHelper.POWER_FIELD_NAME => _player.UnitStorage.UnitsPower, // Of all heroes.
            Dev2DevHelper.USER_POWER_FIELD_NAME => _player.UnitStorage.UnitsPowerForDeck, // Of the strongest heroes.
            Dev2DevHelper.LEVEL_FIELD_NAME => TownLevel,
            _ => null,
        };
    }

    long TownLevel =>
        _player.AccountInfo.TutorialStep.Value == TutorialType.PreHard
            ? NoLevel
            : _player.Houses.TownHall?.Level.Value ?? NoLevel;
}
