namespace Korvo.Services;

using Korvo.Engine;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;

/// <summary>
/// Sends the device's token for push notifications to the server, and forwards the help desk's messages.
/// </summary>
/// <remarks>The push service can call back on any thread. Clock.NextFrame continues on the main thread.</remarks>
public sealed class FirebasePushController(
    IPushNotificationsController pushNotificationsController,
    IPushService pushService,
    RemoteCommunication remoteCommunication,
    MetaServerInitController metaServerInitController,
    IHelpDesk helpDesk
) : IDisposable
{
    /// <summary>
    /// The push service's token for this device. It is static, so that it is still known after a restart of the game.
    /// </summary>
    public static string FirebaseToken { get; private set; } = "";

    public bool IsPushNotificationsEnabled => pushNotificationsController.IsHavePermission();

    /// <summary>Called during the start of the game, before the login.</summary>
    public void Init() =>
        TryRun(() =>
        {
            pushService.MessageReceived += OnMessageReceived;
            pushService.TokenReceived += UseTokenInNextFrame;
            if (FirebaseToken == "")
                pushService.RequestPermission(() => Clock.NextFrame(RequestToken));
        });

    void RequestToken() =>
        TryRun(() =>
        {
            VantorLog.Log(LogCategory.INIT, "Get token async");
            pushService.GetToken(UseTokenInNextFrame);
        });

    public void Dispose() =>
        TryRun(() =>
        {
            pushService.MessageReceived -= OnMessageReceived;
            pushService.TokenReceived -= UseTokenInNextFrame;
        });

    /// <summary>Runs a step, and only logs exceptions, because the game works without the push service.</summary>
    static void TryRun(Action step)
    {
        try
        {
            step();
        }
        catch (Exception e)
        {
            VantorLog.Log(LogCategory.INIT, "Firebase not available: " + e.Message);
        }
    }

    void UseTokenInNextFrame(string token) => Clock.NextFrame(() => TokenReceived(token));

    void TokenReceived(string token)
    {
        Secrets.Add(token);
        VantorLog.Log(LogCategory.INIT, $"Received a registration token for {SystemInfo.Current.Platform}");
        FirebaseToken = token;
        if (metaServerInitController.IsInited) // Otherwise, the login will send both values.
        {
            bool isAllowed = IsPushNotificationsEnabled;
            remoteCommunication.InvokeEvent(RemoteEventName.update_push_token, new PushTokenModel(token));
            remoteCommunication.InvokeEvent(
                RemoteEventName.enable_notification,
                new EnableNotificationModel { IsEnable = isAllowed }
            );
            VantorLog.Log(LogCategory.INIT, "IsPushPermissionEnabled: " + isAllowed);
        }
        if (!helpDesk.IsSupported)
            return;
        helpDesk.RegisterPushToken(token);
        VantorLog.Log(LogCategory.INIT, "Registered the token with the help desk");
    }

    void OnMessageReceived(PushMessage message)
    {
        VantorLog.Log(LogCategory.INIT, "Received a new message from: " + message.From);
        if (message.Data.GetValueOrDefault("origin") == "helpshift")
            helpDesk.HandlePush(new(message.Data));
    }
}
