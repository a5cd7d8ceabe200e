namespace Korvo.App;

using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>Makes the profile scene available to the hero screens.</summary>
public sealed class ProfileSceneInstaller : Component, IInstaller
{
    [Authored]
    ProfileSceneController _profileSceneController;

    public void Install(Container container) => container.BindInstance(_profileSceneController);
}
