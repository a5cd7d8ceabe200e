namespace Korvo.Net;

using Korvo.Remote;

/// <summary>
/// Handles one kind of event from a game server. It has the text parsed beside the main thread and returns at once.
/// </summary>
public interface IClientLogic
{
    void Event(string jsonObject);
    void Event(RemoteEventName eventName, string jsonObject) => Event(jsonObject);
}
