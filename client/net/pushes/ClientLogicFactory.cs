namespace Korvo.Net;

using Korvo.Engine;

/// <summary>Creates event handlers with the services of a container: "Project", "City" or "Battle".</summary>
public sealed class ClientLogicFactory(Container container)
{
    public T Create<T>()
        where T : IClientLogic => container.Create<T>();
}
