namespace Korvo.App;

using Korvo.Engine;
using Korvo.UI;

/// <summary>The services of the city.</summary>
public sealed class CityInstaller : Component, IInstaller
{
    public void Install(Container container) => container.Bind<CitySourceProvider>().WithInterfaces();
}
