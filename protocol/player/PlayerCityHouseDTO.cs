namespace Korvo.Game.DTO;

/// <summary>One of the player's buildings.</summary>
public sealed class PlayerCityHouseDTO
{
    public string ID;
    public int Level;

    /// <summary>Unix seconds of the running upgrade.</summary>
    public int UpgradeTimeStart,
        UpgradeTimeEnd;
    public int Status;
    public int WorkerSlotCount = 5;
    public int CraftEffective;
}

/// <summary>The resources that lie in a producing building.</summary>
public sealed class AccountBuildStorage
{
    public string HouseType;
    public List<ShortItemDto> Storage = [];
}

/// <summary>When the amount that a production process has stored was last counted.</summary>
public sealed class AccountPassiveResourcesModel
{
    public string BuildType;
    public string ProcessId;
    public int LastCollect;
}
