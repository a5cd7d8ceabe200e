namespace Korvo.Const;

/// <summary>The stages of the tutorial. Before <see cref="Soft"/>, the player can only follow the lessons.</summary>
public enum TutorialType
{
    None = 0,
    PreHard = 1,
    Hard = 2,
    Soft = 3,
    Finished = 4,
}
