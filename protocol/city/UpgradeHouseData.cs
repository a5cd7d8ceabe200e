namespace Korvo.Remote.RemoteData;

/// <summary>Starts the upgrade of a building, or pays to finish it at once. The event decides which.</summary>
public sealed class UpgradeHouseData : IdFirstRequest
{
    /// <summary>The id of the building's current level.</summary>
    public string HouseID;
}

/// <summary>Finishes an upgrade when its time is over.</summary>
public sealed class CompleteUpgradeHouseData : IdFirstRequest
{
    public string HouseID;
}
