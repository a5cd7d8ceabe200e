/*
 * Resolves a technology in the constructor from two configs: the templates give its faction and
 * number of levels, and the client config gives its name and icon.
 */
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
        // Templates that share an id are counted as levels, so three matches give a maximum of 3.
        var levels = cfg.TechnologyTemplate.FindAll(template => template.Id == reward.Id);
        if (levels.Count == 0)
            return;

        // A missing visual leaves just the name and icon null.
        clientConfigs.TechnologiesConfig.TryGetTechnology(levels[0].VisualId, out var visual);
        Name = visual?.NameKey;
        Icon = visual?.Icon;
        Faction = levels[0].Fraction;
        MaxTechnologyLevel = levels.Count;
    }

    /// <summary>The key of the text.</summary>
    public string Name { get; }
    public ContentReference Icon { get; }
    public FactionType Faction { get; }

    [Unused]
    public int MaxTechnologyLevel { get; }
}
