namespace Korvo.Remote;

/// <summary>The reply to speeding up a chain of crafts that still stops to let the player decide.</summary>
public sealed class CraftHelperSpeedUpCallbackModel : RemoteModel
{
    public string Uid;
    public CraftDto Craft;
    public List<InventoryItemDto> Spend = [];
}

/// <summary>The reply to continuing a chain of crafts after its stop.</summary>
public sealed class CraftIntermediateContinueResultModel : RemoteModel
{
    public CraftDto ContinuedCraft;
}

/// <summary>The reply to time stones that have sped up a craft but not finished it.</summary>
public sealed class TimeStoneApplyCallback : RemoteModel
{
    public CraftDto Craft;
    public List<InventoryItemDto> Spend;
}

/// <summary>The reply to using time scrolls.</summary>
public sealed class TimeScrollApplyCallbackModel : RemoteModel
{
    public List<InventoryItemDto> Spend;
}
