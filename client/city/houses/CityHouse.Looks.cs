namespace Korvo.Game.Player;

using System.Numerics;
using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;

// How the building looks and sounds, and what its tag shows. During the tutorial the city is another than the player's
// own.
public sealed partial class CityHouse
{
    public string Name => _buildingConfig.NameKey.Translate();
    public string Description => _buildingConfig.DescKey.Translate();

    [Unused]
    public string TutorialDescription => _buildingConfig.TutorWidgetDescKey.Translate();
    public ContentReference Icon => _buildingConfig.Icon;

    /// <summary>The building as it stands.</summary>
    public string Picture => $"picture_{ID}";

    /// <summary>The building as it will stand after the next upgrade.</summary>
    public string NextPicture => IsUpgradeAvailable ? $"picture_{UpgradeToId}" : Picture;

    [Unused]
    public ContentReference BackgroundBig => _buildingConfig.BackgroundBig;

    [Unused]
    public ContentReference BackgroundSmall => _buildingConfig.BackgroundSmall;

    /// <summary>The name of its place among the city's pivots.</summary>
    public string VisualPivotPoint => _buildingConfig.VisualPivotPoint;

    [Unused]
    public string BuildingSoundGroupName => _buildingConfig.BuildingSoundGroupName;

    [Unused]
    public string BuildingSound => _buildingConfig.BuildingSound;
    public EventReference BuildingSoundEvent => _buildingConfig.BuildingSoundEvent;

    /// <summary>What the mix becomes while the player looks at the building.</summary>
    public EventReference BuildingSnapEvent => _buildingConfig.BuildingSnapEvent;

    /// <summary>The building's object in the scene.</summary>
    public ContentReference VisualPref =>
        IsNeedShowTutorHouses
            ? _buildingConfig.GetTutorVisualPref(_currentStyle, TutorialStep)
            : _buildingConfig.GetVisualPref(Level.Value, _currentStyle);

    public TutorialType TutorialStep => accountInfo.TutorialStep.Value;
    public bool IsNeedShowTutorHouses =>
        TutorialStep == TutorialType.PreHard || TutorialStep == TutorialType.Hard && accountInfo.IsNeedShowTutorHouses;

    public int LevelForHouseWidget
    {
        get
        {
            if (!IsNeedShowTutorHouses)
                return Level.Value;
            return TutorialStep == TutorialType.PreHard
                ? _buildingConfig.PreHardTutorFakeLevel
                : _buildingConfig.HardTutorFakeLevel;
        }
    }

    public ExtractedResource ExtractedResourceForHouseWidget => IsNeedShowTutorHouses ? null : ExtractedResource;

    [Unused]
    public bool IsBuildingLockedByMissionForHouseWidget => !IsNeedShowTutorHouses && IsBuildingLockedByMission;

    [Unused]
    public bool IsNeedHideExtractedResourceBubble => ExtractedResource?.IsCollectedForPlayer ?? false;

    [Unused]
    public bool IsNeedShowIcon => (IsCraftAvailable || IsHaveExtractedResources) && Level.Value != 0;

    [Unused]
    public bool ShowIconWithoutLevel => Level.Value == 0 || IsBuildingLockedByMission;

    [Unused]
    public bool ShowLevelObject => Level.Value > 0 || IsBuildingLockedByMission || IsUpgradeComplete;
    public bool ShowLevelText => Level.Value >= 1 && !IsBuildingLockedByMission || IsNeedShowTutorHouses;

    /// <summary>At the top, there is nothing that the player could do about it.</summary>
    public bool IsLevelShown => ShowLevelText && (IsUpgradeAvailable || IsNeedShowTutorHouses);

    /// <summary>
    /// A building that has been raised since it was built is known by its looks. While the builders are there, their time
    /// stands in place of the name: both have no room beside what lies over the town.
    /// </summary>
    public bool IsNameShown => !HasBuilders && (LevelForHouseWidget < 2 || !ShowLevelText);
    public bool HasWordsOnTag => IsNameShown || HasBuilders;
    bool HasBuilders => Status == UpgradeStatus.Upgrading;

    /// <summary>Where its master's request hangs: beside the sign of the stores, if there is one.</summary>
    public Vector2 RequestPlace => IsHaveExtractedResources ? new(105, 150) : new(0, 135);
}
