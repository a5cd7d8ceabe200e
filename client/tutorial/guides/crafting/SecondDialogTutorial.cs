namespace Korvo.Tutorial;

/// <summary>The craft that follows the second dialogue.</summary>
public sealed class SecondDialogTutorial : BaseCratTutorial;
