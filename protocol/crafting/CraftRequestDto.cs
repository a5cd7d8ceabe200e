namespace Korvo.Remote;

/// <summary>Starts a craft in a building, or a merge.</summary>
public sealed class CraftRequestDto : RemoteRequest
{
    public string HouseType;
    public string CraftId;

    /// <summary>What improves a merge, if anything.</summary>
    public string CatalystId;
    public List<string> ItemUIDs;
}

/// <summary>Collects a craft, or finishes it at once for its price.</summary>
public sealed class TakeCraftRequestDto : RemoteRequest
{
    public string Uid;

    /// <summary>Collect even when the inventory is full.</summary>
    public bool Unlimited;
}

/// <summary>Starts a chain of crafts.</summary>
public sealed class CraftHelperStartModel : RemoteRequest
{
    public string CraftId;
    public List<string> ItemUIDs;
}

/// <summary>Collects what a chain of crafts has made so far, or lets it go on.</summary>
public sealed class CraftHelperIntermediateModel : RemoteRequest
{
    public string Uid;
    public bool Unlimited;
}
