namespace Korvo.Net;

using Korvo.Remote;

/// <summary>Handles one type of event from a game server. The text is parsed on the worker thread.</summary>
public interface IClientLogic
{
    void Event(string jsonObject);
    void Event(RemoteEventName eventName, string jsonObject) => Event(jsonObject);
}
