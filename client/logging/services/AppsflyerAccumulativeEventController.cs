namespace Korvo.Logging;

using System.Globalization;
using Korvo.Game.Player;

/// <summary>
/// Counts how often the player has used a feature, on all devices together. Only reports certain numbers.
/// </summary>
public sealed class AppsflyerAccumulativeEventController
{
    const string ACCOUNT_INFO_APPSFLYER = "af_{0}";

    /// <summary>The service of the running game, for callers that do not have it. A restart replaces it.</summary>
    static AppsflyerAccumulativeEventController _instance;

    readonly Dictionary<string, int[]> _events = new()
    {
        ["grind"] = [1, 5, 25],
        ["pvp"] = [1, 10, 100],
        ["tower"] = [1, 5, 25],
        ["craft"] = [1, 50, 500],
        ["merge"] = [1, 10, 100],
        ["tech"] = [1, 5, 25],
        ["item_customization"] = [1, 5, 25],
        ["shop_view"] = [1, 5, 10],
        ["offer_view"] = [1, 5, 10],
    };
    readonly AccountInfoStorage _accountInfoStorage;

    public AppsflyerAccumulativeEventController(AccountInfoStorage accountInfoStorage)
    {
        _accountInfoStorage = accountInfoStorage;
        _instance = this;
    }

    /// <summary>Adds one use of the feature.</summary>
    public static void Event(string eventName) => _instance.Count(eventName);

    void Count(string eventName)
    {
        if (!_events.TryGetValue(eventName, out int[] thresholds))
        {
            VantorLog.LogError(LogCategory.SYSTEM, "Cannot find event " + eventName);
            return;
        }

        string key = string.Format(ACCOUNT_INFO_APPSFLYER, eventName);
        string before = _accountInfoStorage.GetValue(key, "0");
        if (!int.TryParse(before, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int count))
            return;

        count++;
        if (thresholds.Contains(count))
            VantorLog.PrecreatedLogs.SendAppsflyerAccumulativeEvent(eventName, count);
        _accountInfoStorage.SetValue(key, count.ToString(CultureInfo.InvariantCulture), ignoreIfEquals: false);
    }
}
