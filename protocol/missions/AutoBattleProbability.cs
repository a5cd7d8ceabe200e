namespace Korvo.Game.Player;

/// <summary>The chances of a battle that nobody leads, as the player is told them.</summary>
public enum AutoBattleProbability
{
    Fail = 0,
    MostlyFailed = 1,
    SoSo = 2,
    MostlySuccess = 3,
    Success = 4,

    /// <summary>A victory so sure that it is not worth watching.</summary>
    Pointless = 5,
}
