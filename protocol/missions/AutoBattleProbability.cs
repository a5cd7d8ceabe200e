namespace Korvo.Game.Player;

/// <summary>The chance of winning an automatic battle, in the steps that the client shows.</summary>
public enum AutoBattleProbability
{
    Fail = 0,
    MostlyFailed = 1,
    SoSo = 2,
    MostlySuccess = 3,
    Success = 4,

    /// <summary>The heroes are so strong that they always win, and the battle has another price.</summary>
    Pointless = 5,
}
