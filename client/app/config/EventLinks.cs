namespace Korvo.Settings;

using Newtonsoft.Json;

/// <summary>The web pages of events.</summary>
public sealed class EventLinks
{
    [JsonProperty]
    List<EventLink> _gameLinks = [];

    public EventLink GetLinkById(string id) => _gameLinks.Find(x => x.EventId == id);
}

/// <summary>The page of one event.</summary>
public sealed class EventLink
{
    public string EventId;
    public string EventURL;
}
