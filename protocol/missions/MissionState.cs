namespace Korvo.Game.Player;

/// <summary>Whether a mission is closed, open or won.</summary>
public enum MissionState
{
    Close = 0,
    Active = 1,
    Complete = 2,
}
