namespace Korvo.Logging;

/// <summary>
/// The catalogue of named events: one operation for each, called on <see cref="VantorLog.PrecreatedLogs"/> by whoever
/// notices the event. Parameters keep the order in which they are written here; names with odd spellings are known so
/// to those who read the statistics.
/// </summary>
public static partial class LogExtension
{
    public const string SHOW = "Show";
    public const string HIDE = "Hide";
    public const string EQUIPPED = "Equipped";
    public const string UNEQUIPPED = "Unequipped";

    public static void SendDev2DevCustomEvent(string eventName, OrderedDictionary<string, object> customParameters) =>
        Dev2DevController.SendCustomEvent(eventName, customParameters);

    /// <summary>
    /// Adds how far the player has come: the town hall's level, and for a battle the heroes' power too.
    /// </summary>
    public static void FillBalanceCurrencies(OrderedDictionary<string, object> customParameters, bool isBattle)
    {
        var balances = isBattle
            ? Dev2DevHelper.Singleton.GetBattleCurrencyForAnalytics()
            : Dev2DevHelper.Singleton.GetCurrencyForAnalytics();
        foreach (var (key, value) in balances ?? [])
            customParameters[key] = value;
    }

    /// <summary>Key, value text, key, value text and so on, in the order of the parameters.</summary>
    public static string[] ConvertParameters(OrderedDictionary<string, object> parameters) =>
        [.. parameters.SelectMany(parameter => new[] { parameter.Key, parameter.Value?.ToString() })];

    /// <summary>The way back; a last key without a value is left out.</summary>
    internal static OrderedDictionary<string, object> ReadParameters(string[] data)
    {
        var parameters = new OrderedDictionary<string, object>();
        for (int i = 1; i < data.Length; i += 2)
            parameters[data[i - 1]] = data[i];
        return parameters;
    }

    // What the events carry: their own values, and how far the player has come.

    static OrderedDictionary<string, object> Values(params ReadOnlySpan<(string Key, object Value)> values)
    {
        var parameters = new OrderedDictionary<string, object>();
        foreach (var (key, value) in values)
            parameters[key] = value;
        return parameters;
    }

    /// <summary>Parameters keep their order on the way: most events tell the balance last.</summary>
    static OrderedDictionary<string, object> ValuesAndBalance(params ReadOnlySpan<(string Key, object Value)> values)
    {
        var parameters = Values(values);
        FillBalanceCurrencies(parameters, isBattle: false);
        return parameters;
    }

    /// <summary>Some events tell the balance first.</summary>
    static OrderedDictionary<string, object> BalanceAndValues(params ReadOnlySpan<(string Key, object Value)> values)
    {
        var parameters = ValuesAndBalance();
        foreach (var (key, value) in values)
            parameters[key] = value;
        return parameters;
    }

    /// <summary>The heroes' part is made by the battle; null where a battle has none.</summary>
    static OrderedDictionary<string, object> BattleValues(
        IReadOnlyDictionary<string, string> heroes,
        params ReadOnlySpan<(string Key, object Value)> values
    )
    {
        var parameters = Values(values);
        FillBalanceCurrencies(parameters, isBattle: true);
        if (heroes != null)
            foreach (var (key, value) in heroes)
                parameters[key] = value;
        return parameters;
    }

    static string OrNone(string text) => string.IsNullOrEmpty(text) ? "none" : text;

    // Who hears of an event, from the fewest to the most.

    /// <summary>The log, but not the engine's console.</summary>
    static void Note(LogCategory category, string command, params string[] data) =>
        VantorLog.Log(category, LogParameters.AddLogCommandStatic(command).ChangeSendEngineLog(false), data);

    /// <summary>The log.</summary>
    static void Show(LogCategory category, string command, params string[] data) =>
        VantorLog.Log(category, LogParameters.AddLogCommandStatic(command), data);

    /// <summary>The log and, by way of it, the attribution service.</summary>
    static void Attribute(LogCategory category, string command, params string[] data) =>
        VantorLog.Log(category, LogParameters.AddLogCommandStatic(command).ChangeSendAppsFlyer(true), data);

    /// <summary>The same for an event without values.</summary>
    static void Attribute(string command, bool isLogged) =>
        VantorLog.Log(
            LogCategory.SYSTEM,
            "",
            LogParameters.AddLogCommandStatic(command).ChangeSendAppsFlyer(true).ChangeSendQuibrelLog(isLogged)
        );

    /// <summary>The analytics service.</summary>
    static void Send(string name, OrderedDictionary<string, object> values) => SendDev2DevCustomEvent(name, values);

    /// <summary>The analytics service, the log and the attribution service.</summary>
    static void Report(string name, OrderedDictionary<string, object> values)
    {
        Send(name, values);
        Attribute(LogCategory.PLAYER_STATE, name, ConvertParameters(values));
    }

    /// <summary>Everybody: a payment in a currency of the game.</summary>
    static void ReportPayment(string name, OrderedDictionary<string, object> values, bool isAttributed = true)
    {
        Send(name, values);
        string[] data = ConvertParameters(values);
        VantorLog.Log(
            LogCategory.PAYMENT,
            LogParameters.AddLogCommandStatic(name).ChangeSendAppsFlyer(isAttributed),
            data
        );
        FirebaseController.SendCustom(name, data);
    }
}
