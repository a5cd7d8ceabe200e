namespace Korvo.Logging;

/// <summary>
/// One method for each analytics event, called on <see cref="VantorLog.PrecreatedLogs"/>. Existing statistics depend on
/// the order of the parameters and on misspelled names, so do not change them.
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
    /// Adds the balance, which most events contain: the level of the town hall and, for a battle, the power of the
    /// heroes.
    /// </summary>
    public static void FillBalanceCurrencies(OrderedDictionary<string, object> customParameters, bool isBattle)
    {
        var balances = isBattle
            ? Dev2DevHelper.Singleton.GetBattleCurrencyForAnalytics()
            : Dev2DevHelper.Singleton.GetCurrencyForAnalytics();
        // Null if the player's model does not exist yet.
        foreach (var (key, value) in balances ?? [])
            customParameters[key] = value;
    }

    /// <summary>Converts the parameters to a list in which keys and values alternate.</summary>
    public static string[] ConvertParameters(OrderedDictionary<string, object> parameters) =>
        [.. parameters.SelectMany(parameter => new[] { parameter.Key, parameter.Value?.ToString() })];

    /// <summary>
    /// Converts a list of alternating keys and values to parameters. Ignores a last key without a value.
    /// </summary>
    internal static OrderedDictionary<string, object> ReadParameters(string[] data)
    {
        var parameters = new OrderedDictionary<string, object>();
        for (int i = 1; i < data.Length; i += 2)
            parameters[data[i - 1]] = data[i];
        return parameters;
    }

    // ---- the parameters of the events ----

    static OrderedDictionary<string, object> Values(params ReadOnlySpan<(string Key, object Value)> values)
    {
        var parameters = new OrderedDictionary<string, object>();
        foreach (var (key, value) in values)
            parameters[key] = value;
        return parameters;
    }

    /// <summary>Creates parameters with the balance at the end, as the statistics of most events expect.</summary>
    static OrderedDictionary<string, object> CreateParametersWithBalance(
        params ReadOnlySpan<(string Key, object Value)> values
    )
    {
        var parameters = Values(values);
        FillBalanceCurrencies(parameters, isBattle: false);
        return parameters;
    }

    /// <summary>Creates parameters with the balance at the start, as the statistics of some events expect.</summary>
    static OrderedDictionary<string, object> CreateParametersAfterBalance(
        params ReadOnlySpan<(string Key, object Value)> values
    )
    {
        var parameters = CreateParametersWithBalance();
        foreach (var (key, value) in values)
            parameters[key] = value;
        return parameters;
    }

    /// <param name="heroes">The values of the heroes, provided by the battle; null if the event has none.</param>
    static OrderedDictionary<string, object> CreateBattleParameters(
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

    static string ToTextOrNone(string text) => string.IsNullOrEmpty(text) ? "none" : text;

    // ---- sending to the log and the services ----
    //
    // An x in brackets depends on the arguments.
    //
    //                       log   attribution   analytics   crash reports
    // Show, LogQuietly       x
    // SendToAttribution     (x)        x
    // Send                                          x
    // Report                 x         x            x
    // ReportFeatureUse      (x)        x            x             x
    // ReportPayment          x        (x)           x             x
    // FirebaseController                                          x

    /// <summary>Logs the event, but does not print it to the engine's console.</summary>
    static void LogQuietly(LogCategory category, string command, params string[] data) =>
        VantorLog.Log(category, LogParameters.AddLogCommandStatic(command).ChangeSendEngineLog(false), data);

    /// <summary>Logs the event.</summary>
    static void Show(LogCategory category, string command, params string[] data) =>
        VantorLog.Log(category, LogParameters.AddLogCommandStatic(command), data);

    /// <summary>Logs the event, and sends it to the attribution service.</summary>
    static void SendToAttribution(LogCategory category, string command, params string[] data) =>
        VantorLog.Log(category, LogParameters.AddLogCommandStatic(command).ChangeSendAppsFlyer(true), data);

    /// <summary>Sends an event without values to the attribution service.</summary>
    /// <param name="isLogged">Whether the log collector gets the event too.</param>
    static void SendToAttribution(string command, bool isLogged) =>
        VantorLog.Log(
            LogCategory.SYSTEM,
            "",
            LogParameters.AddLogCommandStatic(command).ChangeSendAppsFlyer(true).ChangeSendQuibrelLog(isLogged)
        );

    /// <summary>Sends the event to the analytics service.</summary>
    static void Send(string name, OrderedDictionary<string, object> values) => SendDev2DevCustomEvent(name, values);

    /// <summary>Sends the event to the analytics service, the log and the attribution service.</summary>
    static void Report(string name, OrderedDictionary<string, object> values)
    {
        Send(name, values);
        SendToAttribution(LogCategory.PLAYER_STATE, name, ConvertParameters(values));
    }

    /// <summary>Sends a payment in a currency of the game to all services and the log.</summary>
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
