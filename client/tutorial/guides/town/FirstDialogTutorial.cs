namespace Korvo.Tutorial;

/// <summary>A tutorial that shows no hints, and ends when its script ends.</summary>
[Unused]
public sealed class FirstDialogTutorial : UberTutorialUnit;
