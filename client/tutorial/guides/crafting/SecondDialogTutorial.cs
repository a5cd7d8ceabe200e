namespace Korvo.Tutorial;

/// <summary>Guides the player through the craft after the second dialogue.</summary>
[Unused]
public sealed class SecondDialogTutorial : BaseCratTutorial;
