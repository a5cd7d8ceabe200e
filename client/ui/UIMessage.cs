namespace Korvo.UI;

using Korvo.Const;

/// <summary>Something that happened in the interface, by name, with parameters where it needs them.</summary>
public class UIMessage
{
    /// <summary>Also takes the form in which templates and graphs write messages: the name, "@", and the parameters with ";" between them.</summary>
    public UIMessage(string messageName)
    {
        int separator = messageName.IndexOf(UIEvents.EVENT_SEPARATOR);
        MessageName = separator < 0 ? messageName : messageName[..separator];
        Parameters = separator < 0 ? [] : messageName[(separator + 1)..].Split(UIEvents.EVENT_DATA_SEPARATOR);
    }

    public UIMessage(string messageName, params string[] parameters) => (MessageName, Parameters) = (messageName, parameters);

    public string MessageName { get; }
    public string[] Parameters { get; }
}
