namespace Korvo.Game.Technology;

using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>The level of the school that opens a column of the tree.</summary>
public sealed class TechnologyBuildingData(int targetLevel, CityHouse targetHouse, bool isHidden, bool isBigColumn)
{
    public int BuildingLevel => targetLevel;
    public bool IsLevelReached => targetHouse?.Level.Value >= targetLevel;
    public bool IsUpgradeComplete =>
        targetHouse is { IsUpgradeComplete: true } && targetHouse.Level.Value == targetLevel;

    /// <summary>The column before has the same level.</summary>
    public bool IsHidden => isHidden;

    [Unused]
    public bool IsNeedShowLine => targetLevel != 1;
    public ContentReference BuildingIcon => targetHouse?.Icon;

    [Unused]
    public bool IsBigColumn => isBigColumn;
}
