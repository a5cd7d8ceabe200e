namespace Korvo.Services;

/// <summary>For systems that do not ask.</summary>
public sealed class DefaultPushNotificationsController : IPushNotificationsController
{
    public void OpenSettings() { }

    public bool IsHavePermission() => true;
}
