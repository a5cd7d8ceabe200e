namespace Korvo.Tutorial;

/// <summary>A tutorial that only waits for its script to end.</summary>
[Unused]
public sealed class FirstDialogTutorial : UberTutorialUnit;
