namespace Korvo.Tutorial;

/// <summary>The first time that the player haggles.</summary>
public sealed class FirstItemRequestTutorial : BaseItemRequestTutorial;
