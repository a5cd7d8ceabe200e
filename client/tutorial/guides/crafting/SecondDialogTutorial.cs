namespace Korvo.Tutorial;

/// <summary>The craft that follows the second dialogue.</summary>
[Unused]
public sealed class SecondDialogTutorial : BaseCratTutorial;
