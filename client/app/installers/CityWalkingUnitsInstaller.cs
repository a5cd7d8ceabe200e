namespace Korvo.App;

using Korvo.CityTraffic;
using Korvo.Engine;

/// <summary>Binds the controller of the city's traffic.</summary>
public sealed class CityWalkingUnitsInstaller : Component, IInstaller
{
    [Authored("traffic")]
    CityWalkingUnitsController _controller;

    public void Install(Container container) => container.BindInstance(_controller);
}
