namespace Korvo.Services;

/// <summary>
/// The permission to send notifications. The player gives it in the settings of the operating system.
/// </summary>
public interface IPushNotificationsController
{
    void OpenSettings();
    bool IsHavePermission();
}
