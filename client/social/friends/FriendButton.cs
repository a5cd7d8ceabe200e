namespace Korvo.Social;

using Korvo.UI;

/// <summary>What can be done with another player, in the tooltip of his line.</summary>
public sealed class FriendButton(string name, Action onClick) : BaseButton(name, onClick);
