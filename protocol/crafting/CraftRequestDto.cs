namespace Korvo.Remote;

/// <summary>Starts a craft or a merge. The event decides which.</summary>
public sealed class CraftRequestDto : RemoteRequest
{
    public string HouseType;
    public string CraftId;

    /// <summary>The catalyst that raises the chance of a merge; empty for none.</summary>
    public string CatalystId;

    /// <summary>The ids of the items to use up. Other items are only used up if they are not customized.</summary>
    public List<string> ItemUIDs;
}

/// <summary>Collects a finished craft, or pays to finish it at once. The event decides which.</summary>
public sealed class TakeCraftRequestDto : RemoteRequest
{
    public string Uid;

    /// <summary>If true and the storage is full, the player pays a price to collect the craft anyway.</summary>
    public bool Unlimited;
}

/// <summary>Starts a chain of crafts, which also makes the missing ingredients.</summary>
public sealed class CraftHelperStartModel : RemoteRequest
{
    public string CraftId;
    public List<string> ItemUIDs;
}

/// <summary>Ends a chain of crafts at its stop and collects the result so far, or continues it.</summary>
public sealed class CraftHelperIntermediateModel : RemoteRequest
{
    public string Uid;
    public bool Unlimited;
}
