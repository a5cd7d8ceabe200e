namespace Korvo.App;

using Korvo.Engine;
using Korvo.Net;

/// <summary>Lets the city take the events of the server that are meant for it.</summary>
public sealed class CityClientHandlerInstaller : Component, IInstaller
{
    public void Install(Container container)
    {
        container.Bind<ClientLogicFactory>("City").Cached();
        container.Bind<CityClientHandler>().WithInterfaces();
    }
}
