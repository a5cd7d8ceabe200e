namespace Korvo.Game.ItemRequests;

/// <summary>Completes or rejects a trade. The event decides which.</summary>
public sealed class ItemRequestUseModel : RemoteRequest
{
    public string RequestId;
    public string ItemUID;
}

/// <summary>Completes a trade for which the player gives several items.</summary>
public sealed class ItemsRequestUseModel : RemoteRequest
{
    public string RequestId;
    public List<string> ItemsUID;
    public string TemplateId;
}

/// <summary>Offers the citizen another item in place of the requested one.</summary>
public sealed class ItemRequestReplaceModel : RemoteRequest
{
    public string RequestId;
    public string ItemId;
}

/// <summary>Chats with the citizen of a trade, which can bring or cost energy. Possible once per trade.</summary>
public sealed class ItemRequestSmallTalkModel : RemoteRequest
{
    public string RequestId;
}

/// <summary>Haggles for a higher or a lower price.</summary>
public sealed class RequestModePriceModel : RemoteRequest
{
    public string RequestId;
    public CityRequestModeType ModeType;
}

public enum CityRequestModeType
{
    UP = 1,
    DOWN = 2,
}
