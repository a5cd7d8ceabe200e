namespace Korvo.UI;

/// <summary>
/// A short message to the player. Its class chooses its look; two with the same text are equal, whatever their classes.
/// </summary>
public class NotificationData
{
    static int _idGenerator;

    /// <summary>What it says, in the player's language.</summary>
    public string Text;

    /// <summary>Seconds.</summary>
    public float ShowTime = 2;

    /// <summary>Seconds for which it could be read in shows that were interrupted.</summary>
    public double ReadableFor;

    /// <summary>The same text, coming again, is counted instead of dropped.</summary>
    public bool IsCanStack;
    int _stackCount = 1;

    [Unused]
    public int NotificationId { get; } = _idGenerator++;
    public string ResultText => IsCanStack && _stackCount > 1 ? $"{Text} ({_stackCount})" : Text;

    public void IncreaseStackCount() => _stackCount++;

    public override bool Equals(object other) => other is NotificationData notification && notification.Text == Text;

    /// <summary>
    /// Not made of the text, which can still change. So notes that count as equal have different hashes, and no set or map
    /// would find one by the other.
    /// </summary>
    public override int GetHashCode() => base.GetHashCode();
}

/// <summary>Why something cannot be done. Its widget knows how long it stays.</summary>
public sealed class WarningNotificationData : NotificationData;

/// <summary>The text is the name of the quest.</summary>
public sealed class QuestCompleteNotificationData : NotificationData;

public sealed class NewQuestNotificationData : NotificationData;
