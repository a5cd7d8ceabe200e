namespace Korvo.UI;

/// <summary>
/// A short message to the player. Its class determines how it looks. Messages with the same text are equal, even if
/// their classes differ.
/// </summary>
public class NotificationData
{
    static int _idGenerator;

    /// <summary>In the player's language.</summary>
    public string Text;

    /// <summary>In seconds.</summary>
    public float ShowTime = 2;

    /// <summary>For how many seconds the message was readable before it was interrupted.</summary>
    public double ReadableFor;

    /// <summary>Whether the message shows how often it was repeated.</summary>
    public bool IsCanStack;
    int _stackCount = 1;

    [Unused]
    public int NotificationId { get; } = _idGenerator++;
    public string ResultText => IsCanStack && _stackCount > 1 ? $"{Text} ({_stackCount})" : Text;

    public void IncreaseStackCount() => _stackCount++;

    public override bool Equals(object other) => other is NotificationData notification && notification.Text == Text;

    /// <summary>
    /// Depends on the object, not on the text, because the text can still change. So equal messages can have different
    /// hash codes: do not use them as keys of a set or a dictionary.
    /// </summary>
    public override int GetHashCode() => base.GetHashCode();
}

/// <summary>Says why something is not possible. How long it is shown depends on its widget.</summary>
public sealed class WarningNotificationData : NotificationData;

/// <summary>The text is the name of the quest.</summary>
public sealed class QuestCompleteNotificationData : NotificationData;

public sealed class NewQuestNotificationData : NotificationData;
