namespace Korvo.UI;

/// <summary>A short message to the player.</summary>
public class NotificationData
{
    /// <summary>In the player's language.</summary>
    public string Text;
    /// <summary>Seconds.</summary>
    public float ShowTime;
}
