/*
 * Binds the scene's camera director under its general type, and a city director under its own type
 * too. Services that need the city's functions can then ask for CameraDirectorCity, which is not
 * bound in other scenes.
 */
namespace Korvo.App;

using Korvo.Engine;
using Korvo.Presentation;

/// <summary>Binds the camera director of the scene.</summary>
public sealed class CameraDirectorInstaller : Component, IInstaller
{
    [Authored("director")]
    CameraDirector _cameraDirector;

    public void Install(Container container)
    {
        container.BindInstance(_cameraDirector);
        if (_cameraDirector is CameraDirectorCity cameraDirectorCity)
            container.BindInstance(cameraDirectorCity);
    }
}
