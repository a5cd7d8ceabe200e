namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Settings.Content;

/// <summary>The master who works in a building and makes it better with his experience. Any part of him may be missing.</summary>
public sealed class BuildingMasterEntity(AccountBuildingMaster serverData, BuildingMasterClientView config, CitizenConfig citizenVisualConfig)
{
    public bool IsExisting => serverData != null;
    public bool IsMasterExist => MasterLevel > 0;
    public int MasterLevel => config != null && serverData != null ? Math.Max(serverData.Level, 0) : 0;
    /// <summary>How far the building lets its master rise.</summary>
    public int MasterMaxLevel { get; private set; }
    public int CraftEffective => IsMasterExist ? config.CraftEffective : 0;
    public string MasterName => citizenVisualConfig?.Name.Translate() ?? "";

    public void SetMaxLevel(int maxLevel) => MasterMaxLevel = config == null ? 0 : maxLevel;
}
