namespace Korvo.Social;

using Korvo.UI;

/// <summary>An action on the card of another player.</summary>
public class FriendButton(string name, Action onClick) : BaseButton(name, onClick);

/// <summary>An action that ends a friendship.</summary>
public sealed class PartingButton(string name, Action onClick) : FriendButton(name, onClick);
