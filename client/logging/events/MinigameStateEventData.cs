namespace Korvo.Logging;

/// <summary>The values of the analytics event for the mini game in the forge.</summary>
public sealed class MinigameStateEventData(int townHallLevel, string eventType, string itemBaseId, string result)
{
    public const string EventClick = "click";
    public const string EventStart = "start";
    public const string EventLeave = "leave";
    public const string EventSuccess = "success";

    /// <summary>Do not remove the space at the end, because existing statistics use this value.</summary>
    public const string CommonCraft = "common_craft ";
    public const string CancelCraft = "cancel_craft";

    public OrderedDictionary<string, object> Get()
    {
        var parameters = new OrderedDictionary<string, object>
        {
            ["level"] = townHallLevel,
            ["event_type"] = eventType,
        };
        bool hasEnded = eventType is EventLeave or EventSuccess;
        if (hasEnded)
            parameters["result"] = result;
        parameters["item"] = itemBaseId;
        return parameters;
    }
}
