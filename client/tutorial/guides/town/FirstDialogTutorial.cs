namespace Korvo.Tutorial;

/// <summary>A tutorial without any hints. It ends with its script.</summary>
[Unused]
public sealed class FirstDialogTutorial : UberTutorialUnit;
