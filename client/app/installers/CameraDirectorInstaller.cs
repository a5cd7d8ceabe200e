namespace Korvo.App;

using Korvo.Engine;
using Korvo.Presentation;

/// <summary>Makes the camera director of a scene one of its services.</summary>
public sealed class CameraDirectorInstaller : Component, IInstaller
{
    [Authored("director")]
    CameraDirector _cameraDirector;

    public void Install(Container container)
    {
        container.BindInstance(_cameraDirector).Lazy();
        if (_cameraDirector is CameraDirectorCity cameraDirectorCity)
            container.BindInstance(cameraDirectorCity).Lazy();
    }
}
