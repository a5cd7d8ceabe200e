namespace Korvo.Tutorial;

/// <summary>Shows nothing, and ends with its script.</summary>
[Unused]
public sealed class FirstDialogTutorial : UberTutorialUnit;
