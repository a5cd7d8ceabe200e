namespace Korvo.Logging;

using Korvo.Engine;

/// <summary>
/// Starts the attribution service, once in the life of the process, and sends it the player's milestones.
/// </summary>
public sealed class AppsFlyerController
{
    /// <summary>The keys of the account; a build with a real service brings them.</summary>
    public static string DEV_KEY = "",
        IOS_APP_ID = "";

    static readonly WaitingCalls _waitingEvents = new();
    static bool _wasInited;

    public string AppsFlyerId => OutsideServices.Attribution.DeviceId;

    /// <summary>The service learns nothing of a player who has declined statistics, not even that he plays.</summary>
    public void Init(string userId, string firebaseToken)
    {
        if (_wasInited || !OutsideServices.IsStatisticsAllowed)
            return;
        new SceneObject("AppsflyerHelper").Add<AppsflyerHelper>();
        var service = OutsideServices.Attribution;
        service.StartAdRevenue();
        service.SetDebug(false);
        service.SetCustomerUserId(userId);
        service.Start(DEV_KEY, IOS_APP_ID);
        _wasInited = true;
        service.SetUninstallToken(firebaseToken);
        _waitingEvents.MakeAll();
    }

    /// <summary>The values are null for an event without any.</summary>
    internal static void SendEvent(string eventName, IReadOnlyDictionary<string, string> values)
    {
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
        if (OutsideServices.Allow("attribution", "ad revenue", values))
            Send(() => OutsideServices.Attribution.SendAdRevenue(network, mediationNetwork, revenue, currency, values));
    }

    static void Send(Action call)
    {
        if (_wasInited)
            call();
        else
            _waitingEvents.Add(call);
    }

    /// <summary>As if the process had just started.</summary>
    internal static void Reset()
    {
        _wasInited = false;
        _waitingEvents.Clear();
    }
}
