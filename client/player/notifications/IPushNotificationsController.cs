namespace Korvo.Services;

/// <summary>The system's say in whether the game may send notifications.</summary>
public interface IPushNotificationsController
{
    void OpenSettings();
    bool IsHavePermission();
}
