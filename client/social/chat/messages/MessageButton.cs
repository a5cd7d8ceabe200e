namespace Korvo.Social;

using Korvo.UI;

/// <summary>An action for a chat message. Views select the widget by the class of the button.</summary>
public class MessageButton(string name, Action onClick) : BaseButton(name, onClick);

public sealed class AddFriendButton(string name, Action onClick) : MessageButton(name, onClick);

public sealed class CancelSentFriendRequestButton(string name, Action onClick) : MessageButton(name, onClick);

/// <summary>
/// The button for a duel. It has its own widget class: otherwise, the second tap of a double tap could hit the button
/// that moves to its position.
/// </summary>
public sealed class DuelButton(string name, Action onClick) : MessageButton(name, onClick);

public sealed class DeleteButton(string name, Action onClick) : MessageButton(name, onClick);

public sealed class ComplaintButton(string name, Action onClick) : MessageButton(name, onClick);

public sealed class BanButton(string name, Action onClick, int seconds) : MessageButton(name, onClick)
{
    public int Seconds => seconds;
    public TimeSpan BanTime => TimeSpan.FromSeconds(seconds);
}
