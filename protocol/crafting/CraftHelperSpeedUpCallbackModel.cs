namespace Korvo.Remote;

/// <summary>The reply to speeding up a chain of crafts that is not finished by it.</summary>
public sealed class CraftHelperSpeedUpCallbackModel : RemoteModel
{
    public string Uid;
    public CraftDto Craft;
    public List<InventoryItemDto> Spend = [];
}

/// <summary>The reply to letting a chain of crafts go on.</summary>
public sealed class CraftIntermediateContinueResultModel : RemoteModel
{
    public CraftDto ContinuedCraft;
}

/// <summary>The reply to time stones that shortened a craft without finishing it.</summary>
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
