namespace Korvo.App;

using Korvo.CityTraffic;
using Korvo.Engine;

/// <summary>Makes the town's traffic known to its services.</summary>
public sealed class CityWalkingUnitsInstaller : Component, IInstaller
{
    [Authored("traffic")]
    CityWalkingUnitsController _controller;

    public void Install(Container container) => container.BindInstance(_controller);
}
