namespace Korvo.Services;

/// <summary>For platforms that require no permission for notifications.</summary>
public sealed class DefaultPushNotificationsController : IPushNotificationsController
{
    public void OpenSettings() { }

    public bool IsHavePermission() => true;
}
