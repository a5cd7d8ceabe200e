/*
 * Resolves a required technology level into the data to show. The constructor collects all levels
 * of the technology from the dynamic config, takes the shared values from them, and checks that
 * the required level exists. Only then does it read the name and icon from the client configs.
 */
namespace Korvo.Game.DTO;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Settings.Content;

/// <summary>Requires that a technology has a certain level.</summary>
public sealed class TechnologyRequirementItem : BaseRequirementItem
{
    public TechnologyRequirementItem(
        ShortItemDto requirement,
        DynamicConfig cfg,
        SpecialReactiveProperty<ClientConfigs> clientConfigs
    )
        : base(requirement)
    {
        var levels = cfg.TechnologyTemplate.FindAll(template => template.Id == requirement.Id);
        // This is the number of levels found, which is the highest level only if they run from 1
        // without gaps.
        MaxTechnologyLevel = levels.Count;
        // All levels of a technology have the same type and faction.
        if (levels is [.., var last])
        {
            TechNodeType = last.TechNodeType;
            Faction = last.Fraction;
        }

        // With levels 1 to 3, a requirement of 2 is valid and gives LevelData [2, 3]. A
        // requirement of 5 is invalid and gives [0, 3], because the target level is not set.
        IsValid = levels.Exists(template => template.Level == requirement.Value);
        if (!IsValid)
        {
            VantorLog.LogError(
                LogCategory.PLAYER_STATE,
                $"Can't create TechnologyRequirementItem: {requirement.Id} level: {requirement.Value}"
            );
            return;
        }

        // A missing look leaves the name and icon null, but the requirement stays valid.
        clientConfigs.Value.TechnologiesConfig.TryGetTechnology(requirement.Id, out var look);
        TargetTachnologyLevel = (int)requirement.Value;
        TechnologyIcon = look?.Icon;
        TechnologyName = look?.NameKey;
    }

    public override bool IsValid { get; }

    [Unused]
    public ContentReference TechnologyIcon { get; }

    /// <summary>The key of the text.</summary>
    public string TechnologyName { get; }
    public int TargetTachnologyLevel { get; }
    public int MaxTechnologyLevel { get; }

    [Unused]
    public TechNodeType TechNodeType { get; }
    public FactionType Faction { get; }
    public int[] LevelData => [TargetTachnologyLevel, MaxTechnologyLevel];

    public sealed class TechnologyRequirementItemFactory : Factory<ShortItemDto, TechnologyRequirementItem>;
}
