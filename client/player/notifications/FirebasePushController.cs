namespace Korvo.Services;

/// <summary>The connection to the push service. A desktop has none, so there is never a token.</summary>
public sealed class FirebasePushController(IPushNotificationsController pushNotificationsController)
{
    public static string FirebaseToken => "";
    public bool IsPushNotificationsEnabled => pushNotificationsController.IsHavePermission();
}
