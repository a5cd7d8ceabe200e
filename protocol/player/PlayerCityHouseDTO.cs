namespace Korvo.Game.DTO;

/// <summary>One of the player's buildings.</summary>
public sealed class PlayerCityHouseDTO
{
    /// <summary>The id of the building at its current level.</summary>
    public string ID;
    public int Level;

    /// <summary>The start and the end of the running upgrade, in Unix seconds; 0 without an upgrade.</summary>
    public int UpgradeTimeStart,
        UpgradeTimeEnd;

    /// <summary>0, 1 during an upgrade, or 2 for a building that is only upgraded together with another one.</summary>
    public int Status;
    public int WorkerSlotCount = 5;
    public int CraftEffective;
}

/// <summary>What a building has produced and the player has not collected yet.</summary>
public sealed class AccountBuildStorage
{
    public string HouseType;
    public List<ShortItemDto> Storage = [];
}

/// <summary>When the stored amount of a production process was last updated, in Unix seconds.</summary>
public sealed class AccountPassiveResourcesModel
{
    public string BuildType;
    public string ProcessId;
    public int LastCollect;
}
