namespace Korvo.Services;

/// <summary>The permission to send notifications, which the player gives in the settings of his system.</summary>
public interface IPushNotificationsController
{
    void OpenSettings();
    bool IsHavePermission();
}
