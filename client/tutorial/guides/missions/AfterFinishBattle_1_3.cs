namespace Korvo.Tutorial;

/// <summary>After the third mission: ends when the player is back in the town.</summary>
[Unused]
public sealed class AfterFinishBattle_1_3 : CloseMapTutorial;
