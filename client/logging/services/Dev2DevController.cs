namespace Korvo.Logging;

/// <summary>
/// Starts the analytics service, and sends events to it. Events from before the start are stored, and sent afterwards.
/// </summary>
public sealed class Dev2DevController
{
    /// <summary>
    /// The service's keys for this game. A build that uses the real service must set those for its platform. So far, only
    /// the keys for Windows and macOS are read.
    /// </summary>
    public static string ANDROID_APP_ID = "",
        ANDROID_TEST_APP_ID = "",
        IOS_APP_ID = "",
        IOS_TEST_APP_ID = "",
        MAC_APP_ID = "",
        MAC_TEST_APP_ID = "",
        WINDOWS_APP_ID = "",
        WINDOWS_TEST_APP_ID = "";

    static readonly PendingCalls _waitingEvents = new();
    static bool _wasInited;

    string _appsflyerId;
    string _accountId;

    static IAnalyticsService Service => OutsideServices.Analytics;

    /// <summary>
    /// Starts the service, unless the player has declined statistics. If the service is already running, which happens
    /// after a restart, only changes the player's id and level.
    /// </summary>
    public void Init(
        string applicationVersion,
        string userId,
        string accountId,
        int level,
        string appsflyerId,
        bool isTester
    )
    {
        if (!OutsideServices.IsStatisticsAllowed)
            return;
        if (_wasInited)
        {
            if (Service.UserId == userId)
                return;
            Service.UserId = userId;
            Service.SetCurrentLevel(level);
            return;
        }

        _appsflyerId = appsflyerId;
        _accountId = accountId;
        Service.Start(GetAppKey(isTester), applicationVersion, userId, level, InitComplete);
    }

    public void InitComplete()
    {
        _wasInited = true;
        if (!string.IsNullOrEmpty(_appsflyerId))
            Service.SetUserCard("ad_tracker_id", _appsflyerId);
        if (!string.IsNullOrEmpty(_accountId))
            Service.SetUserCard("account_id", _accountId);
        _waitingEvents.InvokeAll();
    }

    public static void SendTutorial(int step) => Send("tutorial", step, () => Service.Tutorial(step));

    public static void SendLevelUp(int level) => Send("level up", level, () => Service.LevelUp(level));

    public static void SendRealCurrencyPayment(string orderId, double price, string productId, string currencyCode) =>
        Send(
            "payment",
            new
            {
                orderId,
                price,
                productId,
                currencyCode,
            },
            () => Service.RealCurrencyPayment(orderId, price, productId, currencyCode)
        );

    public static void SendCurrencyAccrual(int amount, string currencyName, string source)
    {
        if (amount > 0)
            Send(
                "income",
                new
                {
                    amount,
                    currencyName,
                    source,
                },
                () => Service.CurrencyAccrual(currencyName, amount, source)
            );
    }

    /// <param name="contextId">What the player has bought.</param>
    /// <param name="context">The kind of purchase.</param>
    public static void SendVirtualPayment(
        string contextId,
        IReadOnlyDictionary<string, int> resources,
        string context
    ) =>
        Send(
            "purchase",
            new
            {
                contextId,
                resources,
                context,
            },
            () => Service.VirtualCurrencyPayment(contextId, context, amount: 1, resources)
        );

    public static void SendCurrentBalance(IReadOnlyDictionary<string, long> balance) =>
        Send("balance", balance, () => Service.CurrentBalance(balance));

    public static void SendCustomEvent(string eventName, IReadOnlyDictionary<string, object> customParameters) =>
        Send(eventName, customParameters, () => Service.CustomEvent(eventName, KeepSupportedValues(customParameters)));

    static void Send(string eventName, object values, Action call)
    {
        if (!OutsideServices.RecordEventIfAllowed("analytics", eventName, values))
            return;
        if (_wasInited)
            call();
        else
            _waitingEvents.Add(call);
    }

    /// <summary>Removes values of types that the service does not support, and logs an error for each.</summary>
    static OrderedDictionary<string, object> KeepSupportedValues(IReadOnlyDictionary<string, object> parameters)
    {
        var known = new OrderedDictionary<string, object>();
        foreach (var (key, value) in parameters)
            if (value is int or long or float or double or string or bool)
                known.Add(key, value);
            else
                VantorLog.LogError(
                    LogCategory.SYSTEM,
                    "Dev2Dev does not support the type " + (value?.GetType().FullName ?? "{UNKNOWN TYPE}")
                );
        return known;
    }

    static string GetAppKey(bool isTester)
    {
        if (OperatingSystem.IsMacOS())
            return isTester ? MAC_TEST_APP_ID : MAC_APP_ID;
        return isTester ? WINDOWS_TEST_APP_ID : WINDOWS_APP_ID;
    }

    /// <summary>Resets the static state, for tests and tools.</summary>
    internal static void Reset()
    {
        _wasInited = false;
        _waitingEvents.Clear();
    }
}
