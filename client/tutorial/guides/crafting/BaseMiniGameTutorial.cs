namespace Korvo.Tutorial;

/// <summary>A craft that is made in the forge.</summary>
[Unused]
public sealed class BaseMiniGameTutorial : BaseCratTutorial;
