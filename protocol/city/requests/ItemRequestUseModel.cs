namespace Korvo.Game.ItemRequests;

/// <summary>Completes or rejects a trade.</summary>
public sealed class ItemRequestUseModel : RemoteRequest
{
    public string RequestId;
    public string ItemUID;
}

/// <summary>Completes a trade for several items.</summary>
public sealed class ItemsRequestUseModel : RemoteRequest
{
    public string RequestId;
    public List<string> ItemsUID;
    public string TemplateId;
}

/// <summary>Offers another item in place of the one asked for.</summary>
public sealed class ItemRequestReplaceModel : RemoteRequest
{
    public string RequestId;
    public string ItemId;
}

/// <summary>Chats with the one who asks.</summary>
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
