namespace Korvo.App;

using Korvo.Engine;

/// <summary>
/// Adds the services of a scene to the container of its place. It stands in the scene's first object, after the
/// installers of the same object; so these are injected before they install, and all other components find the services
/// when they are injected.
/// </summary>
public sealed class SceneContext : Component
{
    Container _place;

    [Inject]
    void Install(Container place)
    {
        _place = place;
        foreach (var installer in Object.GetDown<IInstaller>())
            installer.Install(place);
    }

    /// <summary>Services begin their work when everything in the scene exists.</summary>
    protected override void Started() => _place.Start();
}
