/*
 * Finds the web address of an event by the event's id, in a list filled from JSON.
 */
namespace Korvo.Settings;

using Newtonsoft.Json;

/// <summary>The web pages of timed events.</summary>
public sealed class EventLinks
{
    /// <summary>
    /// The attribute is needed because Json.NET skips private fields by default.
    /// </summary>
    [JsonProperty]
    List<EventLink> _gameLinks = [];

    /// <summary>
    /// Returns the first match, or null when no entry has this id.
    /// </summary>
    public EventLink GetLinkById(string id) => _gameLinks.Find(x => x.EventId == id);
}

public sealed class EventLink
{
    public string EventId;
    public string EventURL;
}
