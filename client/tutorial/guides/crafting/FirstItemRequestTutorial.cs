namespace Korvo.Tutorial;

/// <summary>The first time that the player haggles.</summary>
[Unused]
public sealed class FirstItemRequestTutorial : BaseItemRequestTutorial;
