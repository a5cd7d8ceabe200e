namespace Korvo.Tutorial;

/// <summary>Started after the third mission. Ends when the player is back in the town.</summary>
[Unused]
public sealed class AfterFinishBattle_1_3 : CloseMapTutorial;
