namespace Korvo.Social;

using Korvo.UI;

/// <summary>What can be done with a member or a request. The classes tell views how it should look.</summary>
public class ClanButton(string name, Action onClick) : BaseButton(name, onClick);

/// <summary>Something that cannot be undone.</summary>
public sealed class RedClanButton(string name, Action onClick) : ClanButton(name, onClick);

[Unused]
public sealed class ClanDuelButton(string name, Action onClick) : ClanButton(name, onClick);
