/*
 * Holds a floor's data without any logic; its lists start out empty, but Id is null until set.
 */
namespace Korvo.Game.DTO;

/// <summary>One floor of the tower.</summary>
public sealed class TowerMissionClientView
{
    public string Id;
    public int Level;
    public int Power;
    public int NumberOfRounds;
    public List<MissionEnemyDto> Enemies = [];
    public List<ShortItemDto> Price = [];
    public List<ChanceShortItemDto> PossibleItems = [];
    public bool isBoss;
}
