namespace Korvo.Game.Player;

using System.Numerics;
using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;

// The model, images and sounds of the building, and its name tag. During the tutorial, the city has other buildings
// than the player's own.
public sealed partial class CityHouse
{
    public string Name => _buildingConfig.NameKey.Translate();
    public string Description => _buildingConfig.DescKey.Translate();

    [Unused]
    public string TutorialDescription => _buildingConfig.TutorWidgetDescKey.Translate();
    public ContentReference Icon => _buildingConfig.Icon;

    /// <summary>The image of the building at its current level.</summary>
    public string Picture => $"picture_{ID}";

    /// <summary>The image of the building at its next level.</summary>
    public string NextPicture => IsUpgradeAvailable ? $"picture_{UpgradeToId}" : Picture;

    [Unused]
    public ContentReference BackgroundBig => _buildingConfig.BackgroundBig;

    [Unused]
    public ContentReference BackgroundSmall => _buildingConfig.BackgroundSmall;

    /// <summary>The name of the building's pivot in the city.</summary>
    public string VisualPivotPoint => _buildingConfig.VisualPivotPoint;

    [Unused]
    public string BuildingSoundGroupName => _buildingConfig.BuildingSoundGroupName;

    [Unused]
    public string BuildingSound => _buildingConfig.BuildingSound;
    public EventReference BuildingSoundEvent => _buildingConfig.BuildingSoundEvent;

    /// <summary>The sound snapshot that is active while the building is selected.</summary>
    public EventReference BuildingSnapEvent => _buildingConfig.BuildingSnapEvent;

    /// <summary>The building's model in the scene.</summary>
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

    /// <summary>
    /// Whether the tag shows the level. At the highest level, the level is hidden, because no upgrade is left.
    /// </summary>
    public bool IsLevelShown => ShowLevelText && (IsUpgradeAvailable || IsNeedShowTutorHouses);

    /// <summary>
    /// Whether the tag shows the building's name. It is hidden from level 2 on, because the player then knows the
    /// building. It is also hidden during an upgrade, because there is only room for the remaining time.
    /// </summary>
    public bool IsNameShown => !IsUpgrading && (LevelForHouseWidget < 2 || !ShowLevelText);
    public bool HasWordsOnTag => IsNameShown || IsUpgrading;
    bool IsUpgrading => Status == UpgradeStatus.Upgrading;

    /// <summary>
    /// The position of the icon for the master's request. If the building produces resources, it is beside the icon of
    /// the resource.
    /// </summary>
    public Vector2 RequestPlace => IsHaveExtractedResources ? new(105, 150) : new(0, 135);
}
