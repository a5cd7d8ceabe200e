namespace Korvo.Game.Technology;

using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>The level of the school that unlocks a column of the technology tree.</summary>
public sealed class TechnologyBuildingData(int targetLevel, CityHouse targetHouse, bool isHidden, bool isBigColumn)
{
    public int BuildingLevel => targetLevel;
    public bool IsLevelReached => targetHouse?.Level.Value >= targetLevel;
    public bool IsUpgradeComplete =>
        targetHouse is { IsUpgradeComplete: true } && targetHouse.Level.Value == targetLevel;

    /// <summary>Whether to hide the level, because the previous column has the same one.</summary>
    public bool IsHidden => isHidden;

    [Unused]
    public bool IsNeedShowLine => targetLevel != 1;
    public ContentReference BuildingIcon => targetHouse?.Icon;

    [Unused]
    public bool IsBigColumn => isBigColumn;
}
