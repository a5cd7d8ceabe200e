namespace Korvo.UnitAvatarMaking;

using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Extensions;

/// <summary>
/// The services of the photo studio. Its objects are passed to the services directly and not by type, because the scene
/// contains other cameras and transforms too.
/// </summary>
public sealed class PhotoStudioInstaller : Component, IInstaller
{
    [Authored]
    PhotoDatabase _photoDatabase;

    public void Install(Container container)
    {
        var studio = _photoDatabase;
        var poses = ResourceManager.Instance.Load<AnimatorController>(studio.PoserAnimatorController).AddTo(Object);
        container.Bind(c => c.Create<PhotoStudioDeployer>(studio.StudioRoot));
        container.Bind<PhotoStudioFacade>().WithInterfaces();
        container.BindInstance(studio);
        container.Bind<PhotoSourceMaker>();
        container.Bind(_ => new PhotoPoser(poses, studio.CameraTransforms));
        container.Bind(_ => new PhotoLighter(studio.RegisterdLights));
        container.Bind(_ => new PhotoBackMaker(studio.BackPicture, studio.PhotoCamera)).WithInterfaces();
        container
            .Bind(_ => new Photographer(
                studio.PhotoCamera,
                studio.PhotoPlace,
                studio.RegisterdLights,
                studio.AvatarSettings
            ))
            .WithInterfaces();
        container.Bind<Cleaner>();
    }
}

/// <summary>Makes the studio of the current scene available to the whole project.</summary>
public sealed class PhotoStudioInitInstaller : IInstaller
{
    public void Install(Container container) =>
        container.Bind<SpecialReactiveProperty<PhotoStudioFacade>>(_ => new()).Lazy();
}
