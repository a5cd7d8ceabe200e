namespace Korvo.Net;

using Korvo.Engine;

/// <summary>
/// Makes event handlers with the services of one container. There is one in the project ("Project"), one in the town
/// ("City") and one in a battle ("Battle").
/// </summary>
public sealed class ClientLogicFactory(Container container)
{
    public T Create<T>()
        where T : IClientLogic => container.Create<T>();
}
