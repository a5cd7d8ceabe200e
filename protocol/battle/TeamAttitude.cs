namespace Korvo.Const.Battle;

/// <summary>Whether a team is the player's own or another.</summary>
public enum TeamAttitude
{
    Friendly = 0,
    Enemy = 1,
}
