namespace Korvo.Remote.RemoteData;

/// <summary>Starts the upgrade of a building, or finishes a running one for its price.</summary>
public sealed class UpgradeHouseData : IdFirstRequest
{
    public string HouseID;
}

/// <summary>Completes an upgrade whose time is over.</summary>
public sealed class CompleteUpgradeHouseData : IdFirstRequest
{
    public string HouseID;
}
