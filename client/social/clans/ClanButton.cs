namespace Korvo.Social;

using Korvo.UI;

/// <summary>An action for a clan member or a request. Views select the style by the class of the button.</summary>
public class ClanButton(string name, Action onClick) : BaseButton(name, onClick);

/// <summary>An action that cannot be undone.</summary>
public sealed class RedClanButton(string name, Action onClick) : ClanButton(name, onClick);

[Unused]
public sealed class ClanDuelButton(string name, Action onClick) : ClanButton(name, onClick);
