namespace Korvo.App;

using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>Lets the hero screens find the scene behind them.</summary>
public sealed class ProfileSceneInstaller : Component, IInstaller
{
    [Authored]
    ProfileSceneController _profileSceneController;

    public void Install(Container container) => container.BindInstance(_profileSceneController).Lazy();
}
