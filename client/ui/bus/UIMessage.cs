namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;

/// <summary>A message between parts of the interface. It has a name and optional string parameters.</summary>
public class UIMessage : ChannelMessage
{
    static readonly string[] None = [];

    /// <summary>Takes "Name" or "Name@one;two".</summary>
    public UIMessage(string messageName)
    {
        int at = messageName.IndexOf(UIEvents.EVENT_SEPARATOR);
        MessageName = at < 0 ? messageName : messageName[..at];
        Parameters = at < 0 ? None : messageName[(at + 1)..].Split(UIEvents.EVENT_DATA_SEPARATOR);
    }

    public UIMessage(string messageName, params string[] parameters)
    {
        MessageName = messageName;
        Parameters = parameters;
    }

    public UIMessage(GameEventMessage gameEventMessage)
        : this(gameEventMessage.EventName) => GameEventMessage = gameEventMessage;

    public string MessageName { get; }
    public string[] Parameters { get; }

    /// <summary>The event that this message comes from; null unless the navigation graph has sent it.</summary>
    public GameEventMessage GameEventMessage { get; }

    /// <summary>The name and the parameters in one string, as the navigation graph uses them.</summary>
    internal string EventName =>
        Parameters is { Length: > 0 }
            ? MessageName + UIEvents.EVENT_SEPARATOR + string.Join(UIEvents.EVENT_DATA_SEPARATOR, Parameters)
            : MessageName;
}
