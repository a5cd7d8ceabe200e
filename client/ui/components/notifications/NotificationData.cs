namespace Korvo.UI;

/// <summary>A short message to the player.</summary>
public class NotificationData
{
    /// <summary>In the player's language.</summary>
    public string Text;
    /// <summary>Seconds.</summary>
    public float ShowTime = 2;
    /// <summary>The same text, coming again, is counted instead of dropped.</summary>
    public bool IsCanStack;
    int _stackCount = 1;

    public string ResultText => IsCanStack && _stackCount > 1 ? $"{Text} ({_stackCount})" : Text;

    public void IncreaseStackCount() => _stackCount++;
}
