namespace Korvo.Logging;

/// <summary>What analytics learns about a round of the forge mini game.</summary>
public sealed class MinigameStateEventData(int townHallLevel, string eventType, string itemBaseId, string result)
{
    public const string EventClick = "click";
    public const string EventStart = "start";
    public const string EventLeave = "leave";
    public const string EventSuccess = "success";

    /// <summary>The trailing blank is part of the name.</summary>
    public const string CommonCraft = "common_craft ";
    public const string CancelCraft = "cancel_craft";

    public OrderedDictionary<string, object> Get()
    {
        var parameters = new OrderedDictionary<string, object>
        {
            ["level"] = townHallLevel,
            ["event_type"] = eventType,
        };
        if (eventType is EventLeave or EventSuccess)
            parameters["result"] = result;
        parameters["item"] = itemBaseId;
        return parameters;
    }
}
