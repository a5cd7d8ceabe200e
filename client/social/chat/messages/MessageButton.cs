namespace Korvo.Social;

using Korvo.UI;

/// <summary>What can be done with a message. The classes tell views how it should look.</summary>
public class MessageButton(string name, Action onClick) : BaseButton(name, onClick);

public sealed class AddFriendButton(string name, Action onClick) : MessageButton(name, onClick);

public sealed class CancelSentFriendRequestButton(string name, Action onClick) : MessageButton(name, onClick);

/// <summary>It has a button of its own, so what comes to its place when it goes is not taken for it.</summary>
public sealed class DuelButton(string name, Action onClick) : MessageButton(name, onClick);

public sealed class DeleteButton(string name, Action onClick) : MessageButton(name, onClick);

public sealed class ComplaintButton(string name, Action onClick) : MessageButton(name, onClick);

public sealed class BanButton(string name, Action onClick, int seconds) : MessageButton(name, onClick)
{
    public int Seconds => seconds;
    public TimeSpan BanTime => TimeSpan.FromSeconds(seconds);
}
