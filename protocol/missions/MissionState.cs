namespace Korvo.Game.Player;

/// <summary>Whether a mission can be played.</summary>
public enum MissionState
{
    Close = 0,
    Active = 1,
    Complete = 2,
}
