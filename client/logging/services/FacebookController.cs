namespace Korvo.Logging;

using Korvo.Engine;

/// <summary>
/// Sends events and purchases to the social network. Ignores errors, because the game works without it.
/// </summary>
public static class FacebookController
{
    /// <summary>Starts the service if necessary, and reports that the player has started the game.</summary>
    public static void Init() =>
        IgnoreErrors(() =>
        {
            if (OutsideServices.SocialNetwork.IsInitialized)
                ActivateApp();
            else
                OutsideServices.SocialNetwork.Init(
                    onEnd: Started,
                    // The game pauses while a page of the network covers it.
                    onShown: isGameShown => Clock.TimeScale = isGameShown ? 1 : 0
                );
        });

    public static void SendLogEvent(string eventName, IReadOnlyDictionary<string, object> parameters = null)
    {
        if (OutsideServices.RecordEventIfAllowed("social network", eventName, parameters))
            IgnoreErrors(() => OutsideServices.SocialNetwork.SendEvent(eventName, parameters));
    }

    [Unused]
    public static void SendLogPurchase(decimal price, string currency, IReadOnlyDictionary<string, object> parameters)
    {
        var record = new
        {
            price,
            currency,
            parameters,
        };
        if (OutsideServices.RecordEventIfAllowed("social network", "purchase", record))
            IgnoreErrors(() => OutsideServices.SocialNetwork.SendPurchase(price, currency, parameters));
    }

    static void Started()
    {
        if (OutsideServices.SocialNetwork.IsInitialized)
            ActivateApp();
        else
            EngineConsole.Write("The social network's service did not start.");
    }

    static void ActivateApp()
    {
        if (OutsideServices.RecordEventIfAllowed("social network", "activation"))
            IgnoreErrors(OutsideServices.SocialNetwork.ActivateApp);
    }

    static void IgnoreErrors(Action call)
    {
        try
        {
            call();
        }
        catch (Exception)
        {
            // Not reported, because the game works without this service.
        }
    }
}
