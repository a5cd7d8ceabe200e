namespace Korvo.Remote;

/// <summary>Spends time stones on a craft.</summary>
public sealed class CraftBoosterApplyDto : RemoteRequest
{
    public string CraftId;
    public string TimeStoneTemplateId;
    public int Amount;
    public bool Unlimited;
}

/// <summary>Spends time scrolls, which speed everything up for a while.</summary>
public sealed class UseAccelerateScrollModel : RemoteRequest
{
    public string TimeScrollTemplateId;
    public int Amount;
}
