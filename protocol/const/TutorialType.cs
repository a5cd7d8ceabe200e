namespace Korvo.Const;

/// <summary>How far the player has come in the tutorial.</summary>
public enum TutorialType
{
    None = 0,
    PreHard = 1,
    Hard = 2,
    Soft = 3,
    Finished = 4,
}
