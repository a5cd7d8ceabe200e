namespace Korvo.Services;

/// <summary>The implementation for platforms that do not require permission for notifications.</summary>
public sealed class DefaultPushNotificationsController : IPushNotificationsController
{
    public void OpenSettings() { }

    public bool IsHavePermission() => true;
}
