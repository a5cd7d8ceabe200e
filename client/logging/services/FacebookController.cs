namespace Korvo.Logging;

/// <summary>Sends events and purchases to the social network. Nobody depends on it, so its failures are of no interest.</summary>
public static class FacebookController
{
    public static void SendLogEvent(string eventName, IReadOnlyDictionary<string, object> parameters = null)
    {
        if (OutsideServices.Allow("social network", eventName, parameters)) Try(() => OutsideServices.SocialNetwork.SendEvent(eventName, parameters));
    }

    public static void SendLogPurchase(decimal price, string currency, IReadOnlyDictionary<string, object> parameters)
    {
        if (OutsideServices.Allow("social network", "purchase", parameters)) Try(() => OutsideServices.SocialNetwork.SendPurchase(price, currency, parameters));
    }

    static void Try(Action call)
    {
        try { call(); }
        catch (Exception) { }
    }
}
