namespace Korvo.Social;

using Korvo.UI;

/// <summary>What can be done with another player, on his card.</summary>
public class FriendButton(string name, Action onClick) : BaseButton(name, onClick);

/// <summary>One that ends a friendship.</summary>
public sealed class PartingButton(string name, Action onClick) : FriendButton(name, onClick);
