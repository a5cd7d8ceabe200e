namespace Korvo.Social;

using Korvo.UI;

/// <summary>An action for a chat message. Views choose its widget by its class.</summary>
public class MessageButton(string name, Action onClick) : BaseButton(name, onClick);

public sealed class AddFriendButton(string name, Action onClick) : MessageButton(name, onClick);

public sealed class CancelSentFriendRequestButton(string name, Action onClick) : MessageButton(name, onClick);

/// <summary>Has its own widget, so that a double tap does not hit the button that moves up in its place.</summary>
public sealed class DuelButton(string name, Action onClick) : MessageButton(name, onClick);

public sealed class DeleteButton(string name, Action onClick) : MessageButton(name, onClick);

public sealed class ComplaintButton(string name, Action onClick) : MessageButton(name, onClick);

public sealed class BanButton(string name, Action onClick, int seconds) : MessageButton(name, onClick)
{
    public int Seconds => seconds;
    public TimeSpan BanTime => TimeSpan.FromSeconds(seconds);
}
