namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Protocol;
using Korvo.Settings.Content;

/// <summary>
/// The master of a building, whose level raises its efficiency. All constructor arguments may be null.
/// </summary>
public sealed class BuildingMasterEntity(
    AccountBuildingMaster serverData,
    BuildingMasterClientView config,
    CitizenConfig citizenVisualConfig
)
{
    AccountBuildingMaster _serverData = serverData;
    BuildingMasterClientView _config = config;

    /// <summary>
    /// Whether the master must wait for an upgrade of the building at <see cref="MasterMaxLevel"/>. Only set together
    /// with that level, so a craft does not change it.
    /// </summary>
    bool _isNeedWaitBuildingLevel;

    /// <summary>Whether the player has this master, even if his level is 0.</summary>
    public bool IsExisting => _serverData != null;

    /// <summary>Whether the master has at least level 1. Until then, he does not raise the efficiency.</summary>
    public bool IsMasterExist => MasterLevel > 0;
    public bool IsZeroLevelMasterExist => _serverData is { Level: 0 };
    public int MasterLevel => _config != null && _serverData is { Level: > 0 } ? _serverData.Level : 0;

    /// <summary>The highest master level that the building's level allows. Set by <see cref="PlayerHouses"/>.</summary>
    public int MasterMaxLevel { get; private set; }

    /// <summary>Whether the master has reached <see cref="MasterMaxLevel"/>.</summary>
    public bool IsMaximumLevelReached => IsMasterExist && MasterLevel == MasterMaxLevel;

    /// <summary>Whether the master has the highest level in the game.</summary>
    public bool IsMaxLevel => _config?.IsMaxLevel ?? false;

    /// <summary>Whether the building must be upgraded before the master can reach his next level.</summary>
    public bool IsNeedShowSoftLevelLock => IsMaximumLevelReached && _isNeedWaitBuildingLevel;

    [Unused]
    public bool IsNeedShowNextLevelRequirement => IsNeedShowSoftLevelLock;

    /// <summary>Whether the master has no next level.</summary>
    public bool IsNeedShowHardLevelLock => IsMaximumLevelReached && !_isNeedWaitBuildingLevel;
    public bool IsNeedShowProgressBar => !IsMaximumLevelReached;

    /// <summary>The building level that the master needs for his next level.</summary>
    public int BuildingRequiredLevel => _config?.BuildingLevelRequirement ?? 0;
    public float LevelProgress => GetLevelProgress();

    [Unused]
    public string LevelProgressText => string.Join('/', LevelProgressData);
    public List<int> LevelProgressData => IsMasterExist ? [_serverData.Exp, _config.LevelUpExp] : [0, 0];
    public int CraftEffective => IsMasterExist ? EfficiencyRules.GetMasterEfficiency(_config) : 0;
    public string MasterName => citizenVisualConfig?.Name.Translate() ?? "";
    public ContentReference MasterIcon => citizenVisualConfig?.Icon;

    [Unused]
    public ContentReference MasterIconSmall => IsMasterExist ? citizenVisualConfig?.IconSmall : null;
    public string BuildingType => _config?.BuildingType ?? "";
    public string ZeroLevelDescription => _config?.Tip.Translate() ?? "";

    public float GetLevelProgress()
    {
        if (!IsMasterExist)
            return 0;
        if (IsMaximumLevelReached)
            return 1;
        return (float)_serverData.Exp / _config.LevelUpExp;
    }

    public void UpdateServerData(AccountBuildingMaster master, BuildingMasterClientView masterConfig)
    {
        _serverData = master;
        _config = masterConfig;
    }

    public void SetMaxLevel(int maxLevel)
    {
        MasterMaxLevel = maxLevel;
        _isNeedWaitBuildingLevel = _config is { IsMaxLevel: false };
    }
}
