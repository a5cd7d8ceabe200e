/*
 * Resolves a required building level into the level, name and icon to show. The constructor looks
 * in two configs: the upgrade for this type and level comes from the dynamic config, and its
 * VisualId leads to the look in the client configs. Only the name is translated later, on each
 * read.
 */
namespace Korvo.Game.DTO;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Settings.Content;

/// <summary>Requires that a building has a certain level.</summary>
public sealed class BuildingRequirementItem : BaseRequirementItem
{
    readonly string _buildingName;

    public BuildingRequirementItem(
        ShortItemDto requirement,
        DynamicConfig cfg,
        SpecialReactiveProperty<ClientConfigs> clientConfigs
    )
        : base(requirement)
    {
        var upgrade = cfg.HouseUpgrades.Find(level => level.Type == requirement.Id && level.Level == requirement.Value);
        if (upgrade == null)
        {
            VantorLog.LogError(
                LogCategory.PLAYER_STATE,
                $"Can't create BuildingRequirementItem: {requirement.Id} level: {requirement.Value}"
            );
            // The level stays 0, the icon null and the name empty.
            return;
        }
        // The look depends on the upgrade, so levels of one building can differ in name and icon.
        // If it is missing, the level is still set.
        var look = clientConfigs.Value.BuildingsConfig.GetBuilding(upgrade.VisualId);
        BuildingLevel = upgrade.Level;
        _buildingName = look?.NameKey;
        BuildingIcon = look?.Icon;
    }

    public int BuildingLevel { get; }
    public ContentReference BuildingIcon { get; }
    public string BuildingName => _buildingName?.Translate() ?? "";

    // The widget for buildings also shows these requirements, and reads the following properties.
    public bool IsBuildingLockedByMission => false;

    [Unused]
    public bool ShowIconWithoutLevel => false;
    public bool IsUpgradeComplete => false;

    public sealed class BuildingRequirementItemFactory : Factory<ShortItemDto, BuildingRequirementItem>;
}
