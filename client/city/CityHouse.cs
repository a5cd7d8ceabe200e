/*
 * Holds the state of one building, merged from its level's configuration, the player's record, its
 * master and its visual settings. Update copies all of these in and must run before the name, icon
 * or sounds are read, because they come from the settings it stores. Nothing here ticks: the
 * progress of an upgrade is computed from the stored end time whenever it is read.
 */
namespace Korvo.Game.Player;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Settings.Content;
using Korvo.Tools;

/// <summary>One building of the city. With each level its id changes, but it stays the same object.</summary>
[IsBase]
public sealed class CityHouse(ItemFactory itemFactory)
{
    [IsKey] public string Type;
    /// <summary>The id of the present level.</summary>
    public string ID;

    BuildingConfig _buildingConfig;
    DateTime _upgradeDateEnd;

    public SpecialReactiveProperty<int> Level { get; } = new(0);
    public UpgradeStatus Status { get; private set; }
    public string UpgradeToId { get; private set; }
    /// <summary>Seconds.</summary>
    public int UpgradeTime { get; private set; }
    public int UpgradeTimeStart { get; private set; }
    public SpecialReactiveProperty<int> UpgradeTimeEnd { get; } = new(0);
    public int WorkerSlotsCount { get; private set; }
    public bool IsCraftAvailable { get; private set; }
    public CityHouseUpgradeDTO Config { get; private set; }
    public List<ExtractedResource> ExtractedResources { get; } = [];
    public BuildingMasterEntity MasterData { get; private set; }
    /// <summary>How fast crafts are here, as the server computed it.</summary>
    public int Efficiency { get; private set; }

    public string Name => _buildingConfig.NameKey.Translate();
    public string Description => _buildingConfig.DescKey.Translate();
    public ContentReference Icon => _buildingConfig.Icon;
    /// <summary>The name of its place among the city's pivots.</summary>
    public string VisualPivotPoint => _buildingConfig.VisualPivotPoint;
    public EventReference BuildingSoundEvent => _buildingConfig.BuildingSoundEvent;
    /// <summary>What the mix becomes while the player looks at the building.</summary>
    public EventReference BuildingSnapEvent => _buildingConfig.BuildingSnapEvent;
    /// <summary>
    /// Plain arithmetic: level 3 gives 4 even if IsUpgradeAvailable is false.
    /// </summary>
    public int NextLevel => Level.Value + 1;
    /// <summary>
    /// Says only that a further level exists; it checks neither Status nor costs.
    /// </summary>
    public bool IsUpgradeAvailable => UpgradeToId != HousesConst.UPGRADE_NOT_EXIST;
    /// <summary>
    /// Time past the end counts as 0, so an end 5 seconds ago makes IsUpgradeComplete true while
    /// Status is still Upgrading. Without an upgrade this is 0 too, so 0 alone does not mean
    /// finished.
    /// </summary>
    public int RemainingSeconds => Status == UpgradeStatus.Upgrading ? Math.Max(TimeTools.SecondsTo(_upgradeDateEnd), 0) : 0;
    public bool IsUpgradeInProcess => Status == UpgradeStatus.Upgrading && RemainingSeconds > 0;
    /// <summary>The time is over, and the player has only to collect the new level.</summary>
    public bool IsUpgradeComplete => Status == UpgradeStatus.Upgrading && RemainingSeconds == 0;
    public bool IsHaveExtractedResources => ExtractedResources.Count > 0;
    public ExtractedResource ExtractedResource => ExtractedResources.FirstOrDefault();

    /// <summary>
    /// Only the list of resources is replaced when null, and an empty list removes all resources
    /// held so far. Returns the same object, so that a call can be chained.
    /// </summary>
    public CityHouse Update(
        CityHouseUpgradeDTO upgradeDto, PlayerCityHouseDTO baseDto, List<ExtractResourceDto> extractResourceDtos,
        BuildingMasterEntity masterEntity, BuildingConfig buildingConfig)
    {
        (Config, MasterData, _buildingConfig, ID) = (upgradeDto, masterEntity, buildingConfig, upgradeDto.Id);
        Level.Value = upgradeDto.Level;
        (Status, Type) = ((UpgradeStatus)baseDto.Status, upgradeDto.Type);
        // Must come after Type is set, because new resources are created with it.
        UpdateResources(extractResourceDtos ?? []);
        (UpgradeTimeStart, UpgradeTime, UpgradeToId) = (baseDto.UpgradeTimeStart, upgradeDto.UpgradeTime, upgradeDto.UpgradeToId);
        (IsCraftAvailable, WorkerSlotsCount, Efficiency) = (upgradeDto.IsCraftAvailable, upgradeDto.SlotLimit, baseDto.CraftEffective);
        UpgradeTimeEnd.Value = Math.Max(baseDto.UpgradeTimeEnd, 0);
        // Must follow the new UpgradeTimeEnd, from which it derives the local end that
        // RemainingSeconds counts down to.
        UpdateTimeStamp();
        return this;
    }

    public void UpdateTimeStamp() => _upgradeDateEnd = TimeTools.GetLocalTime(UpgradeTimeEnd.Value);
    public void UpdateEfficiency(int value) => Efficiency = value;

    /// <summary>
    /// Matches by template, not by Uid, and keeps known objects. With wood and stone held and
    /// records for stone and iron, wood is removed, stone is updated in place and iron is added at
    /// the end. A resource for which the factory returns null is skipped.
    /// </summary>
    void UpdateResources(List<ExtractResourceDto> records)
    {
        ExtractedResources.RemoveAll(resource => !records.Exists(record => record.ResourceTemplate == resource.Config.Id));
        foreach (var record in records)
            if (ExtractedResources.Find(resource => resource.Config.Id == record.ResourceTemplate) is { } known)
            {
                known.Uid = record.Uid;
                known.SetCount(record.Count, record.Limit, record.Speed, record.CountUpdateTime);
            }
            else if (itemFactory.GetExtractedResource(record, Type) is { } made) ExtractedResources.Add(made);
    }

    /// <summary>
    /// Update casts the record's status directly to these values, so the numbers must match those
    /// in the record.
    /// </summary>
    public enum UpgradeStatus
    {
        Available = 0,
        Upgrading = 1,
        NonAvailable = 2,
    }

    public sealed class Factory : Factory<CityHouse>;
}
