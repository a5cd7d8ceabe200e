namespace Korvo.Tutorial;

/// <summary>Guides the player through a craft in the forge.</summary>
[Unused]
public sealed class BaseMiniGameTutorial : BaseCratTutorial;
