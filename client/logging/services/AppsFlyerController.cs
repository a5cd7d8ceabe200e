namespace Korvo.Logging;

using Korvo.Engine;

/// <summary>
/// Starts the attribution service once per process, and sends events to it. Its state is static, because the service
/// outlasts a restart of the game. If another player signs in later, the service keeps the first one.
/// </summary>
public sealed class AppsFlyerController
{
    /// <summary>The service's keys for this game. A build that uses the real service must set them.</summary>
    public static string DEV_KEY = "",
        IOS_APP_ID = "";

    static readonly PendingCalls _waitingEvents = new();
    static bool _wasInited;

    public string AppsFlyerId => OutsideServices.Attribution.DeviceId;

    /// <summary>Starts the service and sends the waiting events, if the player allows statistics.</summary>
    public void Init(string userId, string firebaseToken)
    {
        if (_wasInited || !OutsideServices.IsStatisticsAllowed)
            return;

        new SceneObject("AppsflyerHelper").AddComponent<AppsflyerHelper>();

        var service = OutsideServices.Attribution;
        service.StartAdRevenue();
        service.SetDebug(false);
        service.SetCustomerUserId(userId);
        service.Start(DEV_KEY, IOS_APP_ID);
        _wasInited = true;
        service.SetUninstallToken(firebaseToken);
        _waitingEvents.InvokeAll();
    }

    /// <param name="values">Null for an event without values.</param>
    internal static void SendEvent(string eventName, IReadOnlyDictionary<string, string> values)
    {
        // Not recorded here, because EventRecorder receives these events as log records.
        if (OutsideServices.IsStatisticsAllowed)
            Send(() => OutsideServices.Attribution.SendEvent(eventName, values));
    }

    [Unused]
    internal static void SendAdRevenue(
        string network,
        string mediationNetwork,
        double revenue,
        string currency,
        IReadOnlyDictionary<string, string> values
    )
    {
        if (OutsideServices.RecordEventIfAllowed("attribution", "ad revenue", values))
            Send(() => OutsideServices.Attribution.SendAdRevenue(network, mediationNetwork, revenue, currency, values));
    }

    static void Send(Action call)
    {
        if (_wasInited)
            call();
        else
            _waitingEvents.Add(call);
    }

    /// <summary>Resets the static state, for tests and tools.</summary>
    internal static void Reset()
    {
        _wasInited = false;
        _waitingEvents.Clear();
    }
}
