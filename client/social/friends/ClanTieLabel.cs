namespace Korvo.Social;

using Korvo.UI;

/// <summary>A word that stands among the buttons of a player's line.</summary>
public sealed class ClanTieLabel(string name) : BaseButton(name, null);
