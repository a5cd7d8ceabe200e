namespace Korvo.Remote;

/// <summary>Uses time stones, which add progress to a craft.</summary>
public sealed class CraftBoosterApplyDto : RemoteRequest
{
    public string CraftId;
    public string TimeStoneTemplateId;
    public int Amount;

    /// <summary>If true and the storage is full, the player pays to collect the finished craft anyway.</summary>
    public bool Unlimited;
}

/// <summary>Uses time scrolls, which speed up the city for a while.</summary>
public sealed class UseAccelerateScrollModel : RemoteRequest
{
    public string TimeScrollTemplateId;
    public int Amount;
}
