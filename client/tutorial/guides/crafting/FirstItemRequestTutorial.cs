namespace Korvo.Tutorial;

/// <summary>The tutorial for the player's first negotiation.</summary>
[Unused]
public sealed class FirstItemRequestTutorial : BaseItemRequestTutorial;
