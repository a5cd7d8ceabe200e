namespace Korvo.Game.DTO;

using Korvo.Engine;
using Korvo.Protocol;
using Korvo.Settings.Content;

/// <summary>A technology that is unlocked.</summary>
public sealed class TechnologyBuildingRewardItem : BaseBuildingRewardItem
{
    public TechnologyBuildingRewardItem(
        string buildingId,
        BuildingUpdateRewardClientView reward,
        DynamicConfig cfg,
        ClientConfigs clientConfigs
    )
        : base(buildingId, reward)
    {
        var levels = cfg.TechnologyTemplate.FindAll(template => template.Id == reward.Id);
        if (levels is not [var first, ..])
            return;
        clientConfigs.TechnologiesConfig.TryGetTechnology(first.VisualId, out var look);
        Name = look?.NameKey;
        Icon = look?.Icon;
        Faction = first.Fraction;
        MaxTechnologyLevel = levels.Count;
    }

    /// <summary>The key of the text.</summary>
    public string Name { get; }
    public ContentReference Icon { get; }
    public FactionType Faction { get; }

    [Unused]
    public int MaxTechnologyLevel { get; }
}
