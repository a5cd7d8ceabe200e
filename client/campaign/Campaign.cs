namespace Korvo.Game.Player;

/// <summary>A chain of missions with one story.</summary>
public sealed class Campaign
{
    public List<BaseMission> Missions = [];
}
