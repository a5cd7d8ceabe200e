namespace Korvo.App;

using Korvo.Engine;
using Korvo.Net;

/// <summary>Binds the handler for server events in the city.</summary>
public sealed class CityClientHandlerInstaller : Component, IInstaller
{
    public void Install(Container container)
    {
        container.Bind<ClientLogicFactory>("City").WithOwnInstance();
        container.Bind<CityClientHandler>().WithInterfaces();
    }
}
